using Engine;

namespace Realm;

/// <summary>
/// A clock that takes the system's time once and then counts on by itself, also while the machine sleeps. Clients are told the world's time
/// only once, so changes of the system's time must not change it.
/// </summary>
internal sealed class WorldClock : TimeProvider
{
    private readonly DateTimeOffset _start = DateTimeOffset.UtcNow - MachineTime.Now;

    public override DateTimeOffset GetUtcNow() => _start + MachineTime.Now;
}
