using Engine;

namespace Verdanth;

/// <summary>The player's VIP level on the main screen, and the way to its window.</summary>
public sealed class UIHUDVIP : UIWidget
{
    [Required]
    private UIORVEKButton _btnOpenVip = null!;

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
