using Engine;

namespace Verdanth;

/// <summary>The player's account with the platform: leaving it, changing it, giving it up.</summary>
public sealed class UIAccountPopup : UIPopupBase
{
    private UIORVEKButton? _logoutBtn,
        _accountSwitchBtn,
        _accountInitBtn,
        _accountCloseBtn;
    private bool _isKRPC;

    public BWPAuthenticationEnvironment Environment { get; private set; }

    /// <summary>Only this kind of account has a membership that can be closed from here.</summary>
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
        _logoutBtn.OnClickAddListenerSafe(OnClickLogOut).EndWith(_disposables);
        _accountSwitchBtn.OnClickAddListenerSafe(() => OnClickAccountSwitch().Forget()).EndWith(_disposables);
        _accountInitBtn
            .OnClickAddListenerSafe(static () => UIManager.Instance.OpenPopupAsync("UITryAccountClosePopup"))
            .EndWith(_disposables);
        _accountCloseBtn.OnClickAddListenerSafe(OnClickAccountClose).EndWith(_disposables);
    }

    public void UpdateEnvironment()
    {
        Environment = Platform.Kelvar.GetAuthenticationEnvironment();
        IsKRPC = Environment == BWPAuthenticationEnvironment.KRPC;
    }

    // A guest who signs out could not come back.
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
