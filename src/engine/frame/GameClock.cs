using R3;

namespace Engine;

/// The one clock. Nobody else reads the system's.
public static class GameClock
{
    private static ClockSource Source => Runtime.Current.Clock;

    /// Seconds of game time since the start; follows `Scale`.
    public static double Time => Source.Time;

    /// Game seconds that this frame took.
    public static double Delta => Source.Delta;

    /// Seconds since the start; never scaled, gaps included.
    public static double RealTime => Source.RealTime;

    /// Real seconds that this frame took; an ordinary frame's after a gap.
    public static double RealDelta => Source.RealDelta;

    public static double Scale
    {
        get => Source.Scale;
        set => Source.Scale = Math.Max(0, value);
    }

    /// Counts the frames.
    public static long Frame => Source.Frame;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    /// Real seconds spent in this frame so far, for those who slice their work.
    public static double WorkTime => Source.WorkTime;

    /// For timers, observables and time-outs; ignores `Scale`.
    public static TimeProvider Provider => Source;

    /// Frame observables run once a frame, among the work of Update.
    public static FrameProvider Frames => Runtime.Current.Loop.Observables;
}
