namespace Realm;

/// <summary>All alliances of the world, the oldest first.</summary>
[Kept]
internal sealed class Alliances
{
    public readonly List<Alliance> All = [];
}
