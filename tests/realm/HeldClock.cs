namespace Tests.Realm;

/// <summary>A clock that moves only when `Advance` is called. Its timers are the system's, and run in real time.</summary>
public sealed class HeldClock : TimeProvider
{
    private DateTimeOffset _now = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public void Advance(TimeSpan time) => _now += time;

    public override DateTimeOffset GetUtcNow() => _now;
}
