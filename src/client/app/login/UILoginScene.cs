using System.Security.Cryptography;
using System.Text;
using Engine;
using R3;

namespace Verdanth;

/// <summary>
/// The one screen between the start and the game. It signs in and logs in by itself, and offers another try when that fails.
/// </summary>
public sealed partial class UILoginScene : UIScene
{
    // Seconds before a login that has failed is tried again by itself. Each failure doubles them, up to the most.
    private const double FirstPause = 2,
        LongestPause = 32;

    /// <summary>Looks out for the gateway while the player is asked.</summary>
    private readonly Lifetime _search = new();
    private SceneObject? _screenBlocker;
    private double _pause;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _disposables.OnEnd(_search.Clear);
        _pause = FirstPause;
        ResetDeveloperControls();
        VillageManager.Instance.ExpectPictures();
        FieldSprites.Prepare();
        SignIn().Forget();
    }

    /// <summary>One attempt to log in.</summary>
    public void OnLoginClicked() => LogIn().Forget();

    /// <summary>The gateway of the server configuration.</summary>
    public static string GetIP() => ClientData.GateWayServerIp;

    private async Task SignIn()
    {
        var use = Use.Token;
        var platform = BWKelvarManager.Instance;
        platform.SetLocale(LanguageManager.Instance.GetBPLocale());
        var isIn = await platform.Initialize() == EPlatformResult.Success;
        use.ThrowIfCancellationRequested();
        if (isIn)
        {
            platform.ShowPromotion(BWKelvarManager.EBannerID.applaunch);
            OnLoginClicked();
        }
        else
            ShowRetry(() => SignIn().Forget());
    }

    private async Task LogIn()
    {
        var use = Use.Token;
        _search.Clear();
        Show(isConnecting: true);
        SaveDeveloperControls();
        OrvekPlayerPrefs.LoadUnique(AccountKey());
        var result = await Connect();
        use.ThrowIfCancellationRequested();
        if (result.Success)
            return;
        // The player has been told why. The way on stays when that message has gone.
        if (result.Handled)
            Show(isConnecting: false);
        else
            LogInWhenThere(ShowRetry(OnLoginClicked));
    }

    private void LogInWhenThere(Observable<UIPopupBase?> notice)
    {
        UIPopupBase? shown = null;
        notice.Subscribe(_search, popup => shown = popup);
        _search.Run(async token =>
        {
            await Wait.RealSeconds(_pause, token);
            _pause = Math.Min(_pause * 2, LongestPause);
            await NetworkManager.Instance.GatewayConnector.WaitUntilThere(token);
            shown.OrNull()?.Close();
            OnLoginClicked();
        });
    }

    private void Show(bool isConnecting)
    {
        _screenBlocker.SetActiveSafe(isConnecting);
        _connectObject.SetActiveSafe(!isConnecting);
    }

    private static Task<ConnectionResult> Connect() =>
        StaticNetworkInfo.LoginType switch
        {
            StaticNetworkInfo.ELoginType.CreateCharacter => NetworkManager.Instance.Connect(
                StaticNetworkInfo.CachedGatewayServerIP,
                StaticNetworkInfo.CachedAccountId,
                GatewayConnector.EConnectionMode.AuthWithCreate
            ),
            StaticNetworkInfo.ELoginType.ChangeCharacter => NetworkManager.Instance.Connect(
                StaticNetworkInfo.CachedGatewayServerIP,
                StaticNetworkInfo.CachedAccountId,
                GatewayConnector.EConnectionMode.Auth
            ),
            _ => NetworkManager.Instance.Connect(GetIP(), "", GatewayConnector.EConnectionMode.Auth),
        };

    private static Observable<UIPopupBase?> ShowRetry(Action retry) =>
        UIManager.Instance.OpenPopupAsync<UIPopupBase>("UISocketErrorPopup", popup => popup.SubscribeButtonEvents(_ => retry()));

    // Names the account's file without giving the token away.
    private static string AccountKey() =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(GetIP() + BWKelvarManager.Instance.BPToken)));
}
