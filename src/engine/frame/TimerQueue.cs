namespace Engine;

/// <summary>
/// The timers of one clock, called by the frame loop. A timer is never called early, and at most once a frame: missed calls are dropped,
/// and the rhythm stays.
/// </summary>
internal sealed class TimerQueue(TimeProvider clock)
{
    private readonly Lock _gate = new();
    private readonly PriorityQueue<(Timer Timer, int Stamp), (long Due, long Order)> _waiting = new();
    private readonly List<(Timer Timer, int Stamp, long Due)> _again = [];
    private long _order,
        _pass;
    private int _outdated;

    public ITimer Create(TimerCallback callback, object? state, TimeSpan due, TimeSpan period)
    {
        var timer = new Timer(this, callback, state);
        timer.Change(due, period);
        return timer;
    }

    public void Run()
    {
        _pass++;
        var now = clock.GetTimestamp();
        while (Next(now) is { } timer)
        {
            // Null when another thread has just disposed the timer.
            var callback = timer.Callback;
            try
            {
                callback?.Invoke(timer.State);
            }
            catch (Exception e)
            {
                Log.Exception(e, callback?.Method.DeclaringType?.FullName);
            }
        }
        lock (_gate)
        {
            foreach (var (timer, stamp, due) in _again)
                _waiting.Enqueue((timer, stamp), (due, _order++));
            _again.Clear();
        }
    }

    /// <summary>
    /// Drops all timers. Otherwise, code that still holds the clock would keep all that their callbacks refer to in memory.
    /// </summary>
    public void End()
    {
        lock (_gate)
            _waiting.Clear();
    }

    private Timer? Next(long now)
    {
        lock (_gate)
        {
            while (_waiting.TryPeek(out var entry, out var place) && place.Due <= now)
            {
                _waiting.Dequeue();
                var timer = entry.Timer;
                if (timer.Stamp != entry.Stamp)
                {
                    _outdated--;
                    continue;
                }
                if (timer.LastPass == _pass)
                {
                    _again.Add((timer, entry.Stamp, place.Due));
                    continue;
                }
                timer.LastPass = _pass;
                if (timer.Period > 0)
                {
                    timer.Due += timer.Period * ((now - timer.Due) / timer.Period + 1);
                    Enqueue(timer);
                }
                return timer;
            }
            return null;
        }
    }

    private void Enqueue(Timer timer) => _waiting.Enqueue((timer, timer.Stamp), (timer.Due, _order++));

    // A timer that was changed or disposed leaves its old entry in the queue until that is due. When too many have gathered, all of them
    // are removed.
    private void Outdate(Timer timer)
    {
        timer.Stamp++;
        _outdated++;
        if (_outdated < 64 || _outdated < _waiting.Count / 2)
            return;
        var current = _waiting.UnorderedItems.Where(static one => one.Element.Timer.Stamp == one.Element.Stamp).ToArray();
        _waiting.Clear();
        _waiting.EnqueueRange(current);
        _outdated = 0;
    }

    private sealed class Timer(TimerQueue queue, TimerCallback callback, object? state) : ITimer
    {
        /// <summary>
        /// Null once the timer is disposed: its entry may stay in the queue for minutes, and must not keep in memory what the callback
        /// refers to.
        /// </summary>
        public TimerCallback? Callback = callback;
        public object? State = state;
        public long Due,
            Period,
            LastPass;
        public int Stamp;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (queue._gate)
            {
                queue.Outdate(this);
                if (dueTime < TimeSpan.Zero)
                    return true;
                Due = queue.Now + dueTime.Ticks;
                Period = Math.Max(0, period.Ticks);
                queue.Enqueue(this);
                return true;
            }
        }

        public void Dispose()
        {
            lock (queue._gate)
            {
                queue.Outdate(this);
                (Callback, State) = (null, null);
            }
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }

    private long Now => clock.GetTimestamp();
}
