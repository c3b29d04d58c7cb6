namespace DataCenter;

/// <summary>
/// The lengths of the map and of the squares into which it is cut, in map units. Saved worlds depend on `Side` and `ChunkSide`, which
/// therefore must not change.
/// </summary>
public static class MapMeasures
{
    /// <summary>The length of a side of the map.</summary>
    public const int Side = 8000;

    /// <summary>The side of a chunk. The server tells of the objects on the map chunk by chunk.</summary>
    public const int ChunkSide = 200;

    /// <summary>The side of a cell of alliances' territory.</summary>
    public const int TerritoryCellSide = 20;
}
