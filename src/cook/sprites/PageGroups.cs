using System.Text.RegularExpressions;

namespace Cook.Sprites;

/// <summary>
/// Decides which sprites of an atlas share pages, so that the game needs a page as a whole or not at all. Sprites are in one group when
/// their names match the same pattern and have the same text in its brackets. All names that match no pattern are in one more group.
/// </summary>
public sealed class PageGroups(string patterns)
{
    private readonly Regex[] _patterns =
    [
        .. patterns.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static one => new Regex(one, RegexOptions.CultureInvariant)),
    ];

    public string Of(string sprite)
    {
        for (var i = 0; i < _patterns.Length; i++)
            if (_patterns[i].Match(sprite) is { Success: true } match)
                return string.Join(' ', match.Groups.Values.Skip(1).Select(static group => group.Value).Prepend($"{i}"));
        return "";
    }
}
