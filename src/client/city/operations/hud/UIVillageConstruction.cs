using Engine;
using R3;

namespace Verdanth;

/// <summary>The button of the main screen that opens the menu of buildings, while the camera is in the player's own city.</summary>
public sealed class UIVillageConstruction : UIWidget
{
    [Required]
    private UIORVEKButton _btnConstruction = null!;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnConstruction.OnClick.Listen(_disposables, () => UIBuildingConstructionLayerPopup.Open());
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, city => Owner.Active = city is { IsMine: true });
    }
}
