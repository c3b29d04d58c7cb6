using System.Text.RegularExpressions;

namespace Verdanth;

/// <summary>
/// Chooses the right form of Korean particles, which depends on the sound before them. A text has both forms after a placeholder, and the
/// right one is chosen when the word has been filled in.
/// </summary>
internal static partial class KoreanParticles
{
    // A Korean syllable ends in one of 27 consonants, or in none.
    private const int FinalConsonants = 28;

    // The number of the consonant ㄹ (L) among the final consonants.
    private const int FinalL = 8;

    // The names of the digits 0 to 9. A particle after a digit follows the sound of its name.
    private const string Digits = "영일이삼사오육칠팔구";

    /// <summary>Replaces each pair of forms, such as 을(를), by the one that suits the word before it.</summary>
    public static string Resolve(string text) => text.Contains('(') ? Pair().Replace(text, Choose) : text;

    private static string Choose(Match match)
    {
        var final = FinalOf(match.Groups["last"].Value.FirstOrDefault());
        var (closed, open) = match.Groups["pair"].Value switch
        {
            "을(를)" => ("을", "를"),
            "은(는)" => ("은", "는"),
            "과(와)" => ("과", "와"),
            "(으)로" => (final == FinalL ? "로" : "으로", "로"),
            _ => ("이", "가"),
        };
        return match.Groups["word"].Value + (final == 0 ? open : closed);
    }

    /// <summary>
    /// Returns the number of the consonant in which the word's last character ends, or 0 if it ends in a vowel. For Latin letters this is
    /// only a rough guess.
    /// </summary>
    private static int FinalOf(char last) =>
        char.ToLowerInvariant(last) switch
        {
            >= '가' and <= '힣' => (last - '가') % FinalConsonants,
            >= '0' and <= '9' => FinalOf(Digits[last - '0']),
            'l' => FinalL,
            'm' or 'n' or 'k' or 'p' or 'g' or 'b' => 1,
            _ => 0,
        };

    // Closing tags, brackets, quotes and other signs may stand between the word's last letter or digit and the particle, but no blank.
    // An alliance's tag may have nothing but signs.
    [GeneratedRegex(@"(?<word>(?<last>[\p{L}\d])?(?:</\w+>|[^\s\p{L}\d])*)(?<pair>을\(를\)|은\(는\)|과\(와\)|이\(가\)|\(이\)가|\(으\)로)")]
    private static partial Regex Pair();
}
