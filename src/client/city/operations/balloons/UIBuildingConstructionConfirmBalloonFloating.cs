using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>Yes and no for a new building that the player is placing.</summary>
public sealed class UIBuildingConstructionConfirmBalloonFloating : UIFloatingTypeBase<VillageObject>
{
    [Required]
    private UIORVEKButton _btnOk = null!;

    [Required]
    private UIORVEKButton _btnCancel = null!;
    private Label? _txtmInStorage;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    protected override bool CheckActive() => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until)
    {
        _btnOk.OnClickEventWithState.Listen(
            until,
            state =>
            {
                if (state == EUIButtonState.Dimmed)
                    UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable");
                else
                    Construction.OnBuildConfirmBtnClicked();
            }
        );
        _btnCancel.OnClick.Listen(until, Construction.OnBuildCancelBtnClicked);
        Construction.OnMoving.Where(moved => moved == Floatable).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        _btnOk.State = Construction.Tiler?.IsSelectedBuildingOverlapped() == true ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        var stored = (Floatable as Decoration)?.Data.SaveCount ?? 0;
        _txtmInStorage.SetActiveSafe(stored > 0);
        _txtmInStorage.SetTextSafe($"{StringTable.GetUIString("InStorage")} {stored}");
    }
}
