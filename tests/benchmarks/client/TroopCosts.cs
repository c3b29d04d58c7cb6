using Engine;

namespace Tests.Benchmarks;

/// <summary>
/// The frames of `BattleBenchmarks` in the main thread's processor time, and the draw calls of their picture. Run with `troops`, or with
/// `troops 800` for one number of marching troops.
/// </summary>
internal static class TroopCosts
{
    private const int Rounds = 7;
    private const int Frames = 600;

    public static int Run(IEnumerable<(int Troops, int Fighting)> crowds)
    {
        foreach (var crowd in crowds)
        {
            var battle = new BattleBenchmarks { Crowd = crowd };
            battle.Start();
            var rounds = Enumerable.Range(0, Rounds).Select(_ => Measure(battle)).ToList();
            var time = rounds.Select(static round => round.Milliseconds).Order().ElementAt(Rounds / 2);
            Console.WriteLine(
                $"{crowd.Troops} troops, {crowd.Fighting} fighting: {time:0.00} ms a frame, {1000 * time / crowd.Troops:0.0} µs a troop, "
                    + $"{rounds[^1].Bytes} bytes a frame, {DescribePicture()}"
            );
            battle.Stop();
        }
        return 0;
    }

    private static (double Milliseconds, long Bytes) Measure(BattleBenchmarks battle)
    {
        var (begin, allocated) = (ProcessorTime.OfThread, GC.GetAllocatedBytesForCurrentThread());
        for (var i = 0; i < Frames; i++)
            battle.A_frame();
        return ((ProcessorTime.OfThread - begin) / Frames, (GC.GetAllocatedBytesForCurrentThread() - allocated) / Frames);
    }

    // The window's renderer cuts each batch of the list into runs, and makes a call for each run.
    private static string DescribePicture()
    {
        Drawing.Current.Collect();
        var list = Drawing.Current.List;
        var (onCard, inSoftware) = (CountRuns(list, new DrawRuns(bySize: false)), CountRuns(list, new DrawRuns()));
        return $"{list.IndexCount / 3} triangles in {onCard} draw calls ({inSoftware} without a graphics card)";
    }

    private static int CountRuns(DrawList list, DrawRuns cutter)
    {
        var runs = 0;
        foreach (ref readonly var call in list.Calls)
            runs += cutter.Cut(list, call).Length;
        return runs;
    }
}
