using System.Numerics;

namespace DataCenter;

/// <summary>How far map objects see through the fog. Client and realm both use these rules.</summary>
public static class VisionRules
{
    /// <summary>The side of one of the fog's cells, in map units.</summary>
    public const int CellSize = 20;

    /// <summary>How many of the fog's cells lie along each side of the map.</summary>
    public const int CellsInRow = 400;

    /// <summary>How many cells lie along each side of the chunks in which the realm sends the fog.</summary>
    public const int CellsInChunkRow = 50;

    /// <summary>
    /// Returns the fog's cell at this position. The cell can lie outside the grid, and does so for a position that is no number.
    /// </summary>
    public static (int X, int Y) CellAt(Vector2 place) =>
        float.IsFinite(place.X + place.Y) ? ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Y / CellSize)) : (-1, -1);

    /// <summary>
    /// Returns the fog's cells that an object of this type sees from a position: none when `FieldObjectVision` has no row for its type or
    /// sub-type. Without a sub-type, the type's first row counts.
    /// </summary>
    public static SeenSquare GetSeen(IDataTables tables, EFieldObjectType kind, Vector2 place, string? subType = null)
    {
        var rows = tables.FieldObjectVision.GetDataNode(kind)?.SubTypeInfoList ?? [];
        var row = Array.Find(rows, row => string.IsNullOrEmpty(subType) || row.SubType == subType);
        if (row is null)
            return SeenSquare.Empty;
        var reach = new Vector2(row.VisionRange);
        return new(CellAt(place - reach), CellAt(place + reach));
    }
}

/// <summary>A square of the fog's cells. The cells at both corners belong to it.</summary>
public readonly record struct SeenSquare((int X, int Y) Low, (int X, int Y) High)
{
    public static readonly SeenSquare Empty = new((0, 0), (-1, -1));

    public bool Contains((int X, int Y) cell) => cell.X >= Low.X && cell.X <= High.X && cell.Y >= Low.Y && cell.Y <= High.Y;
}
