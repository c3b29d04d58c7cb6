namespace Engine;

/// <summary>Tells where a line of text may end.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = "、。，．：；？！）」』】〕〉》〗〟…‥・ー々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ”’)]},.!?:;%";
    private const string NeverLast = "（「『【〔〈《〖〝“‘([{";

    // Thai signs that stand after the consonant to which they belong.
    private const string ThaiFollowers = "ะาำๅๆฯ";

    // Thai vowels that stand before the consonant to which they belong.
    private const string ThaiLeaders = "เแโใไ";

    // The mark that silences the consonant below it.
    private const char ThaiSilencer = '์';

    /// <summary>
    /// Whether a new line may begin at this character. It must be the first of a cluster, which is a group of characters that are never
    /// parted.
    /// </summary>
    public static bool Before(ReadOnlySpan<char> text, int index)
    {
        if (index <= 0 || index >= text.Length)
            return false;
        var (last, next) = (text[index - 1], text[index]);
        if (char.IsWhiteSpace(next))
            return false;
        if (char.IsWhiteSpace(last))
            return last != '\u00A0';
        if (last is '-' or '\u2013' or '\u2014' or '/' or '\u200B')
            return index > 1 && !char.IsWhiteSpace(text[index - 2]) && !char.IsDigit(next);
        if (last < 0x0E00 && next < 0x0E00)
            return false;
        if (NeverFirst.Contains(next) || NeverLast.Contains(last))
            return false;
        if (IsThai(last) && IsThai(next))
            return !ThaiFollowers.Contains(next)
                && !ThaiLeaders.Contains(last)
                && (index + 1 >= text.Length || text[index + 1] != ThaiSilencer);
        return IsIdeograph(last) || IsIdeograph(next) || IsUnspaced(last) && IsUnspaced(next);
    }

    private static bool IsThai(char c) => c is >= '\u0E00' and <= '\u0E7F';

    // Lao, Burmese and Khmer, which put no spaces between words.
    private static bool IsUnspaced(char c) =>
        c is >= '\u0E80' and <= '\u0EFF' or >= '\u1000' and <= '\u109F' or >= '\u1780' and <= '\u17FF';

    private static bool IsIdeograph(char c) =>
        c is >= '\u2E80' and <= '\u31FF' or >= '\u3400' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF'
        || char.IsSurrogate(c);
}
