using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The block of cells that one exploration from a place uncovers. It has none for a range of 0, or beyond the map.</summary>
public sealed class SelectFogIndexData(Vector2 position, int range)
{
    /// <summary>The place that was chosen, somewhere in the block.</summary>
    public Vector2 TargetIndexPosition => position;

    /// <summary>Cells along a side; at the world's edge the block has fewer.</summary>
    public int Range => range;

    /// <summary>Column by column, from the lower left to the upper right.</summary>
    public IReadOnlyList<Vector2Int> IndexDataGroup { get; } = [.. FogData.GetExplorationBlock(position, range)];

    /// <summary>Its ground, in units of the map.</summary>
    public Area Bounds =>
        IndexDataGroup is [var first, ..]
            ? Area.Between(FogData.CentreOf(first), FogData.CentreOf(IndexDataGroup[^1])).Grown(FogData.FogSize / 2f)
            : default;
}
