using System.Numerics;

namespace DataCenter;

/// <summary>What map objects see through the fog, for client and realm alike.</summary>
public static class VisionRules
{
    /// <summary>The side of one of the fog's cells, in map units.</summary>
    public const int CellSize = 20;

    /// <summary>May lie outside the grid, as it does for "NaN".</summary>
    public static (int X, int Y) CellAt(Vector2 place) =>
        float.IsFinite(place.X + place.Y) ? ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Y / CellSize)) : (-1, -1);

    /// <summary>
    /// The cells that such an object sees from a place. A kind or sub-type that has no row of `FieldObjectVision` sees nothing. Without a
    /// sub-type the first row holds.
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

/// <summary>Cells of the fog. Both corners are inside.</summary>
public readonly record struct SeenSquare((int X, int Y) Low, (int X, int Y) High)
{
    public static readonly SeenSquare Empty = new((0, 0), (-1, -1));

    public bool Contains((int X, int Y) cell) => cell.X >= Low.X && cell.X <= High.X && cell.Y >= Low.Y && cell.Y <= High.Y;
}
