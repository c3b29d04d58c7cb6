namespace Verdanth;

/// <summary>The main screen's button with the player's VIP level. It opens the VIP window.</summary>
public sealed class UIHUDVIP : UIWidget
{
    [Required]
    private UIORVEKButton _btnOpenVip;

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnOpenVip.OnClick.Listen(_disposables, UIVipPopup.Open);
        Vip.OnVipPointChanged.Listen(_disposables, ShowLevel);
        ShowLevel();
    }

    private void ShowLevel() => _btnOpenVip.Text = StringUtil.FormatUI("Vip", Vip.VipLevel);
}
