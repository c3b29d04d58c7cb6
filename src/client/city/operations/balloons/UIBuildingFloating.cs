using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// Interface that hangs over something in the city and moves with it. It is hidden while that is dragged, and far out.
public abstract class UIBuildingFloating : UIWidget
{
    private Vector2 _place = new(float.NaN);
    private AlphaGroup? _fade;

    /// Units on the screen from the place that it hangs at.
    public Vector2 Shift;

    /// Hangs at the lower corner of the ground that the building takes, instead of over its roof.
    public bool IsBelow;

    public VillageObject? Target { get; private set; }
    protected Building? Building => Target as Building;

    /// Before it opens.
    public void SetTarget(VillageObject target) => Target = target;

    protected virtual bool CheckActive() => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) && Target!.State != EBuildingState.Moving;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _fade ??= Find<AlphaGroup>() ?? Owner.Add<AlphaGroup>();
        Follow();
    }

    protected override void OnLateFrame()
    {
        if (!IsClosingOrClosed) Follow();
    }

    private void Follow()
    {
        if (!Target.IsAlive() || _fade is null)
        {
            Close();
            return;
        }
        var isShown = CheckActive();
        _fade.Alpha = isShown ? 1 : 0;
        _fade.Touchable = isShown;
        if (!isShown) return;
        var place = CameraManager.Instance.FieldToScreenPoint(IsBelow ? Target.Owner.Position : Target.GetTargetTransform().Position) + Shift * (Owner.Rect?.Canvas?.Scale ?? 1);
        if (place == _place) return;
        _place = place;
        Owner.Position = new Vector3(place, 0);
    }
}
