namespace Verdanth;

/// <summary>The balloon over the shop building that opens the VIP store.</summary>
public sealed class UIBuildingVipBalloonFloating : UIBuildingBalloonFloating
{
    [Required]
    private UIORVEKButton _btnBalloon;

    protected override void BindProperty(Lifetime until) =>
        _btnBalloon.OnClick.Listen(until, static () => UIVipPopupStoreVip.Open().Forget());

    protected override void UpdateProperty() { }
}
