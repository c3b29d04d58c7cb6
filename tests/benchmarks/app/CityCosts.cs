using System.Diagnostics;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// The grown city without a window. Aims: the research tree opens in under 30 ms the first time and 5 ms after, and 30 people finding
/// their ways cost under 1 ms a frame. Run with `city`.
/// </summary>
internal static class CityCosts
{
    private const int People = 30;
    private const int Frames = 3000;

    public static int Run()
    {
        using var realm = new RealmProcess();
        using var runtime = Game.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = realm.Folder,
            }
        );
        realm.Introduce();
        while (!VillageManager.IsCreated || !VillageManager.Instance.MyVillageInitialized)
        {
            runtime.Step();
            Thread.Sleep(16);
        }
        MeasureTree(runtime);
        MeasurePeople(runtime);
        return 0;
    }

    // A window comes over several frames: the slowest one is what the player feels.
    private static void MeasureTree(Runtime runtime)
    {
        for (var round = 1; round <= 4; round++)
        {
            var slowest = Milliseconds(static () => UIManager.Instance.OpenPopupAsync("UIResearchTreePopup"));
            for (var frame = 0; frame < 40; frame++)
            {
                // What is read beside the game has the time of a frame.
                Thread.Sleep(16);
                slowest = Math.Max(slowest, Milliseconds(() => runtime.Step()));
            }
            Console.WriteLine($"research tree, opening {round}: slowest frame {slowest:F1} ms");
            UIManager.Instance.CloseAll();
            runtime.Step(30);
        }
    }

    private static void MeasurePeople(Runtime runtime)
    {
        var commander = DataCenter.DataContext.Tables.CommanderBasic.DataList[0];
        while (VillageNpcManager.Instance.VillageNpcs.Count < People)
            VillageNpcManager.Instance.SpawnVillageNpc(new VillageNormalNpcStateMachine(commander));
        runtime.Step(Frames / 10);
        var frame = Milliseconds(() => runtime.Step(Frames)) / Frames;
        Console.WriteLine($"a frame of the city with {VillageNpcManager.Instance.VillageNpcs.Count} people: {frame:F3} ms");
    }

    private static double Milliseconds(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
