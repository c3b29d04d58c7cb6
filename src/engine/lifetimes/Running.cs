namespace Engine;

/// <summary>Work that was started and may be ended: by disposing this, or with the lifetime that it belongs to.</summary>
public sealed class Running : IDisposable
{
    private readonly CancellationTokenSource _source = new();
    private readonly Lifetime _lifetime;

    internal Running(Lifetime lifetime) => _lifetime = lifetime;

    /// <summary>Ends when the work does, for whatever reason; it never fails.</summary>
    public Task Ended { get; private set; } = Task.CompletedTask;

    internal void Start(Func<CancellationToken, Task> work) => Ended = Watch(work);

    private async Task Watch(Func<CancellationToken, Task> work)
    {
        FrameLoop.CheckThread();
        try
        {
            await work(_source.Token);
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        _lifetime.Remove(this);
    }

    public void Dispose()
    {
        if (!_source.IsCancellationRequested)
            _source.Cancel();
        _lifetime.Remove(this);
    }
}
