using Xunit;

namespace Verdanth.Tests;

public class TextTests : ClientTest
{
    [Fact]
    public void A_bad_format_gives_an_empty_text()
    {
        Assert.Equal("1,234.5 of b", StringUtil.SafeFormat("{0:n1} of {1}", 1234.5, "b"));
        Assert.Equal("", StringUtil.SafeFormat("{0} {1}", 1) + StringUtil.SafeFormat("{x", 1) + StringUtil.SafeFormat(null, 1));
    }

    [Fact]
    public void Characters_are_told_apart()
    {
        Assert.Equal("12", StringUtil.GetRemovedTagString("<color=#FF0000>12</color>"));
        Assert.False(StringUtil.HasSpecialCharacter("abc12가") || StringUtil.HasSpecialCharacter(null));
        Assert.True(StringUtil.HasSpecialCharacter("a b"));
        Assert.Equal([false, true, true, false], new[] { '\u0DFF', '\u0E01', '\u0E7F', '\u0E80' }.Select(TextUtil.IsSpecialLanguageCharacter));
    }
}
