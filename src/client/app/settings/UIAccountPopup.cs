namespace Verdanth;

/// <summary>Shows the player's platform account, and lets the player log out, change or close it.</summary>
public sealed class UIAccountPopup : UIPopupBase
{
    private UIORVEKButton? _logoutBtn,
        _accountSwitchBtn,
        _accountInitBtn,
        _accountCloseBtn;
    private bool _isKRPC;

    public BWPAuthenticationEnvironment Environment { get; private set; }

    /// <summary>
    /// Whether the account is of the kind `KRPC`, the only one whose membership of the platform can be closed in the game.
    /// </summary>
    public bool IsKRPC
    {
        get => _isKRPC;
        private set
        {
            _isKRPC = value;
            _accountCloseBtn.SetActiveSafe(value);
        }
    }

    private static BWKelvarManager Platform => BWKelvarManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UpdateEnvironment();
        _logoutBtn?.OnClick.Listen(_disposables, OnClickLogOut);
        _accountSwitchBtn?.OnClick.Listen(_disposables, () => OnClickAccountSwitch().Forget());
        _accountInitBtn?.OnClick.Listen(_disposables, static () => UIManager.Instance.OpenPopupAsync("UITryAccountClosePopup"));
        _accountCloseBtn?.OnClick.Listen(_disposables, OnClickAccountClose);
    }

    public void UpdateEnvironment()
    {
        Environment = Platform.Kelvar.GetAuthenticationEnvironment();
        IsKRPC = Environment == BWPAuthenticationEnvironment.KRPC;
    }

    // Guests cannot log out, since they could not come back.
    private static void OnClickLogOut()
    {
        if (Platform.LoginType != BWKelvarManager.GuestLogin)
            UIManager.Instance.OpenPopupAsync<UIPopupBase>(
                "UILogoutPopup",
                static popup => popup.SubscribeButtonEvents(static _ => Platform.Logout())
            );
    }

    private async Task OnClickAccountSwitch()
    {
        await Platform.ShowAccountMenu();
        if (!IsClosingOrClosed)
            UpdateEnvironment();
    }

    private void OnClickAccountClose()
    {
        if (IsKRPC)
            Platform.UnregisterBrenwickMembership().Forget();
    }
}
