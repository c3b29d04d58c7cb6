using Engine;
using NetworkMessage;
using Realm;

namespace Verdanth.Tests;

/// The whole game without a window, from its first scene on, beside a realm in the same process. Both are on the clock that the test moves.
public abstract class BootTest : IDisposable
{
    private readonly TrafficMeter _meter = new();
    private readonly List<string> _errors = [];

    protected readonly string DataFolder = Directory.CreateTempSubdirectory("boot").FullName;
    protected Runtime Runtime;
    protected RealmHost? Realm;

    protected BootTest() => Runtime = Start();

    /// Starts the program.
    protected Runtime Start()
    {
        Runtime = Game.Start(new RuntimeOptions { HeldClock = true, ContentFolder = Game.ContentFolder, DataFolder = DataFolder });
        Runtime.At(FrameStep.Poll, _meter.WaitForQuiet);
        NetworkRun.Current.Meter = _meter;
        Log.Written.Listen(line => { if (line.Level >= LogLevel.Error) _errors.Add(line.Text); });
        return Runtime;
    }

    protected void StartRealm()
    {
        Realm = new RealmHost(new RealmOptions { GatewayPort = 0, ConfigPort = 0, Clock = GameClock.Provider, Meter = _meter, Log = _ => { }, DataFolder = Path.Combine(Game.ContentFolder, "data") });
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)Realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{Realm.ConfigPort}";
    }

    /// What was logged as an error since the last time.
    protected string Errors()
    {
        var errors = string.Join("\n", _errors);
        _errors.Clear();
        return errors;
    }

    protected static string SceneId => UISceneManager.IsCreated && UISceneManager.Instance is { } scenes && scenes.IsCurrentSceneReady() ? scenes.CurrentScene!.Node.Id : "";

    protected void Until(Func<bool> condition, double seconds = 20, [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string what = "") =>
        Xunit.Assert.True(Runtime.RunUntil(condition, seconds), $"Still not {what}: {GameStarter.GameState}, {GameStarter.CurrentStep.CurrentValue}, {Errors()}");

    public void Dispose()
    {
        Runtime.Dispose();
        Realm?.Dispose();
        Directory.Delete(DataFolder, recursive: true);
    }
}
