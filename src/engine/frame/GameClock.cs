using R3;

namespace Engine;

/// <summary>The game's only clock. Besides the engine, only logs, measurements and the realm read the system's.</summary>
public static class GameClock
{
    private static ClockSource Source => Runtime.Current.Clock;

    /// <summary>Seconds of game time since the start, which passes at the speed of `Scale`.</summary>
    public static double Time => Source.Time;

    /// <summary>Seconds of game time since the frame before.</summary>
    public static double Delta => Source.Delta;

    /// <summary>
    /// Returns `Delta`, but no more than `longest` when only this frame took long, so that motion doesn't jump. When the frame before took
    /// as long, all of it counts, or motion would crawl on a slow machine.
    /// </summary>
    public static double GetEvenDelta(double longest) => Math.Min(Source.Delta, Math.Max(longest, Source.LastDelta));

    /// <summary>Seconds since the start. They ignore `Scale`, and go on while the program stands still.</summary>
    public static double RealTime => Source.RealTime;

    /// <summary>Seconds since the start at this very moment; `RealTime` is that of the frame's beginning.</summary>
    internal static double MomentTime => Source.RealTime + Source.WorkTime;

    /// <summary>Real seconds since the frame before; those of an ordinary frame after the program stood still.</summary>
    public static double RealDelta => Source.RealDelta;

    public static double Scale
    {
        get => Source.Scale;
        set => Source.Scale = Math.Max(0, value);
    }

    /// <summary>The number of this frame.</summary>
    public static long Frame => Source.Frame;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    /// <summary>Real seconds spent in this frame so far, for work that is done in slices.</summary>
    public static double WorkTime => Source.WorkTime;

    /// <summary>The clock for timers, observables and time-outs. It ignores `Scale`.</summary>
    public static TimeProvider Provider => Source;
}
