using System.Text.RegularExpressions;

namespace Verdanth;

/// <summary>A Korean text names both forms of a particle after a placeholder; which one is right shows when the word is filled in.</summary>
internal static partial class KoreanParticles
{
    private const int Finals = 28;
    private const int FinalL = 8;

    // How the digits are read.
    private const string Digits = "영일이삼사오육칠팔구";

    /// <summary>Keeps the form that suits the word before it.</summary>
    public static string Resolve(string text) => text.Contains('(') ? Pair().Replace(text, Choose) : text;

    private static string Choose(Match match)
    {
        var final = FinalOf(match.Groups["last"].Value[0]);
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

    /// <summary>The number of the consonant that closes the syllable; 0 for none. Other scripts go by their sound, roughly.</summary>
    private static int FinalOf(char last) =>
        char.ToLowerInvariant(last) switch
        {
            >= '가' and <= '힣' => (last - '가') % Finals,
            >= '0' and <= '9' => FinalOf(Digits[last - '0']),
            'l' => FinalL,
            'm' or 'n' or 'k' or 'p' or 'g' or 'b' => 1,
            _ => 0,
        };

    // Closing tags, brackets and quotes may stand between the word and its particle.
    [GeneratedRegex(@"(?<word>(?<last>[\p{L}\d])(?:</\w+>|[)\]”’""'%])*)(?<pair>을\(를\)|은\(는\)|과\(와\)|이\(가\)|\(이\)가|\(으\)로)")]
    private static partial Regex Pair();
}
