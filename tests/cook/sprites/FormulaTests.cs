/*
 * Fills formulas in braces with a fixed set of variables and compares the text, or expects a
 * FormatException. The tests only read the shared variables.
 */
using Cook.Sprites;
using Xunit;

namespace Tests.Cook.Sprites;

public class FormulaTests
{
    private static readonly Variables Known = new();

    static FormulaTests()
    {
        foreach (
            var (name, value) in (ReadOnlySpan<(string, string)>)
                [("w", "3"), ("cell", "40"), ("roof", "#c86a4a"), ("order", "2"), ("kind", "hut")]
        )
            Known.Set(name, value);
    }

    /// <summary>
    /// 10 - 2 - 3 gives 5 because subtraction goes from the left. A false condition gives 0, and
    /// pick counts from 1, so order 2 takes 'b'. Shading #8af by 50 halves 88, aa and ff to 44, 55
    /// and 80. With a cell of 40, iso(1, 0) goes 20 across and 10 down; in iso(0, 2, 1) the third
    /// number lifts the point from 20 to 0.
    /// </summary>
    [Theory]
    [InlineData("M{w * 2 + 1},{-w}", "M7,-3")]
    [InlineData("{(1 + w) / 8}", "0.5")]
    [InlineData("{10 - 2 - 3}", "5")]
    [InlineData("{order}", "2")]
    [InlineData("{w > 2 and kind == 'hut' ? roof : '#000'}", "#c86a4a")]
    [InlineData("{w >= 4 or order != 2}", "0")]
    [InlineData("{pick(order, 'a', 'b')}{max(1, w, 2)}", "b3")]
    [InlineData("{right(roof)} {top('#f00')} {shade(#8af, 50)}", "#944e37 #ff0000 #445580")]
    [InlineData("{mix(#000000, #ffffff, 50)}", "#808080")]
    [InlineData("{iso(1, 0)} {iso(0, 2, 1)}", "20,10 -40,0")]
    public void Braces_are_filled(string text, string filled) => Assert.Equal(filled, Formula.Fill(text, Known));

    /// <summary>
    /// Throws accepts exactly FormatException, so an index or cast error from, say, pick(3, 1, 2)
    /// with its two choices would fail the test.
    /// </summary>
    [Theory]
    [InlineData("{w")]
    [InlineData("{w +}")]
    [InlineData("{w w}")]
    [InlineData("{roof * 2}")]
    [InlineData("{shade(w, 10)}")]
    [InlineData("{pick(3, 1, 2)}")]
    [InlineData("{sine(3)}")]
    [InlineData("{missing}")]
    [InlineData("{'open}")]
    public void A_wrong_formula_is_refused(string text) => Assert.Throws<FormatException>(() => Formula.Fill(text, Known));
}
