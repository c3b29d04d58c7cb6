/*
 * Lets the player choose how many of one store item to buy, and pays for them. SetData picks the
 * goods and resets the amount; changes of the amount or of the player's resources set the cost
 * again, and changes of items refresh the owned count. Purchase hands the cost to StorePrice,
 * whose callback sends the order to the server.
 */
namespace Verdanth;

/// <summary>The chosen goods of the store: how many the player has, how many to buy, and the button that pays.</summary>
public sealed class UIItemPurchaseAmountControl : UIItemAmountControl
{
    [Required]
    private UIStuffIcon _stuffIcon;

    [Required]
    private UICostButtonWidget _costButton;
    private Label? _itemHaveAmountText;

    private DataCenter.StoreNormal.DataNode? _goods;

    public override long UpperLimitAmount => 9999;

    /// <summary>
    /// A price of 50 and an amount of 3 give 150; before any goods are set it is 0.
    /// </summary>
    private long PurchaseCost => (_goods?.CostNode.StuffAmount ?? 0) * Amount;

    public void SetData(DataCenter.StoreNormal.DataNode goods)
    {
        // Must be set first, because the cost and the owned count are both worked out from this
        // field.
        _goods = goods;
        _stuffIcon.SetDataByStoreNormal(goods).Apply();
        var item = DataCenter.DataContext.Tables.ItemNormal.GetDataNode(goods.GoodsNode.StuffId);
        // Set on each change of goods, so a refusal from the goods before does not stay; goods
        // without an item row have none.
        _costButton.Button.Refusal = item is null ? null : InventoryManager.WhyUseless(item);
        SetAmount(1);
        UpdateItemHaveAmount();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _costButton.Button.OnClick.Listen(_disposables, Purchase);
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => UpdatePurchaseCost()).EndWith(_disposables);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => UpdateItemHaveAmount());
    }

    protected override void OnUpdatedAmount()
    {
        base.OnUpdatedAmount();
        UpdatePurchaseCost();
    }

    private void UpdatePurchaseCost()
    {
        if (_goods?.CostNode is { } cost)
            _costButton.SetCost(new(cost.StuffType, cost.StuffId, PurchaseCost, UIStuffIconContextParams.UseColorOnly));
    }

    private void UpdateItemHaveAmount() =>
        _itemHaveAmountText.SetTextSafe(
            StringUtil.FormatUI("ItemOwned", InventoryManager.Instance.GetItemHaveAmount(_goods?.Id ?? "").ToThousandSeperated())
        );

    private void Purchase()
    {
        if (_goods is not { } goods)
            return;
        // Copied together with the goods, so the order matches the cost worked out now even if the
        // player changes the choice before the callback runs.
        var amount = Amount;
        StorePrice.Pay(goods.CostNode.StuffType, goods.CostNode.StuffId, PurchaseCost, () => PurchaseInternal(goods, amount).Forget());
    }

    private async Task PurchaseInternal(DataCenter.StoreNormal.DataNode goods, long amount)
    {
        // The purchase is shown only after the request reports success.
        if (await InventoryManager.RequestStoreBuy(goods, amount))
            _stuffIcon.ShowPurchased(new(EStuffType.Item, goods.Id, amount));
    }
}
