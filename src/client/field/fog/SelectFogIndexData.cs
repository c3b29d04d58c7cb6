using System.Numerics;

namespace Verdanth;

/// <summary>
/// The block of cells that a scout uncovers when he explores `position`. The block is empty if `range` is 0, or if the position lies
/// outside the map.
/// </summary>
public sealed class SelectFogIndexData(Vector2 position, int range)
{
    /// <summary>The position that the scout explores.</summary>
    public Vector2 TargetIndexPosition => position;

    /// <summary>The number of cells along one side of the block. A block at the edge of the world may have fewer.</summary>
    public int Range => range;

    /// <summary>The block's cells, column by column, from the lower left to the upper right.</summary>
    public IReadOnlyList<Vector2Int> IndexDataGroup { get; } = [.. FogData.GetExplorationBlock(position, range)];

    /// <summary>The area that the block covers, in map units.</summary>
    public Area Bounds =>
        IndexDataGroup is [var first, ..]
            ? Area.Between(FogData.CentreOf(first), FogData.CentreOf(IndexDataGroup[^1])).Grown(FogData.FogSize / 2f)
            : default;
}
