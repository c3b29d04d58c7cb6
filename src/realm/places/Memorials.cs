using NetworkMessage;

namespace Realm;

/// <summary>The states of the memorials that a player has worked on, by their spots.</summary>
[Kept]
internal sealed class Memorials
{
    public readonly Dictionary<int, EMemorialState> States = [];

    /// <summary>The kinds that are the last to fall asleep.</summary>
    public readonly List<int> LockedKinds = [];

    public EMemorialState StateOf(int spotId) => States.GetValueOrDefault(spotId, EMemorialState.Excavatable);
}
