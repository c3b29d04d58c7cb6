namespace Verdanth;

/// <summary>Finds those of the player's own hourglasses that shorten a job without wasting any of their time.</summary>
public static class FittingHourglasses
{
    /// <summary>
    /// Returns which hourglasses to use, and how many of each, to take off at most `seconds`. The longest come first; of equally long ones,
    /// those for only one kind of job.
    /// </summary>
    public static List<(ItemNormal Item, int Count)> Find(IEnumerable<ItemNormal> items, long seconds)
    {
        List<(ItemNormal, int)> fitting = [];
        var left = seconds;
        var own = items.Where(static item => item is { IsOwnItem: true, SelectRewardTarget: null });
        foreach (var item in own.OrderByDescending(SecondsOf).ThenBy(static item => IsForAnyWork(item)))
        {
            var stock = InventoryManager.Instance.GetItem(item.ItemObjectId)?.Amount ?? 0;
            var count = SecondsOf(item) > 0 ? UIItemUsePopupBase.CalcFinalResonableAmount(item, left / SecondsOf(item), stock) : 0;
            if (count > 0)
                fitting.Add((item, (int)count));
            left -= count * SecondsOf(item);
        }
        return fitting;

        static bool IsForAnyWork(ItemNormal item) => item.Content.AccelerateInfoNode?.AccelerateType == EItemAccelerateType.All;
    }

    public static TimeSpan TimeOf(List<(ItemNormal Item, int Count)> hourglasses) =>
        TimeSpan.FromSeconds(hourglasses.Sum(static one => one.Count * SecondsOf(one.Item)));

    public static long SecondsOf(ItemNormal item) => item.Content.AccelerateInfoNode?.AccelerateTime ?? 0;
}
