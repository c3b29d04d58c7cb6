using System.Globalization;

namespace NetworkMessage;

/// <summary>
/// Returns the text of any value for the message log. It looks like JSON, but each value ends in a comma, nothing is escaped, and numbers
/// have the current culture's format. No code reads it back.
/// </summary>
public static class SharedTypeToString
{
    public static string GetString(object? data) => new LogText().Value(data).ToString();

    /// <summary>Returns the text of a single value. A text that can be parsed as a number is written as that number.</summary>
    internal static string Plain(object data)
    {
        if (data is long or ObjectIdType)
            return data + ",";
        var text = data is float single ? single.ToString("G7") : data.ToString() ?? "";
        return IsNumber(text, out var number) ? number.ToString("G15") + "," : $"\"{text}\",";
    }

    // Parses a number. `double.TryParse` also accepts "nan" and turns 1e999 into infinity; such texts, which may be players' names, stay as
    // they are. Only the culture's exact symbols, such as "NaN", count as numbers.
    private static bool IsNumber(string text, out double number)
    {
        if (!double.TryParse(text, out number))
            return false;
        if (double.IsFinite(number))
            return true;
        var format = NumberFormatInfo.CurrentInfo;
        var trimmed = text.Trim();
        return trimmed == format.NaNSymbol || trimmed == format.PositiveInfinitySymbol || trimmed == format.NegativeInfinitySymbol;
    }
}
