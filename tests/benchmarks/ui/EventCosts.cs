using System.Diagnostics;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Aims: the events' window opens in under 30 ms and changes its page in under 15 ms; closed, all events together cost under 0.05 ms a
/// frame. Run with `events`.
/// </summary>
internal static class EventCosts
{
    private const int Counts = 1000;

    private static EventManager Events => EventManager.Instance;

    public static int Run() => WholeGame.Play(MeasureAll);

    private static void MeasureAll(Runtime runtime)
    {
        var ids = Events.GetActiveEvents().ToList().ConvertAll(static one => one.DataNode.Id);
        WholeGame.Measure(runtime, "opening the window", () => Events.OpenEventPopup(ids[0]));
        foreach (var id in ids.Skip(1))
            WholeGame.Measure(runtime, $"the page {id}", () => Events.OpenEventPopup(id), prepare: () => Events.OpenEventPopup(ids[0]));

        // Closed, nothing of the events runs in a frame but the count of their badge, and that only after a change.
        ReddotHandler[] badges = [new HasEventReddot(), new HasItemExchangeReddot()];
        var started = Stopwatch.GetTimestamp();
        for (var n = 0; n < Counts; n++)
            Array.ForEach(badges, static badge => badge.Internal_Evaluate());
        Console.WriteLine($"| counting the badge | {Stopwatch.GetElapsedTime(started).TotalMilliseconds / Counts:F3} ms |");
    }
}
