using R3;

namespace Verdanth;

/// <summary>The button of the main screen that opens the menu of buildings, while the camera is in the player's own city.</summary>
public sealed class UIVillageConstruction : UIWidget
{
    [Required]
    private UIORVEKButton _btnConstruction;

    [Required]
    private AlphaGroup _look;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnConstruction.OnClick.Listen(_disposables, () => UIBuildingConstructionLayerPopup.Open());
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, city => Owner.Active = city is { IsMine: true });
        ConstructionManager.Instance.IsMenuOpen.Subscribe(_disposables, ShowUnlessOpen);
    }

    // Hides the button while the building menu is open, since the menu would cover only a part of it. The button keeps its place in the
    // column, so that those above it stay clear of the menu.
    private void ShowUnlessOpen(bool isMenuOpen)
    {
        _look.Alpha = isMenuOpen ? 0 : 1;
        _look.Touchable = !isMenuOpen;
    }
}
