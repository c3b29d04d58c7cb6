using System.Runtime.CompilerServices;
using System.Text;

namespace Verdanth;

/// <summary>
/// A cache of short texts. Lists write the same names and numbers whenever a row comes back into view; with the cache, they get the earlier
/// string instead of a new copy.
/// </summary>
public static class KnownTexts
{
    private const int SlotCount = 4096;
    private const int LongestTextLength = 64;

    // A text's hash decides its slot. Another text with the same slot replaces it.
    private static readonly string?[] Slots = new string?[SlotCount];

    public static string Of(ReadOnlySpan<char> text)
    {
        if (text.Length > LongestTextLength)
            return text.ToString();
        var slotIndex = (int)((uint)string.GetHashCode(text) % SlotCount);
        var known = Slots[slotIndex];
        if (known is null || !text.SequenceEqual(known))
            known = Slots[slotIndex] = text.ToString();
        return known;
    }

    public static string Of(StringBuilder text)
    {
        if (text.Length > LongestTextLength)
            return text.ToString();
        Span<char> characters = stackalloc char[LongestTextLength];
        text.CopyTo(0, characters, text.Length);
        return Of(characters[..text.Length]);
    }

    /// <summary>Returns an interpolated text, as in `KnownTexts.Of($"{count}/{most}")`, from the cache.</summary>
    public static string Of(ref DefaultInterpolatedStringHandler text)
    {
        var known = Of(text.Text);
        text.Clear();
        return known;
    }
}
