using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The machine's own clock, which goes on while the machine sleeps, and which nobody can set.</summary>
internal static class MachineTime
{
    // The system's numbers for clocks that go on while the machine sleeps. The runtime's own clock stands still meanwhile on these systems.
    private const int LinuxClock = 7;
    private const int MacClock = 6;

    private static readonly int? Clock = FindClock();

    /// <summary>The time since some moment before the program's start.</summary>
    public static TimeSpan Now =>
        Clock is { } clock && clock_gettime(clock, out var time) == 0
            ? TimeSpan.FromTicks(time.Seconds * TimeSpan.TicksPerSecond + time.Nanoseconds / TimeSpan.NanosecondsPerTick)
            : Stopwatch.GetElapsedTime(0);

    private static int? FindClock()
    {
        if (OperatingSystem.IsLinux())
            return LinuxClock;
        return OperatingSystem.IsMacOS() ? MacClock : null;
    }

    private record struct Time(nint Seconds, nint Nanoseconds);

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, out Time time);
}
