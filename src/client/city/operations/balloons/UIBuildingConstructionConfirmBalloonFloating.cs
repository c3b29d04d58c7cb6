using System.Numerics;
using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>Yes and no for a new building that the player is placing: before its ground, or above it at the screen's lower edge.</summary>
public sealed class UIBuildingConstructionConfirmBalloonFloating : UIFloatingTypeBase<VillageObject>
{
    // Pixels of a screen 720 high from its lower edge to the ground, below which the main screen's buttons are in the way.
    private const float RoomBelow = 200;

    private static readonly Vector2 Below = new(0, -78);
    private static readonly Vector2 Above = new(0, 12);

    private bool _isAbove;

    [Required]
    private UIORVEKButton _btnOk = null!;

    [Required]
    private UIORVEKButton _btnCancel = null!;
    private Label? _txtmInStorage;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    // While the view glides, a tap would fall beside them.
    protected override bool CheckActive() =>
        LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) && !CameraManager.Instance.IsLocked.CurrentValue;

    protected override void BindActive(Lifetime until) =>
        CameraManager
            .Instance.IsLocked.Skip(1)
            .Subscribe(
                until,
                _ =>
                {
                    ChooseSide();
                    UpdateActive();
                }
            );

    protected override SceneObject? Followed => _isAbove ? base.Followed : Floatable?.Owner;

    protected override void OnFrame() => ChooseSide();

    // Before it shows, too: once the view stands still, nothing else would put it in its place.
    private void ChooseSide()
    {
        if (Floatable is not { } placed || CameraManager.Instance.MainCamera.OrNull() is not { } lens)
            return;
        _isAbove = lens.ToScreen(placed.Owner.Position).Y < RoomBelow * UIManager.Instance.RootCanvas.Scale;
        SetOffsetFromTarget(_isAbove ? Above : Below);
    }

    protected override void BindProperty(Lifetime until)
    {
        // Dimmed, it tells why.
        _btnOk.OnClickEventWithState.Listen(until, static _ => Construction.OnBuildConfirmBtnClicked());
        _btnCancel.OnClick.Listen(until, Construction.OnBuildCancelBtnClicked);
        Construction.OnMoving.Where(moved => moved == Floatable).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        ChooseSide();
        _btnOk.State = Construction.Tiler?.IsSelectedBuildingOverlapped() == true ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        var stored = (Floatable as Decoration)?.Data.SaveCount ?? 0;
        _txtmInStorage.SetActiveSafe(stored > 0);
        _txtmInStorage.SetTextSafe($"{StringTable.GetUIString("InStorage")} {stored}");
    }
}
