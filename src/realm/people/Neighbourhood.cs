namespace Realm;

/// <summary>All computer-played neighbours of the world.</summary>
[Kept]
internal sealed class Neighbourhood
{
    public readonly List<Neighbour> All = [];

    /// <summary>Rulers of other kingdoms who are away until the next war.</summary>
    public readonly List<Neighbour> Abroad = [];
}
