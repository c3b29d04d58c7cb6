namespace Realm;

/// <summary>
/// A player's roads and ornaments: those that stand, by the cell with their smallest x and y, and how many there are of each kind.
/// </summary>
[Kept]
public sealed class Decorations
{
    public readonly Dictionary<short, int> Placed = [];
    public readonly Dictionary<int, int> Held = [];
}
