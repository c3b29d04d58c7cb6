using System.Diagnostics;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>Aim: with no tutorial running, its hooks cost nothing that can be measured. Run with `tutorial`.</summary>
internal static class TutorialCosts
{
    private const int Rounds = 1_000_000;

    public static int Run() => WholeGame.Play(MeasureAll);

    private static void MeasureAll(Runtime runtime)
    {
        // Nothing of the tutorials runs in a frame: there are only the questions that others ask.
        Measure("whether a tutorial holds the input", static () => TutorialManager.HoldsInput);
        Measure("whether its battle is ahead", static () => ForcedTutorialBattleManager.IsBattleAhead);
        Measure("whether a troop is one of its battle's", static () => ForcedTutorialBattleManager.RelationshipOf(1) is not null);

        var window = new GuideMissionTutorialConditionTargetGetter("");
        TutorialManager.Instance.OnSC_TUTORIAL_COMPLETE_LIST(new SC_TUTORIAL_COMPLETE_LIST { completeList = [] });
        Measure(
            "an opening window's search for a guide, with all unseen",
            () => !TutorialManager.Instance.TryStartTutorial(static _ => false, window).IsCompleted
        );
    }

    private static void Measure(string what, Func<bool> ask)
    {
        for (var i = 0; i < Rounds; i++)
            ask();
        var (bytes, started) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
        for (var i = 0; i < Rounds; i++)
            ask();
        var time = Stopwatch.GetElapsedTime(started).TotalNanoseconds / Rounds;
        Console.WriteLine($"| {what} | {time:F0} ns, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / Rounds} bytes |");
    }
}
