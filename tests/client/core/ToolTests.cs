/*
 * Checks small tools that other code builds on: reading numbers and dates, comparing gameplay
 * tags, refusing foreign JSON, and a few helpers for enums, colours and guarded values. The tests
 * are independent of each other and mostly call a tool directly with border cases.
 */
using System.ComponentModel;
using System.Globalization;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class ToolTests : ClientTest
{
    /// <summary>
    /// Has a field and a property, so that both kinds of member are tried.
    /// </summary>
    private sealed class Answer
    {
        public string text = "";
        public int Count { get; set; }
    }

    private enum Marked
    {
        [Description("first")]
        One,
        Two,
    }

    [Fact]
    public void Numbers_are_read_the_same_way_everywhere()
    {
        // German writes the comma as the decimal sign, so reading by the current culture would not
        // turn "1,234" into 1234.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        // The single & runs all three calls, which the compiler needs to treat all three variables
        // as assigned below.
        Assert.True(
            Util.TryParse("1,234", out int whole) & Util.TryParse("(5)", out long negative) & Util.TryParse(" 1,234.5e1 ", out double real)
        );
        Assert.Equal((1234, -5, 12345), (whole, negative, real));
        Assert.False(Util.TryParse("one", out whole) || Util.TryParse(null, out real));
        // The month comes first: this is 4 March.
        Assert.True(Util.TryParse("03/04/2030", out DateTime date));
        Assert.Equal(new DateTime(2030, 3, 4), date);
    }

    /// <summary>
    /// Case is ignored here, unlike in the equality of tags. Siblings do not match, and the empty
    /// tag is no ancestor of X.
    /// </summary>
    [Theory]
    [
        InlineData("Reddot.Alliance", "reddot.alliance.Store", true),
        InlineData("X.Y", "X.W", false),
        InlineData("", "X", false),
        InlineData("X", "X.Y.Z", true)
    ]
    public void Tags_match_ancestors_and_descendants(string one, string other, bool match)
    {
        var expected = match ? ETagCompareResult.Match : ETagCompareResult.Mismatch;
        Assert.Equal((expected, expected), (((ORVEKGameplayTag)one).CompareWithTag(other), ((ORVEKGameplayTag)other).CompareWithTag(one)));
    }

    [Fact]
    public void Tags_are_cut_and_compared()
    {
        ORVEKGameplayTag tag = "X.Y.Z";
        // The depth is the index of the last part that is kept: 1 keeps two parts, 9 keeps all,
        // and -1 keeps none.
        Assert.Equal(["X.Y", "X.Y.Z", ""], new[] { 1, 9, -1 }.Select(depth => tag.GetSubPath(depth).TagValue));
        Assert.Equal((3, 1), (tag.Depth, new ORVEKGameplayTag().Depth));
        Assert.Equal(tag, new ORVEKGameplayTag("X.Y.Z"));
        Assert.NotEqual(tag, new ORVEKGameplayTag("x.y.z"));
    }

    /// <summary>
    /// Missing members are allowed, but an unknown one such as "error" marks the text as another
    /// kind of answer. The name "count" fits Count despite its case.
    /// </summary>
    [Theory]
    [
        InlineData("""{"text":"a","count":3}""", true),
        InlineData("{}", true),
        InlineData("""{"error":1}""", false),
        InlineData("<html>", false),
        InlineData("", false)
    ]
    public void A_json_answer_of_another_kind_is_refused(string text, bool isAnswer) =>
        Assert.Equal(isAnswer, text.TryParseJson<Answer>(out _));

    [Fact]
    public void Small_helpers_do_what_they_say()
    {
        Assert.Equal([0, 1, 2, 3, 4], Util.RandomIndex(5).Order());
        Assert.Equal("first", Marked.One.GetEnumAttribute<DescriptionAttribute>()?.Description);
        Assert.Null(Marked.Two.GetEnumAttribute<DescriptionAttribute>());
        // The distance is the sum over both axes: 3 + 4.
        Assert.Equal(7, ExtensionMethods.Abs(new(1, 2), new(-2, 6)));

        var open = false;
        var variable = new ConditionalPropertyVariable<int>(() => open, 1);
        Assert.False(variable.Set(2));
        // The second argument forces the value past the closed condition.
        Assert.True(variable.Set(3, true));
        open = true;
        Assert.True(variable.Set(4));
        Assert.Equal(4, variable.Get());
        Assert.False(new ConditionalPropertyVariable<int>(null, 0).Set(1));
        // Parts outside 0 to 1 are clamped, and 0.5 * 255 = 127.5 is cut to 127, which is 7F.
        Assert.Equal("<color=#FF007F00>x</color>", "x".ApplyColorTag(new Color(2, -1, 0.5f, 0)));
    }
}
