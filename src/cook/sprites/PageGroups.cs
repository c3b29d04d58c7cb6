using System.Text.RegularExpressions;

namespace Cook.Sprites;

/// <summary>
/// Which sprites of an atlas share pages, so that a page is needed as a whole or not at all: those whose names fit the same of these
/// patterns and give its brackets the same text. What fits none shares the rest.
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
