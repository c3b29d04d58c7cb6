using System.Runtime.InteropServices;

namespace Tests.Benchmarks;

/// <summary>Milliseconds of work so far. Unlike the clock, they do not count the time that other programs take. Linux only.</summary>
internal static class ProcessorTime
{
    private const int ProcessClock = 2;
    private const int ThreadClock = 3;

    public static double OfProcess => Read(ProcessClock);
    public static double OfThread => Read(ThreadClock);

    private static double Read(int clock)
    {
        clock_gettime(clock, out var time);
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out ClockTime time);

    private readonly record struct ClockTime(long Seconds, long Nanoseconds);
}
