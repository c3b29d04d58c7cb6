using System.Text.RegularExpressions;

namespace Verdanth;

/// <summary>
/// An English text names both forms of a word that follows a number, for one and for many: "{0} soldier(|s) (is|are) back". Which one is right
/// shows when the number is filled in.
/// </summary>
internal static partial class CountedWords
{
    /// <summary>Keeps the form that suits the last number before it.</summary>
    public static string Resolve(string text) => text.Contains('|') ? Choose(text) : text;

    // By itself, since it makes an object for the text even before it looks for words. Most texts have none.
    private static string Choose(string text) =>
        Pair().Replace(text, match => match.Groups[IsOne(text.AsSpan(0, match.Index)) ? "one" : "many"].Value);

    private static bool IsOne(ReadOnlySpan<char> before)
    {
        var last = before.LastIndexOfAnyInRange('0', '9');
        if (last < 0 || before[last] != '1')
            return false;
        // Neither 11 nor 1.1 nor 2,001.
        return last == 0 || !char.IsDigit(before[last - 1]) && before[last - 1] is not ('.' or ',');
    }

    [GeneratedRegex(@"\((?<one>[a-z]*)\|(?<many>[a-z]*)\)")]
    private static partial Regex Pair();
}
