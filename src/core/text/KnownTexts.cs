using System.Runtime.CompilerServices;
using System.Text;

namespace Verdanth;

/// <summary>
/// Gives out again a short text that was made lately. Lists show the same names and numbers whenever a row comes back into view, and would
/// else leave a new copy each time.
/// </summary>
public static class KnownTexts
{
    private const int Places = 4096;
    private const int LongestText = 64;

    // Each text has one place; the next one that falls there takes it.
    private static readonly string?[] Kept = new string?[Places];

    public static string Of(ReadOnlySpan<char> text)
    {
        if (text.Length > LongestText)
            return text.ToString();
        var place = (int)((uint)string.GetHashCode(text) % Places);
        var known = Kept[place];
        if (known is null || !text.SequenceEqual(known))
            known = Kept[place] = text.ToString();
        return known;
    }

    public static string Of(StringBuilder text)
    {
        if (text.Length > LongestText)
            return text.ToString();
        Span<char> characters = stackalloc char[LongestText];
        text.CopyTo(0, characters, text.Length);
        return Of(characters[..text.Length]);
    }

    /// <summary>`KnownTexts.Of($"{count}/{most}")`</summary>
    public static string Of(ref DefaultInterpolatedStringHandler text)
    {
        var known = Of(text.Text);
        text.Clear();
        return known;
    }
}
