namespace Tests.Realm;

/// <summary>A clock that moves only when `Advance` is called, which also calls the timers that are due.</summary>
public sealed class SteppedClock : TimeProvider
{
    private readonly List<Alarm> _alarms = [];
    private DateTimeOffset _now = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => _now;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var alarm = new Alarm(this, () => callback(state));
        alarm.Change(dueTime, period);
        lock (_alarms)
            _alarms.Add(alarm);
        return alarm;
    }

    /// <summary>Moves the clock forward. Each timer that is due is called once.</summary>
    public void Advance(TimeSpan time)
    {
        List<Alarm> due;
        lock (_alarms)
        {
            _now += time;
            _alarms.RemoveAll(static alarm => alarm.IsOver);
            due = _alarms.FindAll(alarm => alarm.Due <= _now);
        }
        due.ForEach(static alarm => alarm.Ring());
    }

    private sealed class Alarm(SteppedClock clock, Action ring) : ITimer
    {
        private TimeSpan _period;

        /// <summary>When the timer will be called next; null for never.</summary>
        public DateTimeOffset? Due { get; private set; }

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            Due = dueTime == Timeout.InfiniteTimeSpan ? null : clock._now + dueTime;
            _period = period;
            return true;
        }

        public void Ring()
        {
            Due = _period > TimeSpan.Zero ? Due + _period : null;
            ring();
        }

        public bool IsOver { get; private set; }

        public void Dispose() => (Due, IsOver) = (null, true);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
