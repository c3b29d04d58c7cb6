using Engine;

namespace Verdanth;

/// <summary>Invites to the VIP store, over the shop building.</summary>
public sealed class UIBuildingVipBalloonFloating : UIBuildingBalloonFloating
{
    [Required]
    private UIORVEKButton _btnBalloon = null!;

    protected override void BindProperty(Lifetime until) =>
        _btnBalloon.OnClick.Listen(until, static () => UIVipPopupStoreVip.Open().Forget());

    protected override void UpdateProperty() { }
}
