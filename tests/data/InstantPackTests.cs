using DataCenter;
using Xunit;

namespace Tests.Data;

/// <summary>What is bought "at once" takes the cheapest packs, by the store's own rows.</summary>
[Collection(nameof(DataContext))]
public sealed class InstantPackTests
{
    private readonly DataTables _tables = new();

    public InstantPackTests() =>
        Assert.True(_tables.InitializeWithCustomLoader(SheetFolder.Content, out var faults), string.Join('\n', faults));

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 1_000, 8)] // the smallest pack
    [InlineData(22_500, 23_000, 144)] // two of 10,000 and three of 1,000
    [InlineData(99_000, 100_000, 350)] // one of 100,000 is cheaper than what just suffices
    public void Food_is_bought_in_the_cheapest_packs(long lack, long bought, long gems) =>
        Assert.Equal(new InstantPacks.Pack(bought, gems), InstantPacks.PacksOfCurrency(_tables, "Food", lack));

    [Theory]
    [InlineData(7, 2)]
    [InlineData(40, 4)]
    [InlineData(60, 5)]
    [InlineData(3600, 150)]
    public void The_last_moments_of_work_cost_less_than_a_minute(long seconds, long gems) =>
        Assert.Equal(gems, InstantPacks.PriceOfTime(_tables, seconds));

    [Fact]
    public void What_no_pack_holds_has_no_price_however_it_is_summed()
    {
        Assert.Equal(0, InstantPacks.PriceOfCurrency(_tables, "IndividualCredit", 0));
        var none = InstantPacks.PriceOfCurrency(_tables, "IndividualCredit", 1);
        Assert.Equal(InstantPacks.NotForSale, none);
        Assert.Equal(InstantPacks.NotForSale, InstantPacks.Sum(none, InstantPacks.Sum(none, 5)));
    }
}
