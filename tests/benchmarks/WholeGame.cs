using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>The whole game beside a realm, on a held clock, for measuring its windows.</summary>
internal static class WholeGame
{
    private const int Rounds = 20;

    private static double _frameBegan;

    public static int Play(Action<Runtime> measure, bool isGrown = true, bool hasWindow = false)
    {
        // Like a player's, every game but the first learns from the one before.
        HeadStart.Begin(Path.Combine(AppContext.BaseDirectory, ".."));
        var data = Directory.CreateTempSubdirectory("game").FullName;
        using var runtime = Game.Start(
            new RuntimeOptions
            {
                Host = hasWindow ? new WindowHost("Benchmark") : null,
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = data,
            }
        );
        var meter = new TrafficMeter();
        runtime.At(
            FrameStep.Poll,
            () =>
            {
                meter.WaitForQuiet();
                _frameBegan = ProcessorTime.OfThread;
            }
        );
        NetworkRun.Current.Meter = meter;
        using var realm = new RealmHost(
            new RealmOptions
            {
                Grown = isGrown,
                ConfigPort = 0,
                Clock = GameClock.Provider,
                Meter = meter,
                DataFolder = Path.Combine(Game.ContentFolder, "data"),
            }
        );
        GameServers.Use(realm);
        runtime.RunUntil(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        runtime.Run(3, 1 / 60.0);

        measure(runtime);
        Directory.Delete(data, recursive: true);
        return 0;
    }

    /// <summary>
    /// The main thread's work for an act and for the frame after it, in milliseconds. On a held clock a frame first waits for the realm and
    /// for files that are read beside the game, which a player's frame never does.
    /// </summary>
    public static double Frame(Runtime runtime, Action? act = null)
    {
        var started = ProcessorTime.OfThread;
        act?.Invoke();
        var acted = ProcessorTime.OfThread - started;
        runtime.Step();
        return acted + ProcessorTime.OfThread - _frameBegan;
    }

    /// <summary>
    /// Prints the slowest frame of the half second that follows the act. Each round begins with no window, and with `prepare`.
    /// </summary>
    public static void Measure(Runtime runtime, string what, Action act, Action? prepare = null)
    {
        List<double> times = [];
        while (times.Count <= Rounds)
        {
            UIManager.Instance.CloseAll<UIPopupBase>();
            runtime.Run(0.3, 0.1);
            prepare?.Invoke();
            runtime.Run(0.5, 0.1);
            var slowest = Frame(runtime, act);
            for (var frame = 1; frame < 30; frame++)
                slowest = Math.Max(slowest, Frame(runtime));
            times.Add(slowest);
        }
        var first = times[0];
        times.Sort();
        Console.WriteLine($"| {what} | {first:F1} ms at first, {times[Rounds / 2]:F1} ms later |");
    }
}
