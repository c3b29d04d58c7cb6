using System.Globalization;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Turns the raw values of stats in the tables into the texts on the screen, and computes the difference between two values.
/// </summary>
public static class UIStatExtentions
{
    /// <summary>Returns the value as text. An empty value, and one of an unknown stat, are returned unchanged.</summary>
    public static string ToStatValue(this string value, string statId, bool attachSymbol = false)
    {
        if (value.Length == 0 || DataContext.Tables.Stat.GetDataNode(statId) is not { } row)
            return value;
        var symbol = attachSymbol ? GetStatSymbol(row.StatValueType, row.StatUnit, value) : "";
        return symbol + GetStatString(row.StatValueType, row.StatUnit, value);
    }

    public static string GetStatSymbol(EStatValueType type, EStatUnit unit, string value) =>
        (type, unit) switch
        {
            (EStatValueType.String, _) or (EStatValueType.Value, EStatUnit.Size) => " -> ",
            (EStatValueType.Value, EStatUnit.Number or EStatUnit.Percent) => Parse<decimal>(value) < 0 ? " - " : " + ",
            (EStatValueType.Value, EStatUnit.Time) => " - ",
            _ => "",
        };

    /// <summary>Returns the value as text without plus or minus.</summary>
    public static string GetStatString(EStatValueType type, EStatUnit unit, string value)
    {
        if (type != EStatValueType.Value)
            return type == EStatValueType.String ? StringTable.GetStatValueString(value) ?? "" : value;
        return unit switch
        {
            EStatUnit.Number when Util.TryParse(value, out long whole) => Math.Abs(whole).ToThousandSeperated(),
            EStatUnit.Number when Util.TryParse(value, out float number) => Math.Abs(number).ToString("F1"),
            EStatUnit.Percent when Util.TryParse(value, out decimal percent) => $"{Math.Abs(percent)}%",
            EStatUnit.Percent => $"{value}%",
            EStatUnit.Size => $"{value}X{value}",
            EStatUnit.Time when Util.TryParse(value, out int seconds) => TimeSpan.FromSeconds(seconds).Duration().ToBuildingInfoString(),
            _ => value,
        };
    }

    public static string GetDiffStatValue(this string first, string second, string statId) =>
        first.Length > 0 && DataContext.Tables.Stat.GetDataNode(statId) is { } row
            ? GetDiffStatValue(row.StatValueType, row.StatUnit, first, second)
            : first;

    /// <summary>
    /// Returns the difference from the first value to the second, as a raw value. For sizes and texts it is the second value itself.
    /// Without a difference it is "0" for numbers and times, and empty for everything else.
    /// </summary>
    public static string GetDiffStatValue(EStatValueType type, EStatUnit unit, string first, string second) =>
        (type, unit) switch
        {
            (EStatValueType.String, _) when StringTable.GetStatValueString(first) != StringTable.GetStatValueString(second) => second,
            (EStatValueType.Value, EStatUnit.Number or EStatUnit.Time) => Raw(Parse<long>(second) - Parse<long>(first)),
            (EStatValueType.Value, EStatUnit.Percent) when Parse<decimal>(first) != Parse<decimal>(second) => Raw(
                Parse<decimal>(second) - Parse<decimal>(first)
            ),
            (EStatValueType.Value, EStatUnit.Size) when Parse<int>(first) != Parse<int>(second) => Raw(Parse<int>(second)),
            _ => "",
        };

    private static string Raw(decimal number) => number.ToString(CultureInfo.InvariantCulture);

    private static T Parse<T>(string text)
        where T : struct, System.Numerics.INumber<T> => Util.TryParse(text, out T value) ? value : T.Zero;
}
