namespace Engine;

/// <summary>Runs the code after an await on the main thread, when `Runtime` calls `Drain`: after some of the frame's steps.</summary>
internal sealed class MainContext(News news) : SynchronizationContext
{
    private readonly Lock _gate = new();
    private Queue<(SendOrPostCallback Callback, object? State)> _waiting = new(),
        _running = new();
    private readonly Queue<Completion<bool>> _settling = new();
    private bool _draining;

    public override void Post(SendOrPostCallback d, object? state)
    {
        lock (_gate)
            _waiting.Enqueue((d, state));
        news.Tell();
    }

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (!FrameLoop.IsMainThread)
            throw new NotSupportedException("Post to the frame loop instead of waiting for it");
        d(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Completes during `Drain`, when no other code after an await is left to run.</summary>
    public Task Settled()
    {
        var settled = new Completion<bool>();
        _settling.Enqueue(settled);
        return settled.Task;
    }

    /// <summary>Runs all code that waits, and what comes of it, until nothing is left.</summary>
    public void Drain()
    {
        if (_draining)
            return;
        _draining = true;
        try
        {
            do
            {
                while (Take())
                    RunTaken();
            } while (Settle());
        }
        finally
        {
            _draining = false;
        }
    }

    private void RunTaken()
    {
        while (_running.TryDequeue(out var work))
        {
            try
            {
                work.Callback(work.State);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    // Completes one of the tasks that `Settled` has returned. All code that goes on because of it runs before the next one is completed.
    private bool Settle() => _settling.TryDequeue(out var settled) && settled.Complete(true);

    private bool Take()
    {
        lock (_gate)
        {
            if (_waiting.Count == 0)
                return false;
            (_waiting, _running) = (_running, _waiting);
            return true;
        }
    }
}
