namespace Verdanth;

/// <summary>What a tap on an item in the resupply window does, and how many more of the item are offered then.</summary>
public sealed partial class UIResupplyMainPopup
{
    protected override void OnItemUseClicked(ClickedEventData click)
    {
        if (_selected is not { } entry)
            return;
        if (click.Item.IsOwnItem)
            UseOne(click, entry).Forget();
        else if (click.Item.Row.ItemType == EItemType.Material)
            GemButton.Spend(click.Item.Price, () => BuyOne(click, entry).Forget());
        else
            GemButton.Spend(click.Item.Price, () => UseItems(click, 1).Forget());
    }

    // Returns how much currency one pack holds; 0 for other items.
    private static long YieldOf(ItemNormal item) =>
        item.Content.RewardTypeInfoNode is { StuffType: EStuffType.Currency } reward ? reward.StuffAmount : 0;

    private async Task UseOne(ClickedEventData click, ResupplyDataParam entry)
    {
        if (!await UseItems(click, 1) || entry != _selected)
            return;
        var yield = Math.Max(1, YieldOf(click.Item));
        var wish = _hasTargetAmount ? (entry.Missing + yield - 1) / yield : long.MaxValue;
        OfferMore(click, wish, count => UseItems(click, count).Forget());
    }

    // Uses packs. Their currency flies to its counter, which keeps the old number until then.
    private static async Task<bool> UseItems(ClickedEventData click, long count)
    {
        if (click.Item.Content.RewardTypeInfoNode is not { } reward || StuffUtil.FindCurrency(reward.StuffId) is not { } currency)
            return false;
        using var held = TrailEffectManager.Instance.LockCurrencyAmountText(currency.Id);
        if (!await InventoryManager.Instance.UsePack(click.Item, count))
            return false;
        click.Icon.OrNull()?.PlayCurrencyTrailEffectFromItem(reward.StuffId, reward.StuffAmount * count);
        return true;
    }

    private async Task BuyOne(ClickedEventData click, ResupplyDataParam entry)
    {
        if (click.Item.Goods is { } goods && await InventoryManager.RequestStoreBuy(goods, 1))
            OfferMore(click, entry.Missing, offered => BuyMore(goods, Math.Min(offered, entry.Missing)));
    }

    // Asks no question: the player has just agreed to this price in the tooltip that offered more.
    private static void BuyMore(DataCenter.StoreNormal.DataNode goods, long count)
    {
        if (count > 0 && !GemButton.TellLack(goods.CostNode.StuffAmount * count))
            InventoryManager.RequestStoreBuy(goods, count).Forget();
    }
}
