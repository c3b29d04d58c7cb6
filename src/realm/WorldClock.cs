using Engine;

namespace Realm;

/// <summary>
/// Begins with the system's time and goes on by itself, also while the machine sleeps: the players were told the world's time once, and whoever
/// sets the system's changes neither.
/// </summary>
internal sealed class WorldClock : TimeProvider
{
    private readonly DateTimeOffset _start = DateTimeOffset.UtcNow - MachineTime.Now;

    public override DateTimeOffset GetUtcNow() => _start + MachineTime.Now;
}
