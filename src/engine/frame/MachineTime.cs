using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The machine's own count of time. It goes on while the machine sleeps, and nobody can set it.</summary>
internal static class MachineTime
{
    // Where a sleeping machine counts on: the runtime's count stands still on these systems.
    private const int OnLinux = 7;
    private const int OnMac = 6;

    private static readonly int? Clock = FindClock();

    /// <summary>Since some moment before the program's start.</summary>
    public static TimeSpan Now =>
        Clock is { } clock && clock_gettime(clock, out var time) == 0
            ? TimeSpan.FromTicks(time.Seconds * TimeSpan.TicksPerSecond + time.Nanoseconds / TimeSpan.NanosecondsPerTick)
            : Stopwatch.GetElapsedTime(0);

    private static int? FindClock()
    {
        if (OperatingSystem.IsLinux())
            return OnLinux;
        return OperatingSystem.IsMacOS() ? OnMac : null;
    }

    private record struct Time(nint Seconds, nint Nanoseconds);

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out Time time);
}
