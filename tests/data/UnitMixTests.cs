/*
 * Checks the factors with which armies of one kind strike another. Each army is made of a single
 * kind, so a factor shows the effect of that pairing alone.
 */
using DataCenter;
using NetworkMessage;
using Xunit;
using static NetworkMessage.EUnitCategory;

namespace Tests.Data;

/// <summary>Who beats whom, as the training windows say.</summary>
public class UnitMixTests
{
    /// <summary>
    /// The four arguments are shares in the order infantry, archery, cavalry, siege; the chosen
    /// kind gets the whole.
    /// </summary>
    private static UnitMix Only(EUnitCategory kind) =>
        new(kind == Infantry ? 1 : 0, kind == Archery ? 1 : 0, kind == Cavalry ? 1 : 0, kind == Siege ? 1 : 0);

    [Theory]
    [InlineData(Infantry, Cavalry)]
    [InlineData(Cavalry, Archery)]
    [InlineData(Archery, Infantry)]
    public void Each_kind_strikes_one_harder_is_struck_more_weakly_and_is_what_that_one_fears(EUnitCategory winner, EUnitCategory loser)
    {
        // Ranges leave room for balancing the numbers, while equal kinds must give exactly 1.
        Assert.InRange(Only(winner).GetForceAgainst(Only(loser)), 1.2, 1.4);
        Assert.InRange(Only(loser).GetForceAgainst(Only(winner)), 0.7, 0.85);
        Assert.Equal(1, Only(winner).GetForceAgainst(Only(winner)));
        Assert.Equal(winner, Only(loser).Weakness);
    }

    [Fact]
    public void No_kind_is_named_against_an_even_mixture() => Assert.Null(new UnitMix(0.25, 0.25, 0.25, 0.25).Weakness);

    [Fact]
    public void Engines_strike_harder_at_walls_only()
    {
        Assert.Equal(1, Only(Siege).GetForceAgainst(Only(Infantry)));
        Assert.True(Only(Siege).GetForceAgainst(Only(Infantry), areWalled: true) > 1.5);
        // Walls alone change nothing for infantry; the bonus needs siege engines among those who
        // strike.
        Assert.Equal(1, Only(Infantry).GetForceAgainst(Only(Infantry), areWalled: true));
    }
}
