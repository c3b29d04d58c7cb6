namespace Engine;

/// <summary>
/// A result that somebody will give. Whoever awaits it resumes when the running phase is over, never inside the call that gives it.
/// </summary>
public sealed class Completion<T>
{
    private readonly TaskCompletionSource<T> _source = new();

    public Task<T> Task
    {
        get
        {
            if (FrameLoop.IsMainThread)
                FrameLoop.CheckThread();
            return _source.Task;
        }
    }

    public bool IsOver => _source.Task.IsCompleted;

    /// <summary>Only the first end counts; the others answer false.</summary>
    public bool Complete(T value)
    {
        using (new OutsideContext())
            return _source.TrySetResult(value);
    }

    /// <summary>The same, but whoever awaits it resumes inside this call.</summary>
    internal bool CompleteHere(T value) => _source.TrySetResult(value);

    public bool Fail(Exception error)
    {
        using (new OutsideContext())
            return _source.TrySetException(error);
    }

    public bool Cancel(CancellationToken token = default)
    {
        using (new OutsideContext())
            return _source.TrySetCanceled(token);
    }
}

/// <summary>While this lasts, the end of a task posts what awaits it instead of running it on the spot.</summary>
internal readonly ref struct OutsideContext
{
    private readonly SynchronizationContext? _context;

    public OutsideContext()
    {
        _context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(null);
    }

    public void Dispose() => SynchronizationContext.SetSynchronizationContext(_context);
}
