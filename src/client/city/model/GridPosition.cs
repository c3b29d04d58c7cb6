using System.Numerics;

namespace Verdanth;

/// <summary>
/// A square of cells on a city's grid: its cell with the smallest x and y, and its side. Cell 0, 0 is in the city's middle; x runs to the
/// upper right, y to the upper left. Local positions are in map units from the city's position.
/// </summary>
public readonly record struct GridPosition(int X, int Y, int Size = 1)
{
    private static LogicalGridPositionData Grid => LogicalGridPositionData.Instance;

    /// <summary>Half a cell's width on the map, in map units.</summary>
    public static float WidthCriterion => Grid.GridWidthPerUnit / 2;

    /// <summary>Half a cell's height on the map, in map units.</summary>
    public static float HeightCriterion => Grid.GridHeightPerUnit / 2;

    public short Index => GridPositionToIndex(X, Y);

    public static GridPosition operator +(GridPosition cell, Vector2Int way) => new(cell.X + way.X, cell.Y + way.Y);

    public bool Overlaps(GridPosition other) =>
        X < other.X + other.Size && other.X < X + Size && Y < other.Y + other.Size && other.Y < Y + Size;

    /// <summary>Returns the index of each cell in the square.</summary>
    public IEnumerable<short> Cells()
    {
        for (var y = Y; y < Y + Size; y++)
        for (var x = X; x < X + Size; x++)
            yield return GridPositionToIndex(x, y);
    }

    public static Vector3 GridCenterPositionToLocalPosition(float x, float y) =>
        new(WidthCriterion * (x - y), HeightCriterion * (x + y), 0);

    /// <summary>Returns the position of a cell's lower corner, where objects stand.</summary>
    public static Vector3 GridPositionToLocalPosition(float x, float y) =>
        GridCenterPositionToLocalPosition(x, y) - new Vector3(0, HeightCriterion, 0);

    /// <summary>Returns the cell whose lower corner is nearest to a position.</summary>
    public static (int X, int Y) LocalPositionToGridPosition(Vector3 position)
    {
        var (across, up) = (position.X / WidthCriterion, (position.Y + HeightCriterion) / HeightCriterion);
        return ((int)MathF.Floor((across + up) / 2 + 0.5f), (int)MathF.Floor((up - across) / 2 + 0.5f));
    }

    public static (Vector3 Position, int X, int Y) SnapLocalPosition(Vector3 position)
    {
        var (x, y) = LocalPositionToGridPosition(position);
        return (GridPositionToLocalPosition(x, y), x, y);
    }

    /// <summary>Whether all cells of the square have an index.</summary>
    public bool IsOnGrid =>
        X >= -Grid.HalfIndexX
        && Y >= -Grid.HalfIndexY
        && X <= Grid.MaxIndexX - Grid.HalfIndexX - Size
        && Y <= Grid.MaxIndexY - Grid.HalfIndexY - Size;

    /// <summary>Returns a cell's number in network messages. Throws for a cell far outside of every city.</summary>
    public static short GridPositionToIndex(int x, int y) => checked((short)(x + Grid.HalfIndexX + Grid.MaxIndexX * (y + Grid.HalfIndexY)));

    public static (int X, int Y) IndexToGridPosition(int index) =>
        (index % Grid.MaxIndexX - Grid.HalfIndexX, index / Grid.MaxIndexX - Grid.HalfIndexY);
}
