namespace Realm;

/// <summary>
/// Something that the realm does once, later. Disposed on the realm's thread it is called off for good, even when its time has come and it
/// only waits for its turn.
/// </summary>
public sealed class RealmTimer : IDisposable
{
    private readonly TimeProvider _clock;
    private readonly ITimer _timer;
    private Action? _action;

    internal RealmTimer(TimeProvider clock, TimeSpan time, Action<Action> ring, Action action)
    {
        _clock = clock;
        _action = action;
        End = clock.GetUtcNow() + time;
        _timer = clock.CreateTimer(_ => ring(Run), null, time > TimeSpan.Zero ? time : TimeSpan.Zero, Timeout.InfiniteTimeSpan);
    }

    /// <summary>When it is due, by the clock of the machine.</summary>
    internal DateTimeOffset End { get; private set; }

    public void Dispose()
    {
        _action = null;
        _timer.Dispose();
    }

    /// <summary>Brings it so much nearer. True when it is due now: then it is the caller's to run. On the realm's thread.</summary>
    internal bool Hasten(TimeSpan time)
    {
        if (_action is null)
            return false;
        End -= time;
        var left = End - _clock.GetUtcNow();
        _timer.Change(left > TimeSpan.Zero ? left : Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        return left <= TimeSpan.Zero;
    }

    /// <summary>Does it, unless it is done or called off.</summary>
    internal void Run()
    {
        var action = _action;
        _action = null;
        action?.Invoke();
    }
}
