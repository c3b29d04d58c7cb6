using System.Diagnostics;

namespace Engine;

/// <summary>The clock of one run. It moves once a frame, by the time that has passed or by a test's step.</summary>
public sealed class ClockSource : TimeProvider
{
    /// <summary>Ticks: a little over 1/60 s, so that 60 frames are never less than a second.</summary>
    internal const long OrdinaryFrameTicks = 166_667;
    private const double TicksPerSecond = TimeSpan.TicksPerSecond;

    // How much the `WorkTime` of a held clock grows each time it is read.
    private const double HeldWorkSeconds = 0.00001;

    private readonly DateTime _start;
    private readonly bool _held;
    private long _real,
        _realDelta,
        _frameStarted;
    private double _heldWork;

    internal ClockSource(bool held, DateTime? start)
    {
        _held = held;
        _start = start ?? (held ? new DateTime(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc) : DateTime.UtcNow);
        Timers = new TimerQueue(this);
        Scaled = new ScaledClock(this);
    }

    internal TimerQueue Timers { get; }
    internal ScaledClock Scaled { get; }

    public double Time { get; private set; }
    public double Delta { get; private set; }

    /// <summary>`Delta` of the frame before.</summary>
    public double LastDelta { get; private set; }
    public double RealTime => Volatile.Read(ref _real) / TicksPerSecond;
    public double RealDelta => _realDelta / TicksPerSecond;
    public double Scale { get; set; } = 1;
    public long Frame { get; private set; }

    // A held clock moves on a little with each reading, so that work in slices takes as many frames in every run, and still ends.
    public double WorkTime => _held ? _heldWork += HeldWorkSeconds : Stopwatch.GetElapsedTime(_frameStarted).TotalSeconds;

    internal void Advance(long ticks, long delta)
    {
        _frameStarted = Stopwatch.GetTimestamp();
        _heldWork = 0;
        Volatile.Write(ref _real, _real + ticks);
        _realDelta = delta;
        LastDelta = Delta;
        Delta = delta / TicksPerSecond * Scale;
        Time += Delta;
        Frame++;
    }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Volatile.Read(ref _real);

    public override DateTimeOffset GetUtcNow() => new(_start.AddTicks(GetTimestamp()), TimeSpan.Zero);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        Timers.Create(callback, state, dueTime, period);
}

/// <summary>The clock for timers that slow down with the game.</summary>
internal sealed class ScaledClock : TimeProvider
{
    private readonly ClockSource _clock;

    public ScaledClock(ClockSource clock)
    {
        _clock = clock;
        Timers = new TimerQueue(this);
    }

    public TimerQueue Timers { get; }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => (long)(_clock.Time * TimeSpan.TicksPerSecond);

    public override DateTimeOffset GetUtcNow() => _clock.GetUtcNow();

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        Timers.Create(callback, state, dueTime, period);
}
