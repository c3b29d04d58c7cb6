using R3;

namespace Verdanth;

/// <summary>The server's time, which everything in the game goes by, and the engine's own times.</summary>
public static partial class TimeUtil
{
    private static ServerClock Clock => Runtime.Part<ServerClock>();

    /// <summary>The server's time. Until the server has sent it, the device's time in UTC.</summary>
    public static DateTime Now => Clock.Now;

    [Listed]
    public static DateTime UtcNow => GameClock.UtcNow;

    /// <summary>The device's time, in its own time zone.</summary>
    public static DateTime DeviceNow => GameClock.UtcNow.ToLocalTime();

    /// <summary>Real seconds since the server last sent its time.</summary>
    public static float ServerTime => (float)Clock.SecondsSinceTold;

    public static void UpdateServerTime(DateTime now) => Clock.Take(now);

    /// <summary>Sends each midnight (UTC), at most a second late. Subscriptions end when the game is restarted.</summary>
    public static Observable<DateTime> OnDayHasPassed => Clock.DayHasPassed;

    /// <summary>The next midnight (UTC), when a new game day begins. Only valid once the server has sent its time.</summary>
    public static DateTime NextDayResetDateTime => Clock.NextDayReset;

    /// <summary>When the current game day began.</summary>
    public static DateTime TodayResetDateTime => NextDayResetDateTime.AddDays(-1);

    [Listed]
    public static DateTime DefaultDateTime => default;

    public static bool IsSameDayOfYear(DateTime dateTime) => IsSameDayOfYear(Now, dateTime);

    public static bool IsSameDayOfYear(DateTime lhs, DateTime rhs) => lhs.Date == rhs.Date;

    [Listed]
    public static TimeSpan Max(TimeSpan lhs, TimeSpan rhs) => lhs >= rhs ? lhs : rhs;

    [Listed]
    public static TimeSpan Min(TimeSpan lhs, TimeSpan rhs) => lhs <= rhs ? lhs : rhs;

    /// <summary>Seconds of game time since the start, which follow the game's speed: the same as `GameClock.Time`.</summary>
    public static double Time => GameClock.Time;

    /// <summary>Seconds of game time since the last frame: `GameClock.Delta` as a `float`.</summary>
    public static float DeltaTime => (float)GameClock.Delta;

    /// <summary>Real seconds since the start: the same as `GameClock.RealTime`.</summary>
    public static double UnscaledTime => GameClock.RealTime;

    /// <summary>Real seconds since the last frame: `GameClock.RealDelta` as a `float`.</summary>
    public static float UnscaledDeltaTime => (float)GameClock.RealDelta;

    [Listed]
    public static double RealtimeSinceStartup => GameClock.RealTime;

    [Listed]
    public static float TimeScale => (float)GameClock.Scale;

    [Listed]
    public static int FrameCount => (int)GameClock.Frame;
}
