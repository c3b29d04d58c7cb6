/*
 * Checks what an AssistLoad lets the player choose and what arrives after tax. Food goes in first
 * to use up room, then the wish for wood is cut.
 */
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests how many goods fit into a carriage for an ally.</summary>
public sealed class AssistLoadTests
{
    /// <summary>
    /// At a tax of 20, 1001 wood arrive as 801, since 800.8 counts as a whole unit more. Room for
    /// 1000 admits 1250, of which 1000 arrive.
    /// </summary>
    [Theory]
    [InlineData(20, 10_000, 0, 1001, 6000, 1001, 801)]
    [InlineData(20, 1000, 0, 2000, 6000, 1250, 1000)]
    [InlineData(0, 1000, 700, 500, 6000, 300, 1000)]
    [InlineData(0, 10_000, 0, 9000, 6000, 6000, 6000)]
    [InlineData(0, 1000, 700, -5, 6000, 0, 700)]
    [InlineData(100, 1000, 0, 500, 6000, 0, 0)]
    [InlineData(10, 900_000_000, 0, 100_000_001, 200_000_000, 100_000_001, 90_000_001)]
    public void A_wish_is_cut_to_what_is_spare_and_what_arrives(
        int tax,
        long capacity,
        long food,
        long wish,
        long spare,
        long chosen,
        long carried
    )
    {
        var load = new AssistLoad { TaxRate = tax, Capacity = capacity };
        load.Choose(ECurrencyType.Food, food, food);
        load.Choose(ECurrencyType.Wood, wish, spare);
        Assert.Equal((chosen, carried), (load[ECurrencyType.Wood], load.Carried));
    }
}
