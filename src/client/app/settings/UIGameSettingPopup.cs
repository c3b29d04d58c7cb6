/*
 * Wires a popup of buttons to other popups, web pages and the platform's account menu, and shows
 * the client and server revisions and the player's code. Initializing reads the login type first,
 * which decides the account buttons that are visible, then fills the labels and dims buttons that
 * have no page. The login type is kept in `_isGuest`, which the account handlers test before they
 * act. It is read again after the account menu ends, since the player may have linked an account
 * there.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Leads to the settings of the player's account and device.</summary>
public sealed class UIGameSettingPopup : UIPopupBase
{
    /// <summary>
    /// Written by `UpdateLoginType` alone, so it is as old as the last call. Call that method after
    /// anything that may change the login, or the handlers judge by the old type.
    /// </summary>
    private bool _isGuest;
    private UIORVEKButton? _noticeButton,
        _settingButton,
        _accountConnectButton,
        _accountButton,
        _helpCenterButton;
    private UIORVEKButton? _languageButton,
        _communityButton,
        _couponButton,
        _characterManagementButton,
        _copyBPACodeButton;
    private Label? _txtmVersion,
        _txtmBPACode;

    private static BWKelvarManager Platform => BWKelvarManager.Instance;

    protected override void CheckBindings()
    {
        base.CheckBindings();
        Bind(_noticeButton, static () => Popup("UIPushSettingPopup"));
        Bind(_settingButton, static () => Popup("UINormalSettingPopup"));
        Bind(_accountConnectButton, () => OnKelvarAccountClicked().Forget());
        Bind(_accountButton, OnKelvarAccountGroupClicked);
        Bind(_helpCenterButton, static () => Platform.ShowPromotion(BWKelvarManager.EBannerID.servicecenter));
        // The same popup also chooses an alliance's language. With `Setting`, confirming a
        // different language asks the server and then restarts the game.
        Bind(
            _languageButton,
            static () =>
                UIManager.Instance.OpenPopupAsync<UILanguageSettingPopup>(
                    "UILanguageSettingPopup",
                    static popup => popup.ChangeLanguagePopupType = UILanguageSettingPopup.EChangeLanguagePopupType.Setting
                )
        );
        Bind(_communityButton, static () => Popup("CommunityPopup"));
        Bind(_couponButton, OnWebCouponClicked);
        Bind(_characterManagementButton, static () => Popup("UICharacterManagementPopup"));
        Bind(_copyBPACodeButton, OnCopyBPACodeClicked);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UpdateLoginType();
        _txtmVersion.SetTextSafe(
            $"{StringUtil.FormatUI("Rev_Client", ClientData.Revision.ClientRevision)} {StringUtil.FormatUI("Rev_Server", ClientNetwork.NetworkManager.Instance.ServerRevision)}"
        );
        _txtmBPACode.SetTextSafe(StringUtil.FormatUI("Setting_BPA_Code", Platform.BPACode));
        // `Offer` dims without disabling: a tap on a dimmed coupon button still reaches
        // `OpenPage`, which shows a toast.
        UICommunityPopup.Offer(_couponButton, Device.IsWebAddress(LanguageManager.Instance.GetWebCouponURL()));
        UICommunityPopup.Offer(_accountConnectButton, Platform.Kelvar.HasPages);
        UICommunityPopup.Offer(_helpCenterButton, Platform.Kelvar.HasPages);
        UICommunityPopup.Offer(_communityButton, UICommunityPopup.HasPages);
        Platform.ShowPromotion(BWKelvarManager.EBannerID.settings);
    }

    /// <summary>
    /// Can be repeated, as it sets the state of all three buttons anew. A guest sees the connect
    /// button and not the account button; after linking, the two swap and character management
    /// appears.
    /// </summary>
    private void UpdateLoginType()
    {
        _isGuest = Platform.LoginType == BWKelvarManager.GuestLogin;
        _accountConnectButton.SetActiveSafe(_isGuest);
        _accountButton.SetActiveSafe(!_isGuest);
        // A guest must link the account before managing characters. The local platform cannot link accounts, so there the button is always
        // shown.
        _characterManagementButton.SetActiveSafe(!_isGuest || Platform.Kelvar.GetType() == typeof(LocalKelvar));
    }

    private async Task OnKelvarAccountClicked()
    {
        if (!_isGuest)
            return;
        using (UIManager.Instance.BlockInput(InputBlockUI.EStyle.TransparentIndicator, "account menu"))
        {
            // The menu's task is awaited after the promotion is requested, so the promotion does
            // not wait for the menu to end. Touches stay blocked until it does.
            var menu = Platform.ShowAccountMenu();
            Platform.ShowPromotion(BWKelvarManager.EBannerID.account);
            await menu;
        }
        // The popup may have been closed during the wait.
        if (!IsClosingOrClosed)
            UpdateLoginType();
    }

    private void OnKelvarAccountGroupClicked()
    {
        if (_isGuest)
            return;
        // An environment that is not listed here does nothing, so a new one needs its own case.
        switch (Platform.Kelvar.GetAuthenticationEnvironment())
        {
            case BWPAuthenticationEnvironment.KRPC or BWPAuthenticationEnvironment.JPPC or BWPAuthenticationEnvironment.PLAZA:
                Popup("UIAccountPopup");
                break;
            case BWPAuthenticationEnvironment.KELVARBPSN or BWPAuthenticationEnvironment.TPA:
                UIToastManager.Instance.ShowToast("Failed_AccountClose_UnusedAuthentication");
                break;
            case BWPAuthenticationEnvironment.UNKNOWN:
                UIToastManager.Instance.ShowToast("Failed_AccountClose_UnknownAuthentication");
                break;
        }
    }

    private static void OnWebCouponClicked()
    {
        UICommunityPopup.OpenPage(LanguageManager.Instance.GetWebCouponURL());
        Platform.ShowPromotion(BWKelvarManager.EBannerID.redeemcode);
    }

    private static void OnCopyBPACodeClicked()
    {
        Device.Clipboard = Platform.BPACode;
        UIToastManager.Instance.ShowToast("SuccessBPACodeCopy");
    }

    /// <summary>
    /// A button that is null is skipped.
    /// </summary>
    private void Bind(UIORVEKButton? button, Action clicked) => button?.OnClick.Listen(Life, clicked);

    private static void Popup(string id) => UIManager.Instance.OpenPopupAsync(id);
}
