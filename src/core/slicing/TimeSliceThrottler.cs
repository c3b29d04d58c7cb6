using System.Collections.Concurrent;

namespace Verdanth;

/// <summary>
/// Work for the main thread that can wait. It runs when a frame has time to spare, in the order in which it was added or became due. Other
/// threads may only call `ReserveAction`.
/// </summary>
public sealed class TimeSliceThrottler
{
    // `Clear` keeps recurring work that is due sooner than this.
    private const long SoonMs = 100;

    private readonly ConcurrentQueue<Action> _reservedAtThreadPool = new();
    private readonly Queue<DelayAction> _reservedActionQueue = [];
    private readonly PriorityQueue<DelayAction, (long DueMs, long Order)> _delayQueue = new();
    private readonly Stack<DelayAction> _delayActionPool = [];
    private DelayAction? _running;
    private long _order;

    /// <summary>For the handling of received messages.</summary>
    public static TimeSliceThrottler NetInstance => TimeSliceController.Instance.Net;

    /// <summary>For everything but received messages and recurring work.</summary>
    public static TimeSliceThrottler Instance => TimeSliceController.Instance.General;

    /// <summary>For small recurring work. It gets at most 2 ms of the time that all other work leaves.</summary>
    public static TimeSliceThrottler IntervalInstance => TimeSliceController.Instance.Interval;

    /// <summary>Returns the milliseconds since the engine's start. They go on within a frame.</summary>
    public static long GetCurrentTotalMs() => (long)TimeSliceController.Milliseconds;

    public void ReserveAction(Action action)
    {
        if (FrameLoop.IsMainThread)
            Reserve(0, action);
        else
            _reservedAtThreadPool.Enqueue(action);
    }

    /// <summary>Calls `func` again and again until it returns false. Nothing else of this throttler runs until then.</summary>
    public void ReserveFunc(Func<bool> func) => Reserve(0, func);

    public CancelableJob ReserveDelayAction(long delayMs, Action action) => Reserve(delayMs, action);

    [Listed]
    public CancelableJob ReserveDelayFunc(long delayMs, Func<bool> func) => Reserve(delayMs, func);

    /// <summary>The action gets the seconds that passed since this call.</summary>
    public CancelableJob ReserveDelayAction(long delayMs, Action<float> action) => Reserve(delayMs, action);

    private DelayAction Reserve(long delayMs, Delegate callback)
    {
        if (!FrameLoop.IsMainThread)
            throw new InvalidOperationException("Only ReserveAction may be called from other threads");
        if (!_delayActionPool.TryPop(out var action))
            action = new DelayAction();
        var now = GetCurrentTotalMs();
        action.Begin(callback, now);
        if (delayMs < 1)
            _reservedActionQueue.Enqueue(action);
        else
            _delayQueue.Enqueue(action, (now + delayMs, _order++));
        return action;
    }

    /// <summary>Runs waiting work for `timeSlice` milliseconds. At least one action runs, and none is interrupted.</summary>
    internal void DoReservedAction(double timeSlice)
    {
        while (_reservedAtThreadPool.TryDequeue(out var posted))
            ReserveAction(posted);
        var start = TimeSliceController.Milliseconds;
        while (_delayQueue.TryPeek(out var due, out var place) && place.DueMs <= start)
        {
            _delayQueue.Dequeue();
            _reservedActionQueue.Enqueue(due);
        }
        while (_running is not null || _reservedActionQueue.TryDequeue(out _running))
        {
            var action = _running;
            if (!action.Run())
            {
                // The action may have called `Clear`, which has already reset `_running`.
                if (_running == action)
                    _running = null;
                _delayActionPool.Push(action);
            }
            if (TimeSliceController.Milliseconds - start >= timeSlice)
                return;
        }
    }

    /// <summary>Drops the waiting work. With `isIntervalAction`, keeps the work that is due by now or within `SoonMs`.</summary>
    internal void Clear(bool isIntervalAction)
    {
        _reservedAtThreadPool.Clear();
        var soon = GetCurrentTotalMs() + SoonMs;
        if (isIntervalAction)
        {
            var kept = _delayQueue.UnorderedItems.Where(item => item.Priority.DueMs < soon);
            _delayQueue.Clear();
            _delayQueue.EnqueueRange(kept);
            return;
        }
        _delayQueue.Clear();
        _reservedActionQueue.Clear();
        _running = null;
    }

    private sealed class DelayAction : CancelableJob
    {
        private Delegate? _callback;
        private long _startTotalMs;

        public void Begin(Delegate callback, long now)
        {
            BeginUse();
            _callback = callback;
            _startTotalMs = now;
        }

        /// <summary>Runs the callback once. Returns true when it must be called again.</summary>
        public bool Run()
        {
            var again = false;
            try
            {
                if (IsValid)
                    again = Call();
            }
            catch (Exception e)
            {
                Log.Exception(e, _callback?.Method.DeclaringType?.FullName);
            }
            if (again)
                return true;
            _callback = null;
            EndUse();
            return false;
        }

        private bool Call()
        {
            switch (_callback)
            {
                case Action action:
                    action();
                    return false;
                case Action<float> action:
                    action((GetCurrentTotalMs() - _startTotalMs) / 1000f);
                    return false;
                case Func<bool> func:
                    return func();
                default:
                    return false;
            }
        }
    }
}
