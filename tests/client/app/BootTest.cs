using System.Runtime.CompilerServices;
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>
/// Runs the whole game without a window, from its first scene on, beside a realm in the same process. Both are on the clock that the test
/// moves.
/// </summary>
public abstract class BootTest : IDisposable
{
    private readonly TrafficMeter _meter = new();
    private readonly List<string> _errors = [];
    private readonly RealmFaults _realmFaults = new();
    private Runtime? _runtime;
    private IDisposable? _listening;

    protected readonly string Folder = Directory.CreateTempSubdirectory("boot").FullName;

    protected Runtime Runtime => _runtime!;
    protected RealmHost? Realm { get; private set; }

    /// <summary>Whether the player begins with a grown city.</summary>
    protected virtual bool Grown => false;

    /// <summary>When the clock of game and realm begins; null for the usual moment.</summary>
    protected DateTime? StartTime { get; set; }

    /// <summary>Stands in for the window; null for one that never changes.</summary>
    protected Host? Host { get; set; }

    /// <summary>The realm's clock: the game's own, unless a test overrides it.</summary>
    protected virtual TimeProvider RealmClock => GameClock.Provider;

    /// <summary>The id of the full-screen interface; empty while it is loading.</summary>
    protected static string SceneId =>
        UISceneManager.IsCreated && UISceneManager.Instance is { } scenes && scenes.IsCurrentSceneReady()
            ? scenes.CurrentScene!.Node.Id
            : "";

    /// <summary>The id of the topmost window, or of the notice that has stopped the start; empty for none.</summary>
    protected static string Told
    {
        get
        {
            if (GameStarter.GameState == GameStarter.EGameState.Loading && BuiltInUIManager.Instance.GetLastOpenedPopup() is { } notice)
                return notice.BuiltInPopupNode?.Id ?? "";
            return UIManager.IsCreated ? UIManager.Instance?.GetLastOpenedPopup()?.PopupNode?.Id ?? "" : "";
        }
    }

    /// <summary>Starts the game. A second call closes it and starts it again with what it has saved.</summary>
    protected void StartGame(string? content = null, string? data = null)
    {
        _runtime?.Dispose();
        _runtime = Game.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                BeforeStep = _meter.WaitForQuiet,
                Start = StartTime,
                Host = Host,
                ContentFolder = content ?? Game.ContentFolder,
                DataFolder = data ?? Path.Combine(Folder, "data"),
            }
        );
        _listening ??= Log.Written.Listen(Hear);
        NetworkRun.Current.Meter = _meter;
        ClientData.ConfigBase = "http://127.0.0.1:1";
        if (Realm is not null)
            GameServers.Use(Realm);
    }

    /// <summary>Called with each line of the log.</summary>
    protected virtual void Hear(LogLine line)
    {
        if (line.Level >= LogLevel.Error)
            _errors.Add(line.Text);
    }

    /// <summary>Starts the realm with the usual features and the given ones.</summary>
    protected void StartRealm(params Feature[] features) => StartRealm(newcomersChoose: false, features);

    protected void StartRealm(bool newcomersChoose, params Feature[] features)
    {
        Realm = new RealmHost(
            Adjust(
                new RealmOptions
                {
                    NewcomersChoose = newcomersChoose,
                    Grown = Grown,
                    HomeReach = Grown ? 120 : 300,
                    ConfigPort = 0,
                    Clock = RealmClock,
                    Meter = _meter,
                    Log = _ => { },
                    Failed = _realmFaults.Add,
                    DataFolder = Path.Combine(Game.ContentFolder, "data"),
                }
            ),
            [.. Features.All(), .. features]
        );
        GameServers.Use(Realm);
    }

    /// <summary>Returns the realm's options. A test that needs others overrides this.</summary>
    protected virtual RealmOptions Adjust(RealmOptions usual) => usual;

    /// <summary>
    /// Calls `action` with the player, on the realm's thread, and lets the game receive the messages about that. An exception or a failed
    /// assertion in `action` is thrown here.
    /// </summary>
    protected void InRealm(Action<global::Realm.Player> action)
    {
        var realm = Realm!;
        realm.Post(() => action(realm.Players.First()!));
        Runtime.Step(5);
        _realmFaults.ThrowIfAny();
    }

    /// <summary>Runs one of the realm's cheat commands for the player.</summary>
    protected void Cheat(string command, string arguments = "") => InRealm(player => Realm!.Cheats.Run(player, command, arguments));

    /// <summary>Returns the errors that were logged since the last call.</summary>
    protected string Errors()
    {
        var errors = string.Join("\n", _errors);
        _errors.Clear();
        return errors;
    }

    protected void Until(Func<bool> condition, double seconds = 30, [CallerArgumentExpression(nameof(condition))] string what = "")
    {
        if (!Runtime.RunUntil(condition, seconds))
            Fail(what);
    }

    private void Fail(string what) =>
        Assert.Fail($"Still not {what}: {GameStarter.GameState}, {GameStarter.CurrentStep.CurrentValue}, {SceneId}, {Told}, {Errors()}");

    /// <summary>Waits for the main screen, and two seconds longer.</summary>
    protected void Enter()
    {
        Until(() => SceneId == "DefaultScene");
        Runtime.Run(2, 1 / 60.0);
    }

    /// <summary>Taps a button as soon as it can be seen.</summary>
    protected void Press(string button)
    {
        Until(() => Seen(button) is not null, what: $"{button} to be seen");
        Runtime.Run(0.5, 1 / 60.0);
        // The button that was found first may have belonged to a window that was closing.
        Until(() => Seen(button) is not null, what: $"{button} to be seen again");
        Fingers.Tap(Seen(button)!);
        Runtime.Step(3);
    }

    private static IEnumerable<string> Written =>
        UIManager.Instance.RootCanvas.FindAllBelow<Label>().Where(static label => label.IsActive).Select(static label => label.Text);

    /// <summary>Whether any label shows these words.</summary>
    protected static bool IsWritten(string words) => Written.Any(text => text.Contains(words));

    /// <summary>Waits until some label shows these words.</summary>
    protected void Read(string words)
    {
        if (!Runtime.RunUntil(() => IsWritten(words), 5))
            Fail($"'{words}' to be read, but '{string.Join("', '", Written)}'");
    }

    /// <summary>The newest object of that name that is switched on; null for none.</summary>
    protected SceneObject? Seen(string name)
    {
        // Stops at the first match, since tests call this in each frame.
        foreach (var scene in Runtime.Scenes.All.Append(Runtime.Scenes.Persistent).Reverse())
            if (Newest(scene.Roots) is { } found)
                return found;
        return null;

        SceneObject? Newest(IReadOnlyList<SceneObject> all)
        {
            for (var i = all.Count - 1; i >= 0; i--)
                if (all[i] is { ActiveInTree: true } one && (one.Name == name ? one : Newest(one.Children)) is { } found)
                    return found;
            return null;
        }
    }

    public void Dispose()
    {
        _runtime?.Dispose();
        _listening?.Dispose();
        Realm?.Dispose();
        Directory.Delete(Folder, recursive: true);
        Realm?.Requests.ThrowIfAnyLackedRules();
        _realmFaults.ThrowIfAny();
        // A test that expects errors has removed them with `Errors` before.
        Assert.Equal("", Errors());
    }
}
