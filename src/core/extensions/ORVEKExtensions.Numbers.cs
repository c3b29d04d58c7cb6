/*
 * Turns numbers, map positions and durations into text for the player. Grouped numbers are
 * formatted here in the current culture, while shortened numbers and coordinates are passed to
 * `StringUtil.FormatUI` under the name of a format text. The coordinate methods for other vector
 * types reduce the position to a `Vector2` first, so the `Vector2` overloads alone decide how a
 * coordinate looks.
 */
using System.Globalization;
using System.Numerics;
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Writes numbers and map positions for the player.</summary>
public static partial class ORVEKExtensions
{
    /// <summary>
    /// Rounds to a whole number, since "n0" has no decimals: in an English culture 1234.6 becomes
    /// "1,235".
    /// </summary>
    public static string ToThousandSeperated<T>(this T value)
        where T : INumber<T>
    {
        // Holds any `long` with its sign and separators; a very large `double` doesn't fit,
        // `TryFormat` then returns false and `ToString` takes over.
        Span<char> text = stackalloc char[64];
        return value.TryFormat(text, out var length, "n0", CultureInfo.CurrentCulture)
            ? KnownTexts.Of(text[..length])
            : value.ToString("n0", CultureInfo.CurrentCulture);
    }

    /// <summary>
    /// Expects a value that is already in percent: 25 gives "25%".
    /// </summary>
    [Listed]
    public static string ToPercentage(this int value) => $"{value}%";

    /// <summary>Shortens a number, such as "1.2M". Numbers up to 1,000 are written out.</summary>
    [Listed]
    public static string InTwoDigits(this int value) =>
        value switch
        {
            >= 1_000_000_000 => value.InBillion(),
            >= 1_000_000 => value.InMillion(),
            >= 100_000 => value.InHundredThousandFormat(),
            >= 10_000 => value.InTenThousandFormat(),
            >= 1_001 => value.InThousand(),
            _ => value.ToString(CultureInfo.CurrentCulture),
        };

    // The format texts divide the number themselves.
    public static string InBillion(this int value) => StringUtil.FormatUI("BillionFormat", value);

    public static string InMillion(this int value) => StringUtil.FormatUI("MillionFormat", value);

    public static string InHundredThousandFormat(this int value) => StringUtil.FormatUI("HundredThousandFormat", value);

    public static string InTenThousandFormat(this int value) => StringUtil.FormatUI("TenThousandFormat", value);

    /// <summary>
    /// `InTwoDigits` comes here from 1,001 to 9,999. It writes negative numbers out in full,
    /// however large.
    /// </summary>
    public static string InThousand(this int value) => StringUtil.FormatUI("ThousandFormat", value);

    [Listed]
    public static string ToDecimalString(this Vector3 vector) => $"({vector.X}, {vector.Y}, {vector.Z})";

    [Listed]
    public static string ToDecimalString(this Vector2 vector) => $"({vector.X}, {vector.Y})";

    public static string ToCoordinateString(this Vector2 position) => StringUtil.FormatUI("XYCoordinate", position.X, position.Y);

    public static string ToCoordinateString(this Vector3 position) => MathUtil.SwizzleXY(position).ToCoordinateString();

    /// <summary>
    /// The cast selects the `Vector2` overload; without it this method would call itself.
    /// </summary>
    public static string ToCoordinateString(this OBaseVector2 position) => ((Vector2)position).ToCoordinateString();

    /// <summary>
    /// Passes finished texts instead of numbers to the format, so both coordinates are already
    /// rounded and grouped.
    /// </summary>
    public static string ToCoordinateStringThousandSeparated(this Vector2 position) =>
        StringUtil.FormatUI("XYCoordinate", position.X.ToThousandSeperated(), position.Y.ToThousandSeperated());

    public static string ToCoordinateStringThousandSeparated(this Vector3 position) =>
        MathUtil.SwizzleXY(position).ToCoordinateStringThousandSeparated();

    public static string ToCoordinateStringThousandSeparated(this OBaseVector2 position) =>
        ((Vector2)position).ToCoordinateStringThousandSeparated();

    /// <summary>Writes the time that a building takes as hours, minutes and seconds, with the days before them if there are any.</summary>
    public static string ToBuildingInfoString(this TimeSpan time) =>
        time.Days < 1
            ? time.ToString(@"hh\:mm\:ss", CultureInfo.InvariantCulture)
            : $@"{time.Days}{StringTable.GetUIString("Time_Day")} {time:hh\:mm\:ss}";
}
