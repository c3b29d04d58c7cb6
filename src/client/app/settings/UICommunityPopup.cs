namespace Verdanth;

/// <summary>Links to the places where players meet outside the game.</summary>
public sealed class UICommunityPopup : UIPopupBase
{
    private UIORVEKButton? _cafeBtn,
        _faceBookBtn,
        _discordBtn;

    /// <summary>Whether at least one of the popup's buttons leads to a page.</summary>
    public static bool HasPages =>
        BWKelvarManager.Instance.Kelvar.HasPages || Device.IsWebAddress(FacebookPage) || Device.IsWebAddress(DiscordPage);

    // The first address may be one for the site's phone app, which a browser cannot open.
    private static string? FacebookPage =>
        LanguageManager.Instance.Node is { } language && Device.IsWebAddress(language.CommunityFBURLFacebook)
            ? language.CommunityFBURLFacebook
            : LanguageManager.Instance.Node?.CommunityURLFacebook;

    private static string? DiscordPage => LanguageManager.Instance.Node?.CommunityURLDiscord;

    /// <summary>Opens a page in the browser, or tells the player that there is no such page.</summary>
    public static void OpenPage(string? address)
    {
        if (Device.IsWebAddress(address))
            BWKelvarManager.Instance.ShowWeb(address!);
        else
            UIToastManager.Instance.ShowToast("Platform_NoPage");
    }

    /// <summary>Dims a button whose page is missing. It can still be tapped, and then tells the player so.</summary>
    public static void Offer(UIORVEKButton? button, bool hasPage) =>
        button.SetStateSafe(hasPage ? EUIButtonState.Normal : EUIButtonState.Dimmed);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Offer(_cafeBtn, BWKelvarManager.Instance.Kelvar.HasPages);
        _cafeBtn?.OnClick.Listen(_disposables, BWKelvarManager.Instance.ShowCommunity);
        Bind(_faceBookBtn, FacebookPage);
        Bind(_discordBtn, DiscordPage);
    }

    private void Bind(UIORVEKButton? button, string? address)
    {
        Offer(button, Device.IsWebAddress(address));
        button?.OnClick.Listen(_disposables, () => OpenPage(address));
    }
}
