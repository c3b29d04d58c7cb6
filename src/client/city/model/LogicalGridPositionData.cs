using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The measures of all cities' grids, and which part of it a city may use at each age.</summary>
public sealed class LogicalGridPositionData : AssetSingleton<LogicalGridPositionData>
{
    public Map<EAge, LogicalGridSettingInfo> LogicalGridPostionMap { get; private set; } = Grounds();

    /// <summary>A cell from corner to corner, in units of the world.</summary>
    public float GridWidthPerUnit { get; private set; } = WorldUtil.CellSize;
    public float GridHeightPerUnit { get; private set; } = WorldUtil.CellSize / 2;

    /// <summary>Cells in each direction that can be numbered.</summary>
    public short MaxIndexX { get; private set; } = 101;
    public short MaxIndexY { get; private set; } = 101;

    public int HalfIndexX => MaxIndexX / 2;
    public int HalfIndexY => MaxIndexY / 2;

    public LogicalGridSettingInfo? GetLogicalGridPositionValue(EAge age) => LogicalGridPostionMap.Get(age);

    // As the realm has it.
    private static Map<EAge, LogicalGridSettingInfo> Grounds()
    {
        var grounds = new Map<EAge, LogicalGridSettingInfo>();
        foreach (var age in Enum.GetValues<EAge>())
        {
            var side = 2 * CityGround.HalfSideOf(age);
            grounds[age] = new LogicalGridSettingInfo { SizeX = side, SizeY = side };
        }
        return grounds;
    }
}

/// <summary>The ground of a city of one age: a square of cells whose edges and corners can be cut.</summary>
[Inline]
public sealed class LogicalGridSettingInfo
{
    [Required]
    public int SizeX;

    [Required]
    public int SizeY;

    /// <summary>How far each corner is cut off.</summary>
    public int UnusableTop,
        UnusableLeft,
        UnusableBottom,
        UnusableRight;

    /// <summary>Rows that each edge lacks.</summary>
    public byte UnusableLeftTop,
        UnusableLeftBottom,
        UnusableRightTop,
        UnusableRightBottom;

    public int PositiveHalfSizeX => (int)MathF.Floor(SizeX * 0.5f) - 1;
    public int PositiveHalfSizeY => (int)MathF.Floor(SizeY * 0.5f) - 1;
    public int NegativeHalfSizeX => (int)MathF.Ceiling(SizeX * 0.5f);
    public int NegativeHalfSizeY => (int)MathF.Ceiling(SizeY * 0.5f);

    /// <summary>The largest x and y, and how far both go below zero.</summary>
    public int UsableRightTop => PositiveHalfSizeX - UnusableRightTop;
    public int UsableLeftTop => PositiveHalfSizeY - UnusableLeftTop;
    public int UsableLeftBottom => NegativeHalfSizeY - UnusableLeftBottom;
    public int UsableRightBottom => NegativeHalfSizeX - UnusableRightBottom;

    /// <summary>The square lies wholly on the ground.</summary>
    public bool Holds(GridPosition square)
    {
        var (x, y) = (square.X, square.Y);
        var (farX, farY) = (x + square.Size - 1, y + square.Size - 1);
        return farX <= UsableRightTop
            && x >= -UsableLeftBottom
            && farY <= UsableLeftTop
            && y >= -UsableRightBottom
            && farX + farY + UnusableTop <= PositiveHalfSizeX + PositiveHalfSizeY
            && UnusableBottom - (x + y) <= NegativeHalfSizeX + NegativeHalfSizeY
            && farY - x + UnusableLeft <= NegativeHalfSizeX + PositiveHalfSizeY
            && farX - y + UnusableRight <= NegativeHalfSizeY + PositiveHalfSizeX;
    }
}
