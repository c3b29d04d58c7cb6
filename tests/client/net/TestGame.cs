/*
 * Stands between the real connection code and the tests, without a world or windows. Notices,
 * refusals, resumptions and restarts are added as text to the list shared with the test, while
 * Shown, Popup, Result and IsBlocked hold the present state. LogIn starts a login, and the
 * connection code reports its course through the overrides, such as EndLogin or ShowPopup. Flush
 * ends the singletons and, in the mode Reconnect, leads back to LogIn.
 */
using System.Numerics;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth.Tests;

/// <summary>Takes the game's place for tests of the connections: adds to `events` what they ask of the game, and can restart.</summary>
public sealed class TestGame(List<string> events) : NetworkGame
{
    private readonly Dictionary<string, long> _numbers = [];
    /// <summary>
    /// A count, not a flag, because blocks may overlap: with two open, the end of one leaves 1 and
    /// the input stays blocked.
    /// </summary>
    private int _blocks;

    public bool IsBlocked => _blocks > 0;
    public ConnectionResult? Result { get; private set; }

    /// <summary>What the player would see now: "login", "game", or the reason why the login has failed.</summary>
    public string Shown { get; private set; } = "login";

    /// <summary>Called when the player closes the notice that is open.</summary>
    public Action? Popup { get; set; }

    public void LogIn() => LogIn(GatewayConnector.EConnectionMode.Auth).Forget();

    private async Task LogIn(GatewayConnector.EConnectionMode mode)
    {
        await BWKelvarManager.Instance.Initialize();
        // While Connect is under way, the outcome of the former login must not be taken for that
        // of this one.
        Result = null;
        Result = await NetworkManager.Instance.Connect("127.0.0.1", "", mode);
        // After a success Shown is left alone, since EndLogin or ChooseCivilization sets it.
        if (!Result.Success)
            Shown = Result.Handled ? "refused" : "no connection";
    }

    public override void Flush(EFlushMode mode, string? toastId = null)
    {
        events.Add(mode.ToString());
        // The event is recorded at once, but the singletons live on to the end of the frame, so a
        // caller among them can finish first. A test that sees the event must let the game run on
        // before it looks at the new state.
        FrameLoop.AtEnd(() =>
        {
            foreach (var manager in SingletonProperties.GetAllSingletons())
                manager.OnWillExit();
            VanillaSingletonBase.RestartVanillaSingletons(mode);
            GameStarter.GameState = GameStarter.EGameState.WillRestart;
            SingletonProperties.DestroyAll(mode);
            // Must come before LogIn, because outside the game the client sends nothing.
            GameStarter.GameState = GameStarter.EGameState.Ingame;
            Shown = "login";
            // In other modes the game stays at "login" until a test logs in.
            if (mode == EFlushMode.Reconnect)
                LogIn();
        });
    }

    public override IDisposable BlockInput(string reason)
    {
        _blocks++;
        // The action runs only once, so disposing of a block twice does not lower the count twice.
        return Disposable.Create(() => _blocks--);
    }

    public override IDisposable CoverScreen(string reason) => BlockInput(reason);

    public override void ShowPopup(string id, Action closed)
    {
        events.Add(id);
        Shown = id;
        Popup = closed;
    }

    public override void ShowServerError(EResultCS code) => events.Add(code.ToString());

    public override void ShowToast(string id, string? text) => events.Add(text ?? id);

    public override void OnReconnectEstablished() => events.Add("resumed");

    public override void ChooseCivilization()
    {
        // Goes on with the login without waiting for a choice.
        Shown = "choice";
        NetworkManager.Instance.OnSocialLogined();
    }

    public override void EndLogin()
    {
        Shown = "game";
        NetworkManager.Instance.OnSocialLogined();
    }

    public override bool IsInGame => GameStarter.GameState == GameStarter.EGameState.Ingame;
    public override ELanguageType Language => ELanguageType.en;
    public override string NewCharacterName => "";
    public override (int Client, int Resource, int Network) Revision => (0, 0, 0);

    public override void OnConnecting() { }

    public override void OnConnectionLost() { }

    public override void ClearWorld() { }

    public override Task ShowVisitedWorld() => Task.CompletedTask;

    public override Task LookAtVisitedWorld(Vector2? pos) => Task.CompletedTask;

    /// <summary>
    /// Coming home is a new login here, so tests see it as the event "Reconnect".
    /// </summary>
    public override void ReturnHome(Vector2? pos, long objectId, string? toastId) => Flush(EFlushMode.Reconnect);

    public override long SavedNumber(string key) => _numbers.GetValueOrDefault(key);

    public override void SaveNumber(string key, long value) => _numbers[key] = value;
}
