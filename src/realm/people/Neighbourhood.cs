namespace Realm;

/// <summary>All neighbours of the world.</summary>
[Kept]
internal sealed class Neighbourhood
{
    public readonly List<Neighbour> All = [];

    /// <summary>Rulers of other kingdoms, between the wars that bring them here.</summary>
    public readonly List<Neighbour> Abroad = [];
}
