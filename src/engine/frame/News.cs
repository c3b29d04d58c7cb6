namespace Engine;

/// <summary>Lets the main thread sleep until another thread has something for it.</summary>
internal sealed class News
{
    private readonly int _thread = Environment.CurrentManagedThreadId;
    private readonly object _gate = new();
    private bool _isThere;

    /// <summary>Wakes the main thread. Does nothing when called on the main thread itself.</summary>
    public void Tell()
    {
        if (Environment.CurrentManagedThreadId == _thread)
            return;
        lock (_gate)
        {
            _isThere = true;
            Monitor.Pulse(_gate);
        }
    }

    /// <summary>
    /// Waits until another thread calls `Tell`, but no longer than `milliseconds`. True when one has done so since the last call.
    /// </summary>
    public bool Await(int milliseconds)
    {
        lock (_gate)
        {
            if (!_isThere && milliseconds > 0)
                Monitor.Wait(_gate, milliseconds);
            var isThere = _isThere;
            _isThere = false;
            return isThere;
        }
    }
}
