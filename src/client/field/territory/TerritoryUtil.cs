using System.Numerics;

namespace Verdanth;

/// <summary>Finds the cells that a building would hold.</summary>
public static class TerritoryUtil
{
    /// <summary>
    /// Returns the cells of a square around a cell, column by column. Cells outside the world are left out, and so are the world's first
    /// row and column.
    /// </summary>
    public static IEnumerable<TerritoryIndex> GenerateIndicesOfTerritory(TerritoryIndex centerIndex, int size)
    {
        var left = centerIndex.x - size / 2;
        var low = centerIndex.y - size / 2;
        for (var x = left; x < left + size; x++)
        for (var y = low; y < low + size; y++)
            if (x > 0 && y > 0 && Territory.IsValidIndex(x, y))
                yield return new TerritoryIndex(x, y);
    }

    public static IEnumerable<TerritoryIndex> GenerateIndicesOfTerritory(Vector2 position, int size) =>
        GenerateIndicesOfTerritory(Territory.IndexAt(position), size);
}
