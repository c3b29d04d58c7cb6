namespace Realm;

/// <summary>
/// A player's roads and ornaments. `Placed` has their template ids by cell, which is the one with the smallest x and y of each. `Held`
/// counts all that the player has, placed or stored, by template id.
/// </summary>
[Kept]
public sealed class Decorations
{
    public readonly Dictionary<short, int> Placed = [];
    public readonly Dictionary<int, int> Held = [];
}
