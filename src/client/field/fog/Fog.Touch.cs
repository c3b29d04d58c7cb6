using System.Numerics;

namespace Verdanth;

/// <summary>
/// Handles taps on fogged cells. Objects that the fog hides don't get these taps. A tap chooses the cell's block for exploring.
/// </summary>
public sealed partial class Fog : IInputReceiver, IInputProcessable
{
    private const long Identification = -4;

    public float GetPickPriority(Vector2 fieldPoint) => -1;

    public bool IsInteractable(Vector2 screenPoint)
    {
        var camera = CameraManager.Instance;
        var point = MathUtil.SwizzleXY(camera.ScreenToFieldPoint(screenPoint));
        var cell = FogData.IndexAt(point);
        return GameManager.Instance.IsEndLogin
            && camera.CameraControlMode == CameraManager.ECameraControlMode.Field
            && FogData.IsValidFogIndex(cell)
            && (!Manager.FogData.IsIndexVisible(cell) || IsInMark(point));
    }

    // On the map at the farthest zoom, blocks of fog are small. So the player can tap the chosen block anywhere there, even on cells
    // without fog.
    private bool IsInMark(Vector2 point) =>
        CameraManager.Instance.IsFilterView && Manager.SelectedData is { } marked && marked.Bounds.Contains(point);

    public IInputProcessable CreateProxy() => this;

    public long GetIdentification() => Identification;

    public Vector2 GetWorldPosition() => Manager.SelectedData?.TargetIndexPosition ?? default;

    public float GetVisualRadius() => 0;

    public bool CanGrab() => false;

    public bool IsIgnoreSelectRotation() => true;

    public bool IsCancelSelectionOnDblTouch() => false;

    public bool IsGround => true;

    public IInputProcessable OnSelect2(Vector2 screenPosition)
    {
        var point = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(screenPosition));
        if (Manager.GetExplorationRefusal(point) is not { } refusal)
        {
            Manager.Select(point);
            return this;
        }
        UIToastManager.Instance.ShowToast(refusal);
        if (refusal == "FailedFogExploration")
            Manager.MarkNearest(point);
        // Deselects the fog when no block is chosen: otherwise the next tap would only undo a selection that the player can't see.
        if (Manager.SelectedData is null)
            FieldObjectTouchManager.Instance.UnSelectFieldObject(this);
        return this;
    }

    public void OnDeselect() => Manager?.Unselect();
}
