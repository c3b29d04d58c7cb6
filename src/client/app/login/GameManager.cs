using Engine;
using R3;

namespace Verdanth;

/// Leads from the server's last word of the login into the game, and knows how the connection is.
public sealed class GameManager : ComponentSingleton<GameManager>
{
    public enum EConnectionState { Ready, Connecting, Connected, Failed }

    private const string MainScene = "DefaultScene";

    private bool _isEndLogin;

    /// Watches the frame rate from the end of the login on.
    public FPSUpdater? FPSUpdater { get; private set; }

    public EConnectionState ConnectionState { get; set; }

    /// The player is in the game, and the connection holds.
    public bool IsEndLogin => _isEndLogin && ConnectionState == EConnectionState.Connected;

    /// The server has told everything about the player.
    public void EndLogin()
    {
        ConnectionState = EConnectionState.Connected;
        _isEndLogin = true;
        StaticNetworkInfo.Reset();
        EnterGame(GameStarter.CancellationTokenOnGameExit).Forget();
    }

    /// What is on the map may have changed while the connection was away.
    public void OnReconnectEstablished()
    {
        ConnectionState = EConnectionState.Connected;
        FieldObjectContextManager.Instance.DestroyAllFieldObjects();
        FieldObjectContextManager.Instance.ResyncObject();
    }

    /// The name of a colour for a label.
    public static string GetConnectionStateColor(EConnectionState state) => state switch
    {
        EConnectionState.Connecting => "cyan",
        EConnectionState.Connected => "lime",
        EConnectionState.Failed => "red",
        _ => "white",
    };

    // What one feature makes of the moment must not keep the player out.
    private static async Task EnterGame(CancellationToken exit)
    {
        var platform = BWKelvarManager.Instance;
        Try(platform.StartSendAssignInfoUser);
        Try(() => platform.TrackEvent("007_CharacterSelect"));
        Try(() => platform.TrackEvent("008_GameStart"));

        // A change to another scene may still run, and requests during one are refused.
        var scenes = UISceneManager.Instance;
        await Wait.Until(() => !scenes.IsSceneChanging, exit);
        await scenes.OpenScene(MainScene).LastOrDefaultAsync(default, exit);
        NetworkManager.Instance.OnSocialLogined();

        Try(Instance.WatchFrameRate);
        if (GameStarter.FlushGameStateParam.InitToastId is { Length: > 0 } toast) Try(() => UIToastManager.Instance.ShowToast(toast));
    }

    private void WatchFrameRate()
    {
        var options = OptionsResource.Instance;
        FPSUpdater?.Dispose();
        FPSUpdater = new FPSUpdater(() => options.GetFrameRate(Options.GraphicFrame), options.TargetFPSRatioForSimplification, options.PoorDurationForSimplification, Simplify).EndWith(Life);
        FPSUpdater.Start();
    }

    // Once: from then on the player has a switch for it.
    private static void Simplify()
    {
        if (Options.Simplification || Options.IsShowSimplificationUI) return;
        Options.Simplification = true;
        UIToastManager.Instance.ShowToast("TroopSimplificationActivated");
    }

    private static void Try(Action hook)
    {
        try { hook(); }
        catch (Exception e) { Log.Exception(e, nameof(EndLogin)); }
    }
}
