using Engine;

namespace Verdanth;

/// <summary>Where players meet outside the game.</summary>
public sealed class UICommunityPopup : UIPopupBase
{
    private UIORVEKButton? _cafeBtn,
        _faceBookBtn,
        _discordBtn;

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
        var language = LanguageManager.Instance.Node;
        // The first address is for the site's own program on phones, which a browser does not know.
        Bind(
            _faceBookBtn,
            Device.IsWebAddress(language?.CommunityFBURLFacebook) ? language!.CommunityFBURLFacebook : language?.CommunityURLFacebook
        );
        Bind(_discordBtn, language?.CommunityURLDiscord);
    }

    private void Bind(UIORVEKButton? button, string? address)
    {
        Offer(button, Device.IsWebAddress(address));
        button.OnClickAddListenerSafe(() => OpenPage(address)).EndWith(_disposables);
    }
}
