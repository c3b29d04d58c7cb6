using System.Diagnostics;
using ClientNetwork;
using Engine;
using R3;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// From the start of the program to the main screen beside a realm in the same process, and then one restart of the game after the other. Run with `start` and, if wanted, a number of restarts.
internal static class StartCosts
{
    private const int WarmRestart = 5;

    public static int Run(int restarts)
    {
        var data = Directory.CreateTempSubdirectory("start").FullName;
        using var realm = new RealmHost(new RealmOptions { GatewayPort = 0, ConfigPort = 0, Log = _ => { }, DataFolder = Path.Combine(Game.ContentFolder, "data") });
        using var runtime = Game.Start(new RuntimeOptions { Host = new WindowHost("Start"), ContentFolder = Game.ContentFolder, DataFolder = data });
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{realm.ConfigPort}";
        Measure(runtime, restarts).Forget();
        runtime.RunUntilQuit();
        Directory.Delete(data, recursive: true);
        return 0;
    }

    private static async Task Measure(Runtime runtime, int restarts)
    {
        var steps = GameStarter.CurrentStep.Subscribe(step => Console.WriteLine($"| {step?.GetType().Name ?? "the login scene"} begins | {SinceStart():F2} s |"));
        await Wait.Until(IsInGame);
        steps.Dispose();
        Console.WriteLine($"| program start to main screen | {SinceStart():F2} s |");
        var (longest, warm) = (0.0, 0L);
        for (var restart = 1; restart <= restarts; restart++)
        {
            var started = Stopwatch.GetTimestamp();
            await GameStarter.FlushGameState(FlushGameStateParam.Restart());
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(started).TotalSeconds);
            await Wait.Until(IsInGame);
            await Wait.RealSeconds(0.2);
            if (restart == WarmRestart) warm = GC.GetTotalMemory(forceFullCollection: true);
        }
        Console.WriteLine($"| longest of {restarts} restart flushes | {longest:F2} s |");
        if (warm > 0) Console.WriteLine($"| memory after the last one, to that after the fifth | {100.0 * GC.GetTotalMemory(forceFullCollection: true) / warm:F1} % |");
        runtime.Quit();
    }

    private static double SinceStart() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalSeconds;

    private static bool IsInGame() => UISceneManager.IsCreated && UISceneManager.Instance is { CurrentScene: { IsReady: true, Node.Id: "DefaultScene" } };
}
