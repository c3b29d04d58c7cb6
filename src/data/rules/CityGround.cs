using NetworkMessage;

namespace DataCenter;

/// <summary>
/// The size of a city in each `EAge`, and how much may stand in it. A city is a square of cells with cell (0, 0) in its middle. Client and
/// realm both use these rules.
/// </summary>
public static class CityGround
{
    /// <summary>Cells in a row of the grid, with room for every city. They are numbered row by row, with (0, 0) in the middle.</summary>
    public const int RowLength = 101;

    // Cells from the middle to each wall, by `EAge`. The numbers are odd, so that a gate is in the middle of each wall.
    private static readonly int[] HalfSides = [9, 11, 13, 15, 17];

    /// <summary>Returns the age of a city whose temple has this level; null when the row names no age.</summary>
    public static EAge? AgeOf(BuildingLevel.DataNode? temple) =>
        Enum.TryParse<EAge>(temple?.StatDataList.FirstOrDefault(one => one.StatId == "Age")?.StatValue, true, out var age) ? age : null;

    /// <summary>Returns the cells from the middle to each wall.</summary>
    public static int HalfSideOf(EAge age) => HalfSides[(int)age];

    /// <summary>
    /// Returns how many buildings of each kind the temple's level allows, in the order in which the rows first name them. Of the rows that
    /// name a kind, the last up to that level counts. `BuildingBasic.MaxAmount` may allow fewer.
    /// </summary>
    public static Dictionary<EBuildingType, int> MostBuildings(DataTables tables, int templeLevel)
    {
        var most = new Dictionary<EBuildingType, int>();
        foreach (
            var open in tables.BuildingTemple.DataList.Where(row => row.Level <= templeLevel).SelectMany(static row => row.OpenBuildingList)
        )
            most[open.OpenBuildingId] = open.OpenBuildingAmount;
        return most;
    }

    /// <summary>
    /// Returns how many decorations of a kind a city may have. Of the rows that name the kind, the last up to the temple's level counts.
    /// </summary>
    public static int MostOf(DataTables tables, Decoration.DataNode kind, int templeLevel)
    {
        var opened = tables.BuildingTemple.DataList.Where(row => row.Level <= templeLevel).SelectMany(static row => row.OpenDecoList);
        return Math.Min(kind.MaxAmount, opened.LastOrDefault(open => open.OpenDecoId == kind.Id)?.OpenDecoAmount ?? 0);
    }

    // How many cells behind each gate are kept free, on the two rows that lead through it.
    private const int GatewayDepth = 2;

    /// <summary>Whether a part of the square lies right behind a gate. Only roads can be built there, but older buildings stay.</summary>
    /// <param name="half">The city's `HalfSideOf`.</param>
    public static bool IsInGateway(int half, int x, int y, int size)
    {
        return IsOnStreet(x) && IsByTheWall(y) || IsOnStreet(y) && IsByTheWall(x);

        bool IsOnStreet(int from) => from <= 0 && from + size > -1;
        bool IsByTheWall(int from) => from < GatewayDepth - half || from + size > half - GatewayDepth;
    }
}
