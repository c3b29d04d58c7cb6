namespace Engine;

/// <summary>Lets the main thread rest until another thread has something for it.</summary>
internal sealed class News
{
    private readonly int _thread = Environment.CurrentManagedThreadId;
    private readonly object _gate = new();
    private bool _isThere;

    /// <summary>Tells the main thread, which needs no word of what it has done itself.</summary>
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

    /// <summary>True when something was told since the last call, or is within so many milliseconds.</summary>
    public bool Await(int most)
    {
        lock (_gate)
        {
            if (!_isThere && most > 0)
                Monitor.Wait(_gate, most);
            var isThere = _isThere;
            _isThere = false;
            return isThere;
        }
    }
}
