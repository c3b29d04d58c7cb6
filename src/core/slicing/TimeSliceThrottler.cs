using System.Collections.Concurrent;
using Engine;

namespace Verdanth;

/// <summary>
/// Work for the main thread that need not happen at once: it waits for a slice of some frame, in the order in which it
/// came or fell due. Only ReserveAction may be called from other threads.
/// </summary>
public sealed class TimeSliceThrottler
{
    // What is due sooner than this counts as running already when recurring work is spared by a clear.
    private const long SoonMs = 100;

    private readonly ConcurrentQueue<Action> _reservedAtThreadPool = new();
    private readonly Queue<DelayAction> _reservedActionQueue = [];
    private readonly PriorityQueue<DelayAction, (long DueMs, long Order)> _delayQueue = new();
    private readonly Stack<DelayAction> _delayActionPool = [];
    private DelayAction? _running;
    private long _order;

    /// <summary>For received messages.</summary>
    public static TimeSliceThrottler NetInstance => TimeSliceController.Instance.Net;

    /// <summary>For everything that has no better place.</summary>
    public static TimeSliceThrottler Instance => TimeSliceController.Instance.General;

    /// <summary>For small recurring work: it gets what the others leave, and little of that.</summary>
    public static TimeSliceThrottler IntervalInstance => TimeSliceController.Instance.Interval;

    /// <summary>Milliseconds since the start, also within a frame.</summary>
    public static long GetCurrentTotalMs() => (long)TimeSliceController.Milliseconds;

    public void ReserveAction(Action action)
    {
        if (FrameLoop.IsMainThread)
            Reserve(0, action);
        else
            _reservedAtThreadPool.Enqueue(action);
    }

    /// <summary>Called again and again while it answers true; nothing else of this throttler runs meanwhile.</summary>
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

    /// <summary>Runs until the slice is spent; at least one action, and none is cut short.</summary>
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
                // A clear from inside the action has dropped it already.
                if (_running == action)
                    _running = null;
                _delayActionPool.Push(action);
            }
            if (TimeSliceController.Milliseconds - start >= timeSlice)
                return;
        }
    }

    /// <summary>Recurring work that is due, or nearly so, survives.</summary>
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

        /// <summary>True when it wants to run again.</summary>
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
