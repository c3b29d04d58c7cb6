/*
 * Times the opening of the shop and the turn to each page after the first, over eleven visits.
 * Visit returns one Cost per step, in the order of the pages, and Measure sets the first visit
 * beside the middle one of the later ten. Steps are matched by their index, so each visit must go
 * through the same pages in the same order.
 */
using System.Diagnostics;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>Opens the shop and goes through its pages, in the whole game without a window. Run with `shop`.</summary>
internal static class ShopCosts
{
    private const int Visits = 11;

    public static int Run() => WholeGame.Play(Measure, isGrown: false);

    private static void Measure(Runtime runtime)
    {
        List<List<Cost>> visits = [];
        while (visits.Count < Visits)
            visits.Add(Visit(runtime));
        Console.WriteLine("| by the clock (the main thread's processor time) | first | later |");
        foreach (var (i, first) in visits[0].Index())
        {
            // Ten visits remain, and index 5 is the sixth fastest by the clock. The processor time
            // printed beside it is that of the same visit, not a median of its own.
            var later = visits[1..].ConvertAll(visit => visit[i]).OrderBy(static cost => cost.Passed).ElementAt(Visits / 2);
            Console.WriteLine($"| {first.What} | {first.Passed:F1} ms ({first.Used:F1}) | {later.Passed:F1} ms ({later.Used:F1}) |");
        }
    }

    private static Cost Time(string what, Action work)
    {
        // The second figure counts this thread only, so work on other threads and waiting show up
        // in the first alone.
        var (started, used) = (Stopwatch.GetTimestamp(), ProcessorTime.OfThread);
        work();
        return new Cost(what, Stopwatch.GetElapsedTime(started).TotalMilliseconds, ProcessorTime.OfThread - used);
    }

    // A page's view is made anew on each visit, so each change here is the dearest kind.
    private static List<Cost> Visit(Runtime runtime)
    {
        var scenes = UISceneManager.Instance;
        List<Cost> costs = [Time("the shop opens", Open)];
        // The player looks at the first page.
        runtime.Run(0.5, 1 / 60.0);
        // The first page comes with the shop, so its cost is already in the opening.
        foreach (var page in PackageManager.Instance.GetPackagePages().Skip(1))
        {
            runtime.Run(0.2, 0.1);
            costs.Add(Time(page.Id, () => Turn(page)));
        }
        scenes.CurrentUIScene!.Back();
        runtime.Run(1, 0.1);
        return costs;

        void Open()
        {
            // The task is not awaited: the frames run by RunUntil carry the opening on until the
            // scene is there.
            UIPackageScene.Open().Forget();
            runtime.RunUntil(() => scenes is { IsSceneChanging: false, CurrentUIScene: UIPackageScene }, 5);
        }

        void Turn(PackagePageDataBase page)
        {
            ((UIPackageScene)scenes.CurrentUIScene!).OnSelectTabByPageId(page.Id);
            runtime.Step(1);
        }
    }

    private readonly record struct Cost(string What, double Passed, double Used);
}
