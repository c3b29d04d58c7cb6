using System.Globalization;

namespace NetworkMessage;

/// <summary>
/// The message log's text of any value. It looks like JSON, but every value ends in a comma, nothing is escaped and
/// numbers follow the current culture. Nothing reads it back.
/// </summary>
public static class SharedTypeToString
{
    public static string GetString(object? data) => new LogText().Value(data).ToString();

    /// <summary>A text that reads as a number is written as that number, whatever type it came from.</summary>
    internal static string Plain(object data)
    {
        if (data is long or ObjectIdType)
            return data + ",";
        var text = data is float single ? single.ToString("G7") : data.ToString() ?? "";
        return IsNumber(text, out var number) ? number.ToString("G15") + "," : $"\"{text}\",";
    }

    // The parser also takes "nan" in any letter case and turns 1e999 into infinity; a player of such a name keeps it.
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
