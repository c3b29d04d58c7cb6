using System.Text.RegularExpressions;

namespace Verdanth;

/// <summary>
/// Chooses between singular and plural in English texts. Such a text has both forms of a word, as in "{0} soldier(|s) (is|are) back", and
/// the right one is chosen when the number has been filled in.
/// </summary>
internal static partial class CountedWords
{
    /// <summary>Replaces each pair of forms by the one that suits the last number before it.</summary>
    public static string Resolve(string text) => text.Contains('|') ? Choose(text) : text;

    // A method of its own, since its lambda allocates an object at each call. Most texts have no pairs and never get here.
    private static string Choose(string text) =>
        Pair().Replace(text, match => match.Groups[IsOne(text.AsSpan(0, match.Index)) ? "one" : "many"].Value);

    private static bool IsOne(ReadOnlySpan<char> before)
    {
        var last = before.LastIndexOfAnyInRange('0', '9');
        if (last < 0 || before[last] != '1')
            return false;
        // The numbers 11, 1.1 and 2,001 end in 1 but take the plural.
        return last == 0 || !char.IsDigit(before[last - 1]) && before[last - 1] is not ('.' or ',');
    }

    [GeneratedRegex(@"\((?<one>[a-z]*)\|(?<many>[a-z]*)\)")]
    private static partial Regex Pair();
}
