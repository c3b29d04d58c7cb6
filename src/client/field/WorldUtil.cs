using DataCenter;

namespace Verdanth;

/// <summary>The map's measures, and the numbers by which players know the worlds.</summary>
public static class WorldUtil
{
    /// <summary>Units of a side of the world.</summary>
    public const float WorldSize = 8000;

    /// <summary>The numbers beyond it are those of a season's worlds.</summary>
    public const int LastKingdom = 9999;

    /// <summary>
    /// Units from the left to the right corner of a city's cell; it is half as high. Sprites are drawn for it: 64 of their points are a
    /// cell.
    /// </summary>
    public const float CellSize = 1;

    /// <summary>How far something is, as players read it everywhere. Parts of a unit don't count.</summary>
    public static string ToDistanceString(float units) => StringUtil.FormatUI("Distance", ((long)units).ToThousandSeperated());

    /// <summary>False for what is no number, too.</summary>
    public static bool IsInWorld(System.Numerics.Vector2 place) => place.X is >= 0 and < WorldSize && place.Y is >= 0 and < WorldSize;

    /// <summary>World 23 is "0023", world 120001 is "S120001": the season comes first.</summary>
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
