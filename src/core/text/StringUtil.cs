using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Verdanth;

/// <summary>Safe formatting and markup for texts that the player sees.</summary>
public static partial class StringUtil
{
    [ThreadStatic]
    private static StringBuilder? _formatted;

    /// <summary>Returns the interface text with this id, with its arguments filled in.</summary>
    public static string FormatUI([Engine.RowOf("StringUI")] string id, params ReadOnlySpan<object?> parameters) =>
        SafeFormat(DataCenter.StringTable.GetUIString(id), parameters);

    /// <summary>
    /// Fills in the arguments. Returns an empty text when the format is missing or does not fit its arguments: formats come from data, and
    /// a wrong one must not stop the game.
    /// </summary>
    public static string SafeFormat(string? value, params ReadOnlySpan<object?> parameters)
    {
        if (value is null)
            return "";
        try
        {
            var text = _formatted ??= new StringBuilder();
            text.Clear().AppendFormat(CultureInfo.CurrentCulture, value, parameters);
            return CountedWords.Resolve(KoreanParticles.Resolve(KnownTexts.Of(text)));
        }
        catch (Exception)
        {
            return "";
        }
    }

    /// <summary>Markup that shows the text in the colour.</summary>
    public static string ApplyColorTag(this string value, Color c) => $"<color={GetColorString(c)}>{value}</color>";

    /// <summary>The colour as markup takes it: "#RRGGBBAA".</summary>
    public static string GetColorString(Color c)
    {
        return $"#{Part(c.R):X2}{Part(c.G):X2}{Part(c.B):X2}{Part(c.A):X2}";

        // The small addition keeps a rounding error in `part` from making the colour one step darker.
        static byte Part(float part) => (byte)(Math.Clamp(part, 0, 1) * 255 + 0.001f);
    }

    public static string GetRemovedTagString(string text) => Tag().Replace(text, "");

    /// <summary>True when some character is neither a letter nor a digit.</summary>
    [Listed]
    public static bool HasSpecialCharacter(string? text)
    {
        foreach (var character in text ?? "")
            if (!char.IsLetterOrDigit(character))
                return true;
        return false;
    }

    /// <summary>Returns the player's name with the short name of the alliance before it, or the name alone without an alliance.</summary>
    public static string GetAllianceInitialAndName(string name, string? allianceInitial) =>
        string.IsNullOrEmpty(allianceInitial) ? name : FormatUI("Alliance_Fullname", allianceInitial, name);

    [GeneratedRegex("<.*?>")]
    internal static partial Regex Tag();
}

public static class TextUtil
{
    /// <summary>Whether the character is Thai.</summary>
    public static bool IsSpecialLanguageCharacter(char character) => character is >= '\u0E00' and <= '\u0E7F';
}
