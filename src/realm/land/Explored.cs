namespace Realm;

/// <summary>What a player has uncovered of the fog.</summary>
[Kept(typeof(FogFeature))]
public sealed class Explored
{
    /// <summary>By the number of a chunk with anything uncovered: a bit for each of its cells, as the client is told them.</summary>
    public readonly Dictionary<int, byte[]> Chunks = [];
}
