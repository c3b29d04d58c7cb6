using Engine;
using R3;

namespace Verdanth;

/// <summary>The server's clock, against which everything in the game is timed, and the engine's own times.</summary>
public static partial class TimeUtil
{
    private static ServerClock Clock => Runtime.Part<ServerClock>();

    /// <summary>The server's time; the device's UTC until the server has told it.</summary>
    public static DateTime Now => Clock.Now;

    [Listed]
    public static DateTime UtcNow => GameClock.UtcNow;

    /// <summary>In the device's time zone.</summary>
    public static DateTime DeviceNow => GameClock.UtcNow.ToLocalTime();

    /// <summary>Real seconds since the server last told its time.</summary>
    public static float ServerTime => (float)Clock.SecondsSinceTold;

    public static void UpdateServerTime(DateTime now) => Clock.Take(now);

    /// <summary>Tells each midnight (UTC), within a second of it. A restart of the game ends all subscriptions.</summary>
    public static Observable<DateTime> OnDayHasPassed => Clock.DayHasPassed;

    /// <summary>Only meaningful once the server has told its time.</summary>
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

    /// <summary>Seconds of game time since the start; follows the game's speed.</summary>
    public static double Time => GameClock.Time;
    public static float DeltaTime => (float)GameClock.Delta;
    public static double UnscaledTime => GameClock.RealTime;
    public static float UnscaledDeltaTime => (float)GameClock.RealDelta;

    [Listed]
    public static double RealtimeSinceStartup => GameClock.RealTime;

    [Listed]
    public static float TimeScale => (float)GameClock.Scale;

    [Listed]
    public static int FrameCount => (int)GameClock.Frame;
}
