namespace Engine;

/// <summary>
/// A task that is completed by hand. Code that awaits it goes on later, usually in the same frame, and never inside the call that completes
/// it.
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

    /// <summary>Completes the task. Returns false when it has ended already.</summary>
    public bool Complete(T value)
    {
        using (new OutsideContext())
            return _source.TrySetResult(value);
    }

    /// <summary>Like `Complete`, but code that awaits the task goes on inside this call.</summary>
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

/// <summary>While this exists, the end of a task posts the code that awaits it instead of running it at once.</summary>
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
