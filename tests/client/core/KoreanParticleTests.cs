/*
 * Checks that StringUtil.SafeFormat replaces a paired Korean particle with the form that fits the
 * final sound of the inserted word.
 */
using Xunit;

namespace Verdanth.Tests;

public class KoreanParticleTests
{
    /// <summary>
    /// Brackets, tags and "~" are passed over to find that sound: "요새(2)" is judged by its 2, while
    /// "~+~" offers none and gets "가".
    /// </summary>
    [Theory]
    [InlineData("{0}을(를) 놓았습니다", "돌길", "돌길을 놓았습니다")]
    [InlineData("{0}을(를) 놓았습니다", "나무", "나무를 놓았습니다")]
    [InlineData("{0}(으)로", "돌길", "돌길로")]
    [InlineData("{0}(으)로", "3", "3으로")]
    [InlineData("요새({0})이(가)", "2", "요새(2)가")]
    [InlineData("{0}은(는)", "<color=red>신전</color>", "<color=red>신전</color>은")]
    [InlineData("{0}이(가)", "루나~", "루나~가")]
    [InlineData("[{0}]이(가)", "~+~", "[~+~]가")]
    [InlineData("[{0}]이(가)", "ELK", "[ELK]가")]
    [InlineData("{0}이(가)", "OldOsric", "OldOsric이")]
    [InlineData("{0}이(가)", "SlyRurik", "SlyRurik이")]
    public void A_particle_suits_the_word_that_is_filled_in(string format, string word, string text) =>
        Assert.Equal(text, StringUtil.SafeFormat(format, word));
}
