namespace Verdanth;

/// <summary>The screen between the start and the game. Logs in automatically, and offers another try when that fails.</summary>
public sealed partial class UILoginScene : UIScene
{
    // Seconds before a failed login is repeated. The pause doubles with each failure, up to the longest.
    private const double FirstPauseSeconds = 2;
    private const double LongestPauseSeconds = 32;

    // Waits for the gateway while the player is offered another try.
    private readonly Lifetime _search = new();
    private SceneObject? _screenBlocker;
    private double _pause;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _disposables.OnEnd(_search.Clear);
        _pause = FirstPauseSeconds;
        ResetDeveloperControls();
        VillageManager.Instance.ExpectPictures();
        FieldSprites.Prepare();
        // Loads the main screen with its pictures while the servers answer.
        Assets.Load<Template>(UISceneManager.Instance.Scenes[GameManager.MainScene].Node.Asset).EndWith(Life);
        BWKelvarManager.Instance.SetLocale(LanguageManager.Instance.GetBPLocale());
        OnLoginClicked();
    }

    /// <summary>Tries once to log in.</summary>
    public void OnLoginClicked() => LogIn().Forget();

    /// <summary>Returns the gateway's address from the server configuration.</summary>
    public static string GetIP() => ClientData.GateWayServerIp;

    private async Task LogIn()
    {
        var use = Use.Token;
        _search.Clear();
        Show(isConnecting: true);
        SaveDeveloperControls();
        var result = await Login.LogIn(isReconnect: false, use);
        use.ThrowIfCancellationRequested();
        if (result is null)
            _ = ShowRetry();
        // The player already knows why the login failed, so no popup offers another try, only the button.
        else if (result.Handled)
            Show(isConnecting: false);
        else if (!result.Success)
            LogInWhenGatewayAnswers(ShowRetry());
    }

    private void LogInWhenGatewayAnswers(Task<UIPopupBase?> notice) =>
        _search.Run(async token =>
        {
            await Wait.RealSeconds(_pause, token);
            _pause = Math.Min(_pause * 2, LongestPauseSeconds);
            await NetworkManager.Instance.GatewayConnector.WaitUntilThere(token);
            (await notice).OrNull()?.Close();
            OnLoginClicked();
        });

    private void Show(bool isConnecting)
    {
        _screenBlocker.SetActiveSafe(isConnecting);
        _connectObject.SetActiveSafe(!isConnecting);
    }

    private Task<UIPopupBase?> ShowRetry() =>
        UIManager.Instance.OpenPopupAsync<UIPopupBase>("UISocketErrorPopup", popup => popup.SubscribeButtonEvents(_ => OnLoginClicked()));
}
