using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The buttons that confirm or cancel a new building while the player places it. They are in front of the building's ground, or above the
/// building when that is near the screen's lower edge.
/// </summary>
public sealed class UIBuildingConstructionConfirmBalloonFloating : UIFloatingTypeBase<VillageObject>
{
    // Canvas units from the screen's lower edge to the building's ground. With less, the main screen's buttons would be in the way.
    private const float MinRoomBelow = 200;

    // Canvas units from the building's ground to the buttons.
    private static readonly Vector2 OffsetBelow = new(0, -78);

    // Canvas units from the building's top to the buttons.
    private static readonly Vector2 OffsetAbove = new(0, 12);

    private bool _isAbove;

    [Required]
    private UIORVEKButton _btnOk;

    [Required]
    private UIORVEKButton _btnCancel;
    private Label? _txtmInStorage;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    // Hidden while the camera moves by itself, since a tap would miss the buttons.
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

    // Puts the buttons below or above the building. This is needed before they are shown too: once the camera stands still, nothing else
    // would move them.
    private void ChooseSide()
    {
        if (Floatable is not { } placed || CameraManager.Instance.MainCamera.OrNull() is not { } lens)
            return;
        _isAbove = lens.ToScreen(placed.Owner.Position).Y < MinRoomBelow * UIManager.Instance.RootCanvas.Scale;
        SetOffsetFromTarget(_isAbove ? OffsetAbove : OffsetBelow);
    }

    protected override void BindProperty(Lifetime until)
    {
        // The button can be pressed even when it is dimmed: then a toast says that there is no room here.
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
