namespace Realm;

/// <summary>
/// Something that the realm does once, later. Disposed on the realm's thread it is called off for good, even when its time has come and it
/// only waits for its turn.
/// </summary>
public sealed class RealmTimer : IDisposable
{
    private readonly ITimer _timer;
    private Action? _action;

    internal RealmTimer(TimeProvider clock, TimeSpan time, Action<Action> ring, Action action)
    {
        _action = action;
        _timer = clock.CreateTimer(_ => ring(Run), null, time > TimeSpan.Zero ? time : TimeSpan.Zero, Timeout.InfiniteTimeSpan);
    }

    public void Dispose()
    {
        _action = null;
        _timer.Dispose();
    }

    private void Run() => _action?.Invoke();
}
