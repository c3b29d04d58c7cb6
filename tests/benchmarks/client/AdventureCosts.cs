/*
 * Enters and leaves the same area fifty times in one running game, and prints what rounds 1, 5 and
 * 50 cost. `Change` starts each scene change without awaiting it and steps the runtime itself
 * until the new scene is there.
 */
using System.Diagnostics;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Aims: entering a stage and leaving it each take under 0.5 s, and after 50 stages memory is as after five. Run with `adventure`.
/// </summary>
internal static class AdventureCosts
{
    public static int Run() => WholeGame.Play(MeasureAll);

    private static void MeasureAll(Runtime runtime)
    {
        UISceneManager.Instance.OpenScene("AdventureScene");
        runtime.Run(1, 1 / 60.0);
        for (var stage = 1; stage <= 50; stage++)
        {
            var entering = Change(
                runtime,
                "AdventureScene_Instage",
                static () => AdventureManager.Instance.Challenge(AdventureManager.Instance.Chapters[0].Areas[0])
            );
            var leaving = Change(runtime, "AdventureScene", static () => AdventureFieldStateMachine.Current!.GiveUp());
            // The heap is collected and read after leaving, so the figure shows what past stages
            // left behind.
            if (stage is 1 or 5 or 50)
                Console.WriteLine($"| stage {stage} | in: {entering} | out: {leaving} | {GC.GetTotalMemory(true) / 1e6:F1} MB |");
        }
    }

    private static string Change(Runtime runtime, string scene, Func<Task> begin)
    {
        var (started, clock) = (Stopwatch.GetTimestamp(), GameClock.RealTime);
        begin().Forget();
        // The scene must be the current one and no change still under way.
        runtime.RunUntil(() => UISceneManager.Instance is { IsSceneChanging: false } scenes && scenes.CurrentScene?.Node.Id == scene, 10);
        var cost =
            $"{Stopwatch.GetElapsedTime(started).TotalMilliseconds:F0} ms of work, {GameClock.RealTime - clock:F2} s of the game's time";
        // These frames run after the cost is taken, so they count in neither figure.
        runtime.Run(0.5, 1 / 60.0);
        return cost;
    }
}
