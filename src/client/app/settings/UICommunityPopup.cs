using Engine;

namespace Verdanth;

/// Where players meet outside the game.
public sealed class UICommunityPopup : UIPopupBase
{
    private UIORVEKButton? _cafeBtn, _faceBookBtn, _discordBtn;

    /// Says so when there is no such page.
    public static void OpenPage(string? address)
    {
        if (!Device.IsWebAddress(address) || !Device.OpenAddress(address)) UIToastManager.Instance.ShowToast("Platform_NoPage");
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _cafeBtn.OnClickAddListenerSafe(BWKelvarManager.Instance.ShowCommunity).EndWith(_disposables);
        var language = LanguageManager.Instance.Node;
        // The first address is for the site's own program on phones, which a browser does not know.
        Bind(_faceBookBtn, Device.IsWebAddress(language?.CommunityFBURLFacebook) ? language!.CommunityFBURLFacebook : language?.CommunityURLFacebook);
        Bind(_discordBtn, language?.CommunityURLDiscord);
    }

    private void Bind(UIORVEKButton? button, string? address)
    {
        button.SetStateSafe(Device.IsWebAddress(address) ? EUIButtonState.Normal : EUIButtonState.Dimmed);
        button.OnClickAddListenerSafe(() => OpenPage(address)).EndWith(_disposables);
    }
}
