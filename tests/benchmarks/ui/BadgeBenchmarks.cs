/*
 * Compares a plain frame with one in which the badges were asked to refresh. `Start` registers 500
 * handlers under tags of their own and ends the login, then runs three frames before the
 * measuring. The refresh names a tag that none of these handlers has, so the difference is the
 * cost of a pass itself.
 */
using BenchmarkDotNet.Attributes;
using DataCenter;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>A pass of the badges over 500 tags after a change that concerns none of them; at most 20 µs.</summary>
[MemoryDiagnoser, InProcess]
public class BadgeBenchmarks
{
    private static readonly ORVEKGameplayTag Elsewhere = "Reddot.Elsewhere";

    private Runtime _runtime = null!;

    /// <summary>
    /// The number makes the handlers differ: records compare by value, so without it all 500 would
    /// be equal.
    /// </summary>
    private sealed record One(int Number) : ReddotHandler
    {
        public override int Internal_Evaluate() => 1;
    }

    [GlobalSetup]
    public void Start()
    {
        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true, ContentFolder = Game.ContentFolder });
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        for (var i = 0; i < 500; i++)
            ReddotManager.Instance.AddReddotHandlerByTag(new One(i), $"Reddot.Town{i}");
        ReddotManager.Instance.EndLogin();
        _runtime.Step(3);
    }

    [Benchmark(Baseline = true)]
    public void A_frame_without_a_pass() => _runtime.Step();

    [Benchmark]
    public void A_frame_with_a_pass()
    {
        ReddotManager.Instance.Refresh(Elsewhere);
        _runtime.Step();
    }

    [GlobalCleanup]
    public void End() => _runtime.Dispose();
}
