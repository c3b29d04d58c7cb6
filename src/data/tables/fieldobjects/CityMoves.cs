using System.Numerics;

namespace DataCenter;

/// <summary>Where a city may move to, as client and servers judge it alike.</summary>
public static class CityMoves
{
    /// <summary>False for the place where the city stands already: coordinates are read as whole numbers.</summary>
    public static bool IsElsewhere(Vector2 city, Vector2 place) => Vector2.Distance(city, place) >= 1;
}
