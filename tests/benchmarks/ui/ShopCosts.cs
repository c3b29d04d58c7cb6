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
        List<List<(string What, double Milliseconds)>> visits = [];
        while (visits.Count < Visits)
            visits.Add(Visit(runtime));
        foreach (var (i, (what, first)) in visits[0].Index())
        {
            var later = visits[1..].ConvertAll(visit => visit[i].Milliseconds).Order().ElementAt(Visits / 2);
            Console.WriteLine($"| {what} | first {first:F1} ms | later {later:F1} ms |");
        }
    }

    // A page's view is made anew on each visit, so each change here is the dearest kind.
    private static List<(string What, double Milliseconds)> Visit(Runtime runtime)
    {
        var scenes = UISceneManager.Instance;
        var started = Stopwatch.GetTimestamp();
        UIPackageScene.Open().Forget();
        runtime.RunUntil(() => scenes is { IsSceneChanging: false, CurrentUIScene: UIPackageScene }, 5);
        List<(string, double)> times = [("the shop opens", Stopwatch.GetElapsedTime(started).TotalMilliseconds)];
        // The player looks at the first page.
        runtime.Run(0.5, 1 / 60.0);
        foreach (var page in PackageManager.Instance.GetPackagePages().Skip(1))
        {
            runtime.Run(0.2, 0.1);
            started = Stopwatch.GetTimestamp();
            ((UIPackageScene)scenes.CurrentUIScene!).OnSelectTabByPageId(page.Id);
            runtime.Step(1);
            times.Add((page.Id, Stopwatch.GetElapsedTime(started).TotalMilliseconds));
        }
        scenes.CurrentUIScene!.Back();
        runtime.Run(1, 0.1);
        return times;
    }
}
