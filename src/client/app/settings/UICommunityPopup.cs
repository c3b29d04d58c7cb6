using Engine;

namespace Verdanth;

/// <summary>Where players meet outside the game.</summary>
public sealed class UICommunityPopup : UIPopupBase
{
    private UIORVEKButton? _cafeBtn,
        _faceBookBtn,
        _discordBtn;

    /// <summary>One of its buttons leads somewhere.</summary>
    public static bool HasPages =>
        BWKelvarManager.Instance.Kelvar.HasPages || Device.IsWebAddress(FacebookPage) || Device.IsWebAddress(DiscordPage);

    // The first address is for the site's own program on phones, which a browser does not know.
    private static string? FacebookPage =>
        LanguageManager.Instance.Node is { } language && Device.IsWebAddress(language.CommunityFBURLFacebook)
            ? language.CommunityFBURLFacebook
            : LanguageManager.Instance.Node?.CommunityURLFacebook;

    private static string? DiscordPage => LanguageManager.Instance.Node?.CommunityURLDiscord;

    /// <summary>Says so when there is no such page.</summary>
    public static void OpenPage(string? address)
    {
        if (Device.IsWebAddress(address))
            BWKelvarManager.Instance.ShowWeb(address!);
        else
            UIToastManager.Instance.ShowToast("Platform_NoPage");
    }

    /// <summary>A button whose page is missing looks so, and says it when it is tapped.</summary>
    public static void Offer(UIORVEKButton? button, bool hasPage) =>
        button.SetStateSafe(hasPage ? EUIButtonState.Normal : EUIButtonState.Dimmed);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Offer(_cafeBtn, BWKelvarManager.Instance.Kelvar.HasPages);
        _cafeBtn.OnClickAddListenerSafe(BWKelvarManager.Instance.ShowCommunity).EndWith(_disposables);
        Bind(_faceBookBtn, FacebookPage);
        Bind(_discordBtn, DiscordPage);
    }

    private void Bind(UIORVEKButton? button, string? address)
    {
        Offer(button, Device.IsWebAddress(address));
        button.OnClickAddListenerSafe(() => OpenPage(address)).EndWith(_disposables);
    }
}
