namespace DataCenter;

/// <summary>The sixteen languages of the text tables, in the order of their columns.</summary>
public static class TextLanguages
{
    public const string Fallback = "en";

    public static IReadOnlyList<string> Codes { get; } =
    ["ko", "en", "ru", "de", "fr", "tk", "tp", "tr", "th", "idr", "es", "pt", "it", "ms", "zhs", "zht"];

    /// <summary>
    /// Returns the code of a language's column. Upper and lower case are ignored, Indonesian can be "id" or "idr", and a language without a
    /// column becomes English.
    /// </summary>
    public static string Normalise(string code)
    {
        var lower = code.ToLowerInvariant();
        if (lower == "id")
            return "idr";

        return Codes.Contains(lower) ? lower : Fallback;
    }

    /// <summary>
    /// Returns the code of a language's column. `ELanguageType` has two names for Indonesian, so `ToString` does not always give the code.
    /// </summary>
    public static string CodeOf(ELanguageType language) => language == ELanguageType.idr ? "idr" : Normalise(language.ToString());

    internal static int ColumnOf(string? code)
    {
        for (var i = 0; i < Codes.Count; i++)
        {
            if (Codes[i] == code)
                return i;
        }

        return 1;
    }
}
