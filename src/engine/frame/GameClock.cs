using R3;

namespace Engine;

/// <summary>The one clock. Nobody else reads the system's.</summary>
public static class GameClock
{
    private static ClockSource Source => Runtime.Current.Clock;

    /// <summary>Seconds of game time since the start; follows `Scale`.</summary>
    public static double Time => Source.Time;

    /// <summary>Game seconds that this frame took.</summary>
    public static double Delta => Source.Delta;

    /// <summary>
    /// The same for what must not jump when a single frame takes long: more than `longest` counts only if the frame before took as long. So nothing
    /// crawls where all frames are slow.
    /// </summary>
    public static double GetEvenDelta(double longest) => Math.Min(Source.Delta, Math.Max(longest, Source.LastDelta));

    /// <summary>Seconds since the start; never scaled, gaps included.</summary>
    public static double RealTime => Source.RealTime;

    /// <summary>Seconds since the start at this very moment, not only at the frame's beginning.</summary>
    internal static double MomentTime => Source.RealTime + Source.WorkTime;

    /// <summary>Real seconds that this frame took; an ordinary frame's after a gap.</summary>
    public static double RealDelta => Source.RealDelta;

    public static double Scale
    {
        get => Source.Scale;
        set => Source.Scale = Math.Max(0, value);
    }

    /// <summary>Counts the frames.</summary>
    public static long Frame => Source.Frame;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    /// <summary>Real seconds spent in this frame so far, for those who slice their work.</summary>
    public static double WorkTime => Source.WorkTime;

    /// <summary>For timers, observables and time-outs; ignores `Scale`.</summary>
    public static TimeProvider Provider => Source;
}
