/*
 * Holds waits in one list per frame point and completes their tasks once they are due. `Add`
 * queues a waiter and hands out its task; `Resume`, called with the same point, drops waiters that
 * are already over, keeps those not yet due and ends the rest. Ending only posts to the loop's
 * context, so the waiting code does not run inside `Resume`.
 */
namespace Engine;

/// <summary>The tasks that wait for a frame, a time or a condition.</summary>
internal sealed class WaitList
{
    private readonly List<Waiter>[] _waiting =
    [
        [],
        [],
        [],
        [],
    ];
    private readonly List<Waiter> _due = [];

    public Task Add(FramePoint at, Func<bool>? condition, CancellationToken token)
    {
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);
        var waiter = new Waiter(condition, GameClock.Frame, token);
        _waiting[(int)at].Add(waiter);
        return waiter.Task;
    }

    public void Resume(FramePoint at)
    {
        var waiting = _waiting[(int)at];
        if (waiting.Count == 0)
            return;
        var kept = 0;
        // A condition may call `Add` for this same point, which appends to the list during the
        // loop. Indexing allows that, and the new waiter is kept because its frame has not passed.
        for (var i = 0; i < waiting.Count; i++)
        {
            var waiter = waiting[i];
            if (waiter.IsOver)
                continue;
            if (waiter.IsDue())
                _due.Add(waiter);
            else
                waiting[kept++] = waiter;
        }
        waiting.RemoveRange(kept, waiting.Count - kept);
        foreach (var waiter in _due)
            waiter.End();
        _due.Clear();
    }

    private sealed class Waiter
    {
        private readonly Completion<bool> _source = new();
        private readonly Func<bool>? _condition;
        private readonly long _since;
        private readonly CancellationTokenRegistration _registration;

        public Waiter(Func<bool>? condition, long since, CancellationToken token)
        {
            _condition = condition;
            _since = since;
            if (token.CanBeCanceled)
                _registration = token.UnsafeRegister(static (state, token) => ((Waiter)state!)._source.Cancel(token), this);
        }

        public Task Task => _source.Task;
        public bool IsOver => _source.IsOver;

        public bool IsDue()
        {
            // A waiter added in frame 10 is due in frame 11 at the earliest, even if its condition
            // already holds.
            if (GameClock.Frame <= _since)
                return false;
            if (_condition is null)
                return true;
            try
            {
                return _condition();
            }
            catch (Exception e)
            {
                // The exception goes to the awaiting code. Returning true takes the waiter off the
                // list, so the condition is not called again.
                _source.Fail(e);
                return true;
            }
        }

        // Posts `Resume`, so that the waiting code goes on at the end of this step of the frame. If the wait is cancelled before that, the
        // code does not go on.
        public void End() => Runtime.Current.Loop.Context.Post(static waiter => ((Waiter)waiter!).Resume(), this);

        private void Resume()
        {
            _registration.Dispose();
            _source.CompleteHere(true);
        }
    }
}
