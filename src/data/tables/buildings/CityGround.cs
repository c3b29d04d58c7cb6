using NetworkMessage;

namespace DataCenter;

/// <summary>How large a city is at each age: a square of cells with cell 0, 0 in its middle, for client and realm alike.</summary>
public static class CityGround
{
    // Odd, so that a gate stands in the middle of each wall.
    private static readonly int[] HalfSides = [9, 11, 13, 15, 17];

    /// <summary>Cells from the middle to each wall.</summary>
    public static int HalfSideOf(EAge age) => HalfSides[(int)age];
}
