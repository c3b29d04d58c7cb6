namespace Realm;

/// <summary>What a player has uncovered of the fog.</summary>
[Kept(typeof(FogFeature))]
public sealed class Explored
{
    /// <summary>The uncovered cells, one bit each, by the number of their chunk. Chunks without any are missing.</summary>
    public readonly Dictionary<int, byte[]> Chunks = [];
}
