namespace Engine;

/// <summary>Work that is running. It is cancelled when this is disposed, or when the lifetime ends that it belongs to.</summary>
public sealed class Running : IDisposable
{
    private readonly CancellationTokenSource _source = new();
    private readonly Lifetime _lifetime;

    internal Running(Lifetime lifetime) => _lifetime = lifetime;

    /// <summary>Completes when the work has ended, however that happened; it never fails.</summary>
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
