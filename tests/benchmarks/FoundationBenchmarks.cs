using BenchmarkDotNet.Attributes;
using Engine;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// What the scheduling of a frame's work costs by itself. Aims: under 1 µs for each reserved action, under 50 µs for a
/// pass over 1,000 listeners, and nothing allocated.
/// </summary>
[MemoryDiagnoser]
public class FoundationBenchmarks
{
    private const int Count = 1000;

    private static readonly Action Nothing = static () => { };

    private Runtime _runtime = null!;
    private UpdateObserver _each = null!;
    private UpdateObserver _timed = null!;

    [GlobalSetup]
    public void Start()
    {
        _runtime = Runtime.Start();
        _each = new UpdateObserver(UpdaterPreset.EUpdateType.None);
        _timed = new UpdateObserver(UpdaterPreset.EUpdateType.TimeOut, 1000);
        for (var i = 0; i < Count; i++)
        {
            _each.AddListener(Nothing);
            _timed.AddListener(Nothing);
        }
    }

    [GlobalCleanup]
    public void Stop() => _runtime.Dispose();

    [Benchmark(OperationsPerInvoke = Count)]
    public void Reserve_and_run_an_action()
    {
        for (var i = 0; i < Count; i++)
            TimeSliceThrottler.Instance.ReserveAction(Nothing);
        TimeSliceThrottler.Instance.DoReservedAction(1000);
    }

    [Benchmark]
    public void Pass_over_1000_listeners() => _each.Invoke();

    [Benchmark]
    public void Timed_pass_over_1000_listeners() => _timed.Invoke();
}
