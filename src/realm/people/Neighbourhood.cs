namespace Realm;

/// <summary>All neighbours of the world, by their numbers.</summary>
[Kept]
internal sealed class Neighbourhood
{
    public readonly List<Neighbour> All = [];
}
