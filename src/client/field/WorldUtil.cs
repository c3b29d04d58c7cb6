using DataCenter;

namespace Verdanth;

/// <summary>Sizes on the map, and how distances, positions and the numbers of worlds are written for players.</summary>
public static class WorldUtil
{
    /// <summary>Length of a side of the map, in map units.</summary>
    public const float WorldSize = MapMeasures.Side;

    /// <summary>The highest number of an ordinary world. Worlds with higher numbers belong to a season.</summary>
    public const int LastKingdom = 9999;

    /// <summary>
    /// Width of a cell of a city's grid from its left to its right corner, in map units. A cell is half as high as it is wide.
    /// </summary>
    public const float CellSize = 1;

    /// <summary>Returns the distance as players read it, in whole map units.</summary>
    public static string ToDistanceString(float units) => StringUtil.FormatUI("Distance", ((long)units).ToThousandSeperated());

    /// <summary>Whether the position lies on the map. False when a coordinate is not a number.</summary>
    public static bool IsInWorld(System.Numerics.Vector2 place) => place.X is >= 0 and < WorldSize && place.Y is >= 0 and < WorldSize;

    /// <summary>Returns a world's number as players read it: "0023" for world 23, and "S120001" for a world of season 12.</summary>
    public static string WorldIdToString(int id, bool withChar)
    {
        var digits = id.ToString("000000");
        var season = int.Parse(digits.AsSpan(0, 2));
        var text = season > 0 ? $"S{season}{digits[2..6]}" : digits[2..6];
        return withChar ? StringUtil.FormatUI("WorldNumber2", text) : text;
    }

    public static bool TryGetWorldStringToId(string text, out int id) => Util.TryParse(text.StartsWith('S') ? text[1..] : text, out id);

    public static string ToCoordinateStringWithServer(this System.Numerics.Vector2 position, int serverId) =>
        StringUtil.FormatUI("XYCoordinate_WithServer", WorldIdToString(serverId, false), position.X, position.Y);
}
