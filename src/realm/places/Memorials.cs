namespace Realm;

/// <summary>The states of the memorials that a player has worked on, by the id of their spot.</summary>
[Kept]
internal sealed class Memorials
{
    public readonly Dictionary<int, EMemorialState> States = [];

    /// <summary>The kinds of memorials that the player has locked: when too many are awake, others fall asleep first.</summary>
    public readonly List<int> LockedKinds = [];

    public EMemorialState StateOf(int spotId) => States.GetValueOrDefault(spotId, EMemorialState.Excavatable);
}
