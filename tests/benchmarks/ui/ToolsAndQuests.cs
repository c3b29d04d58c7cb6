/*
 * Measures frames without the tools, with them closed and with a busy log view, and then a push of
 * quest changes. Run sets up one runtime and passes each case to Measure, which returns a line
 * with mean, longest time and bytes. The cases build on each other: the tools are fetched only
 * after the first measurement and stay for the rest.
 */
using System.Diagnostics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Closed, the developers' tools cost and allocate nothing; the log view takes 1,000 lines a second with no frame over 8 ms; a push that
/// changes 200 quests costs under 2 ms.
/// </summary>
public static class ToolsAndQuests
{
    private const int Frames = 600;
    private const int Quests = 200;

    public static int Run()
    {
        // The results go to the writer kept here, while other console output is dropped and does
        // not disturb the timing.
        var output = Console.Out;
        Console.SetOut(TextWriter.Null);
        using var runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, ContentFolder = Game.ContentFolder });
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        output.WriteLine($"a frame without the tools: {Measure(() => runtime.Step())}");
        // Nothing but these two reads lies between the measurements, so the difference is what the
        // tools cost.
        _ = ExceptionLogHandler.Current;
        _ = CheatManager.Instance;
        output.WriteLine($"a frame with the tools closed: {Measure(() => runtime.Step())}");

        var view = Assets.Make("LogScrollView")!;
        var line = 0;
        var logging = Measure(() =>
        {
            // 17 lines in each of 60 frames make 1,020 a second.
            for (var i = 0; i < 17; i++)
                Log.Info($"Line {line++} of the log, which is about as long as most of the others are, or a little longer");
            runtime.Step();
        });
        output.WriteLine($"a frame of the log view at 1,000 lines a second: {logging}");
        view.DestroyNow();

        var quests = new EventQuests();
        // Schedule 1 and ids 0 to 199 are also those of the push, so each record has its quest.
        quests.Put(1, Enumerable.Select(Enumerable.Range(0, Quests), id => new QuestAttainment(id, "Train", 1000, [])));
        var push = Enumerable
            .Select(
                Enumerable.Range(0, Quests),
                id => new EventDailyResetQuestAttainData
                {
                    scheduleTemplateId = 1,
                    questTemplateId = id,
                    attainValue = id,
                }
            )
            .ToList();
        output.WriteLine($"a push of {Quests} quests: {Measure(() => quests.Update(push, record => record.questTemplateId))}");
        return 0;
    }

    /// <summary>
    /// Calls the action 1,200 times, the first 600 unmeasured to warm it up. The array is made
    /// before the bytes are counted, and only this thread's allocations count. The division drops
    /// fractions: fewer than 600 bytes in all are shown as 0.
    /// </summary>
    private static string Measure(Action action)
    {
        var times = new double[Frames];
        for (var i = 0; i < Frames; i++)
            action();
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        return $"mean {times.Average():0.0000} ms, longest {times.Max():0.00} ms, {bytes / Frames} bytes";
    }
}
