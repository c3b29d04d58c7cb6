using System.Numerics;

namespace DataCenter;

/// <summary>Where a city can move to. Client and servers both use these rules.</summary>
public static class CityMoves
{
    /// <summary>
    /// Whether `place` is another place than the city's own. Players see coordinates as whole numbers, so less than 1 unit is no move.
    /// </summary>
    public static bool IsElsewhere(Vector2 city, Vector2 place) => Vector2.Distance(city, place) >= 1;
}
