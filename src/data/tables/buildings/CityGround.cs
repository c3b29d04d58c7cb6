using NetworkMessage;

namespace DataCenter;

/// <summary>How large a city is at each age: a square of cells with cell 0, 0 in its middle, for client and realm alike.</summary>
public static class CityGround
{
    // Odd, so that a gate stands in the middle of each wall.
    private static readonly int[] HalfSides = [9, 11, 13, 15, 17];

    /// <summary>Cells from the middle to each wall.</summary>
    public static int HalfSideOf(EAge age) => HalfSides[(int)age];

    // Cells behind each gate, on the two rows that lead through it.
    private const int GatewayDepth = 2;

    /// <summary>Part of the square lies right behind a gate. Only roads may be put there; what already stands there stays.</summary>
    /// <param name="half">The city's `HalfSideOf`.</param>
    public static bool IsInGateway(int half, int x, int y, int size)
    {
        return IsOnStreet(x) && IsByTheWall(y) || IsOnStreet(y) && IsByTheWall(x);

        bool IsOnStreet(int from) => from <= 0 && from + size > -1;
        bool IsByTheWall(int from) => from < GatewayDepth - half || from + size > half - GatewayDepth;
    }
}
