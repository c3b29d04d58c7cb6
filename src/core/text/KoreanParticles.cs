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
        var final = FinalOf(match.Groups["end"].Value);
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

    // Returns the number of the consonant in which a word ends, or 0 if it ends in a vowel. `end` has the word's last two characters, or
    // fewer if there are no more. For Latin letters this is only a rough guess.
    private static int FinalOf(string end) =>
        end.ToLowerInvariant() switch
        {
            [.., >= '가' and <= '힣' and var syllable] => (syllable - '가') % FinalConsonants,
            [.., >= '0' and <= '9' and var digit] => FinalOf(Digits.Substring(digit - '0', 1)),
            [.., 'l'] => FinalL,
            // After most consonants, a k is read as a syllable with a vowel: Elk is 엘크, but Rurik is 루릭 and Jack is 잭.
            [not ('a' or 'e' or 'i' or 'o' or 'u' or 'c'), 'k'] => 0,
            [.., 'm' or 'n' or 'k' or 'c' or 'p' or 'g' or 'b'] => 1,
            _ => 0,
        };

    // Closing tags, brackets, quotes and other signs may stand between the word's last letter or digit and the particle, but no blank.
    // An alliance's tag may have nothing but signs.
    [GeneratedRegex(
        @"(?<word>(?<end>[\p{L}\d]{0,2})(?:</\w+>|[^\s\p{L}\d])*)(?<pair>을\(를\)|은\(는\)|과\(와\)|이\(가\)|\(이\)가|\(으\)로)"
    )]
    private static partial Regex Pair();
}
