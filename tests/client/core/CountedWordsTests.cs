/*
 * Checks that words in brackets take the singular only for exactly 1. Digits inside a colour tag
 * don't count, while 11, 2,001 and 1.1 take the plural.
 */
using Xunit;

namespace Verdanth.Tests;

public class CountedWordsTests
{
    [Theory]
    [InlineData("{0} soldier(|s) (is|are) back", "1", "1 soldier is back")]
    [InlineData("{0} soldier(|s) (is|are) back", "2,001", "2,001 soldiers are back")]
    [InlineData("{0} star(|s)", "11", "11 stars")]
    [InlineData("{0} star(|s)", "<color=#101010>1</color>", "<color=#101010>1</color> star")]
    [InlineData("{0} day(|s)", "1.1", "1.1 days")]
    public void A_word_agrees_with_the_number_before_it(string format, string number, string text) =>
        Assert.Equal(text, StringUtil.SafeFormat(format, number));
}
