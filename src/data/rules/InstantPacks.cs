namespace DataCenter;

/// <summary>
/// What it costs in gems to get something at once. Whatever is missing is bought in the store's packs, in the cheapest way. Client and
/// servers both use it.
/// </summary>
public static class InstantPacks
{
    /// <summary>The price of something that can't be bought. A sum with such a part is `NotForSale`, too.</summary>
    public const long NotForSale = long.MaxValue;

    /// <summary>One or several packs of the store: how much they hold, and what they cost in gems.</summary>
    public readonly record struct Pack(long Amount, long Gems);

    public static long PriceOfTime(DataTables tables, long seconds) =>
        Cheapest(seconds, Packs(tables, ENormalStoreCategory.Accelerate, static item => item.AccelerateInfoNode?.AccelerateTime ?? 0)).Gems;

    public static long PriceOfCurrency(DataTables tables, string currency, long lack) => PacksOfCurrency(tables, currency, lack).Gems;

    /// <summary>Returns the packs that are bought for this lack, which mostly hold a little more.</summary>
    public static Pack PacksOfCurrency(DataTables tables, string currency, long lack) =>
        Cheapest(
            lack,
            Packs(
                tables,
                ENormalStoreCategory.Resource,
                item => item.RewardTypeInfoNode?.StuffId == currency ? item.RewardTypeInfoNode.StuffAmount : 0
            )
        );

    public static long PriceOfItem(DataTables tables, string item, long lack)
    {
        if (lack <= 0)
            return 0;

        return tables.StoreNormal.GetDataNode(item) is { CostNode: { InstantUse: true } cost } ? Times(lack, cost.StuffAmount) : NotForSale;
    }

    public static long Sum(long one, long other) => one > NotForSale - other ? NotForSale : one + other;

    private static List<Pack> Packs(DataTables tables, ENormalStoreCategory category, Func<ItemNormal.DataNode, long> amount)
    {
        List<Pack> packs = [];
        foreach (var row in tables.StoreNormal.DataList)
            if (
                row.Category == category
                && row.CostNode.InstantUse == true
                && tables.ItemNormal.GetDataNode(row.GoodsNode.StuffId) is { } item
                && amount(item) is > 0 and var one
            )
                packs.Add(new Pack(one, row.CostNode.StuffAmount));
        return packs;
    }

    // The table `StoreNormal` must list the packs from small to large: nothing sorts them. Each try buys as many of the largest packs as
    // fit, then of the next smaller ones, down to the pack `last`, which covers the rest.
    private static Pack Cheapest(long need, List<Pack> packs)
    {
        if (need <= 0)
            return default;
        var best = new Pack(0, NotForSale);
        for (var last = packs.Count - 1; last >= 0; last--)
        {
            var (gems, rest) = (0L, need);
            for (var i = packs.Count - 1; i >= last && rest > 0; i--)
            {
                var count = i == last ? (rest + packs[i].Amount - 1) / packs[i].Amount : rest / packs[i].Amount;
                gems = Sum(gems, Times(count, packs[i].Gems));
                rest -= count * packs[i].Amount;
            }
            if (gems < best.Gems)
                best = new Pack(need - rest, gems);
        }
        return best;
    }

    private static long Times(long count, long gems) => gems > 0 && count > NotForSale / gems ? NotForSale : count * gems;
}
