using System.Diagnostics;
using ClientNetwork;
using Engine;
using R3;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// From the start of the program to the main screen beside a realm of its own, and then one restart of the game after the other. Run with
/// `start` and, if wanted, a number of restarts.
/// </summary>
internal static class StartCosts
{
    private const int WarmRestart = 5;
    private const ushort Port = 28888;

    private static long _started;

    public static int Run(int restarts)
    {
        var data = Directory.CreateTempSubdirectory("start").FullName;
        // A process of its own: its world grows with time.
        using var realm = Process.Start(
            new ProcessStartInfo(
                "dotnet",
                [
                    Path.Combine(AppContext.BaseDirectory, "../../Realm/release/Realm.dll"),
                    "--no-choice",
                    "--port",
                    $"{Port}",
                    "--data",
                    Path.Combine(Game.ContentFolder, "data"),
                ]
            )
            {
                RedirectStandardOutput = true,
            }
        )!;
        realm.StandardOutput.ReadLine();
        _started = Stopwatch.GetTimestamp();
        using var runtime = Game.Start(
            new RuntimeOptions
            {
                Host = new WindowHost("Start"),
                ContentFolder = Game.ContentFolder,
                DataFolder = data,
            }
        );
        NetworkRun.Current.ConnectionInfo.GatewayPort = Port;
        ClientData.ConfigBase = $"http://127.0.0.1:{Port + 1}";
        Measure(runtime, restarts).Forget();
        runtime.RunUntilQuit();
        realm.Kill();
        Directory.Delete(data, recursive: true);
        return 0;
    }

    private static async Task Measure(Runtime runtime, int restarts)
    {
        var steps = GameStarter.CurrentStep.Subscribe(step =>
            Console.WriteLine($"| {step?.GetType().Name ?? "the login scene"} begins | {SinceStart():F2} s |")
        );
        await Wait.Until(IsInGame);
        steps.Dispose();
        Console.WriteLine($"| the main screen is there | {SinceStart():F2} s |");
        var (longest, warm) = (0.0, 0L);
        for (var restart = 1; restart <= restarts; restart++)
        {
            var started = Stopwatch.GetTimestamp();
            await GameStarter.FlushGameState(FlushGameStateParam.Restart());
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(started).TotalSeconds);
            await Wait.Until(IsInGame);
            if (restart == WarmRestart)
                warm = await Memory();
        }
        Console.WriteLine($"| longest of {restarts} restart flushes | {longest:F2} s |");
        if (warm > 0)
            Console.WriteLine($"| memory after the last one, to that after the fifth | {100.0 * await Memory() / warm:F1} % |");
        runtime.Quit();
    }

    // As soon as everything that the main screen shows is loaded.
    private static async Task<long> Memory()
    {
        await Wait.RealSeconds(3);
        return ProcessMemory.Take();
    }

    private static double SinceStart() => Stopwatch.GetElapsedTime(_started).TotalSeconds;

    private static bool IsInGame() =>
        UISceneManager.IsCreated && UISceneManager.Instance is { CurrentScene: { IsReady: true, Node.Id: "DefaultScene" } };
}
