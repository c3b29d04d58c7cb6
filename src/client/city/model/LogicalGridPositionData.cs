using DataCenter;

namespace Verdanth;

/// <summary>The size of a city's cells, and the ground that a city has in each age.</summary>
public sealed class LogicalGridPositionData : AssetSingleton<LogicalGridPositionData>
{
    public Map<EAge, LogicalGridSettingInfo> LogicalGridPostionMap { get; private set; } = Grounds();

    /// <summary>Width of a cell from corner to corner, in map units.</summary>
    public float GridWidthPerUnit { get; private set; } = WorldUtil.CellSize;

    /// <summary>Height of a cell from corner to corner, in map units.</summary>
    public float GridHeightPerUnit { get; private set; } = WorldUtil.CellSize / 2;

    /// <summary>Number of cells of the whole grid along x and along y; every city is smaller.</summary>
    public short MaxIndexX { get; private set; } = CityGround.RowLength;
    public short MaxIndexY { get; private set; } = CityGround.RowLength;

    public int HalfIndexX => MaxIndexX / 2;
    public int HalfIndexY => MaxIndexY / 2;

    public LogicalGridSettingInfo? GetLogicalGridPositionValue(EAge age) => LogicalGridPostionMap.Get(age);

    // Returns the ground for each age. Its sizes come from `CityGround`, which the local server uses too.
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

/// <summary>The ground of a city in one age: a square of cells whose edges and corners can be cut off.</summary>
[Inline]
public sealed class LogicalGridSettingInfo
{
    [Required]
    public int SizeX;

    [Required]
    public int SizeY;

    /// <summary>How many diagonal rows of cells are cut off from the square at each corner.</summary>
    public int UnusableTop,
        UnusableLeft,
        UnusableBottom,
        UnusableRight;

    /// <summary>How many rows of cells are cut off from the square along each edge.</summary>
    public byte UnusableLeftTop,
        UnusableLeftBottom,
        UnusableRightTop,
        UnusableRightBottom;

    public int PositiveHalfSizeX => (int)MathF.Floor(SizeX * 0.5f) - 1;
    public int PositiveHalfSizeY => (int)MathF.Floor(SizeY * 0.5f) - 1;
    public int NegativeHalfSizeX => (int)MathF.Ceiling(SizeX * 0.5f);
    public int NegativeHalfSizeY => (int)MathF.Ceiling(SizeY * 0.5f);

    /// <summary>Largest x of the usable cells.</summary>
    public int UsableRightTop => PositiveHalfSizeX - UnusableRightTop;

    /// <summary>Largest y of the usable cells.</summary>
    public int UsableLeftTop => PositiveHalfSizeY - UnusableLeftTop;

    /// <summary>Smallest x of the usable cells, as a positive number.</summary>
    public int UsableLeftBottom => NegativeHalfSizeY - UnusableLeftBottom;

    /// <summary>Smallest y of the usable cells, as a positive number.</summary>
    public int UsableRightBottom => NegativeHalfSizeX - UnusableRightBottom;

    /// <summary>Whether all cells of the square are usable.</summary>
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
