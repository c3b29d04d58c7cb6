using System.Runtime.InteropServices;

namespace Tests.Benchmarks;

/// <summary>The processor time that the calling thread has used: unlike the clock's, it means something on a busy machine. Linux only.</summary>
internal static class ThreadTime
{
    private const int ThreadClock = 3;

    public static double Seconds
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return double.NaN;
            Read(ThreadClock, out var time);
            return time.Seconds + time.Nanoseconds / 1e9;
        }
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int Read(int clock, out Moment time);

    private readonly record struct Moment(long Seconds, long Nanoseconds);
}
