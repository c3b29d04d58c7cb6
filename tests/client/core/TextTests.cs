/*
 * Checks the text helpers: formatting that answers bad input with an empty text, tests of
 * characters and tags, and patterns that read members of an object.
 */
using Xunit;

namespace Verdanth.Tests;

public class TextTests : ClientTest
{
    [Fact]
    public void A_bad_format_gives_an_empty_text()
    {
        Assert.Equal("1,234.5 of b", StringUtil.SafeFormat("{0:n1} of {1}", 1234.5, "b"));
        // The bad inputs are a missing argument, an unclosed brace and null. Joined, they are
        // empty only if all three results are.
        Assert.Equal("", StringUtil.SafeFormat("{0} {1}", 1) + StringUtil.SafeFormat("{x", 1) + StringUtil.SafeFormat(null, 1));
    }

    [Fact]
    public void Characters_are_told_apart()
    {
        Assert.Equal("12", StringUtil.GetRemovedTagString("<color=#FF0000>12</color>"));
        Assert.False(StringUtil.HasSpecialCharacter("abc12가") || StringUtil.HasSpecialCharacter(null));
        Assert.True(StringUtil.HasSpecialCharacter("a b"));
        // The Thai block ends at U+0E7F, so U+0E80 is already outside, as is U+0DFF before it.
        Assert.Equal(
            [false, true, true, false],
            new[] { '\u0DFF', '\u0E01', '\u0E7F', '\u0E80' }.Select(TextUtil.IsSpecialLanguageCharacter)
        );
    }

    private sealed record Hero(string? Name, int Level, Hero? Friend = null);

    /// <summary>
    /// An empty or unknown expression shows nothing, and neither does a member that is null, here
    /// the friend's name.
    /// </summary>
    [Theory]
    [
        InlineData("Lv.{p.Level} {p.Name}!", "Lv.3 Ann!"),
        InlineData("{}a{x}b{p.Friend.Level}", "ab5"),
        InlineData("{p.Friend.Name}", ""),
        InlineData("", "")
    ]
    public void Patterns_show_members(string pattern, string text) =>
        Assert.Equal(text, PatternString.TransformPattern(pattern, new Hero("Ann", 3, new(null, 5))));

    /// <summary>
    /// Positions count from zero.
    /// </summary>
    [Theory]
    [
        InlineData("a{p.B", "Unterminated expression at position 1 in 'a{p.B'."),
        InlineData("a}", "Unopened expression ends at position 1 in 'a}'.")
    ]
    public void Broken_patterns_say_where(string pattern, string message) =>
        Assert.Equal(message, Assert.Throws<InvalidOperationException>(() => new PatternString<Hero>(pattern)).Message);
}
