using System.Globalization;
using System.Text.RegularExpressions;
using Engine;

namespace Verdanth;

/// Safe formatting and markup for texts that the player sees.
public static partial class StringUtil
{
    /// An empty text when the format is missing or does not fit its arguments: formats come from data.
    public static string SafeFormat(string? value, params ReadOnlySpan<object?> parameters)
    {
        if (value is null) return "";
        try
        {
            return string.Format(CultureInfo.CurrentCulture, value, parameters);
        }
        catch (Exception)
        {
            return "";
        }
    }

    /// Markup that shows the text in the colour.
    public static string ApplyColorTag(this string value, Color c)
    {
        return $"<color=#{Part(c.R):X2}{Part(c.G):X2}{Part(c.B):X2}{Part(c.A):X2}>{value}</color>";

        static byte Part(float part) => (byte)(Math.Clamp(part, 0, 1) * 255);
    }

    public static string GetRemovedTagString(string text) => Tag().Replace(text, "");

    /// True when some character is neither a letter nor a digit.
    public static bool HasSpecialCharacter(string? text)
    {
        foreach (var character in text ?? "")
            if (!char.IsLetterOrDigit(character)) return true;
        return false;
    }

    [GeneratedRegex("<.*?>")]
    internal static partial Regex Tag();
}

public static class TextUtil
{
    /// True for the Thai block.
    public static bool IsSpecialLanguageCharacter(char character) => character is >= '\u0E00' and <= '\u0E7F';
}
