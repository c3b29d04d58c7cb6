/*
 * Shows one product and carries out its purchase. SetData gives ShowProduct a purchase of one, to
 * run once StorePrice.Pay lets it through. Purchase sends the request, adds the amount to the
 * counts in VipInfo and redraws the stock. A first purchase then leads to OfferMore, whose own
 * purchase makes no further offer, so the chain ends there.
 */
using DataCenter;
using GoodsRow = DataCenter.StoreVip.DataNode;

namespace Verdanth;

/// <summary>One product of the VIP store. After a purchase, a tooltip offers to buy the rest of the week's stock.</summary>
public sealed class UIVipPopupStoreVipItem : UIStoreProduct
{
    private Picture? _discountImage;
    private Label? _remainText,
        _levelLimitText;
    private SceneObject? _lock;

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    public void SetData(GoodsRow row)
    {
        var cost = row.CostNode;
        // Must come before anything else is bound to `_shown`, because ShowProduct empties it and
        // would drop the discount image set below.
        ShowProduct(new(cost), cost.Discount, () => Purchase(row, 1, offersMore: true).Forget());
        Owner.Name = row.Id;
        _goodsIcon.SetDataByStoreVip(row, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        _discountImage.ShowSprite(row.ImagePath, _shown);
        _nameText.SetTextSafe(StringTable.GetItemNameString(row.GoodsNode.StuffId));
        _levelLimitText.SetTextSafe(StringUtil.FormatUI("VipStoreLevel", row.VipLevel));
        UpdateData(row);
    }

    /// <summary>
    /// With a StuffAmount of 5 and 2 bought this week, 3 are left. A count above the limit gives 0,
    /// not a negative stock.
    /// </summary>
    private static int StockOf(GoodsRow row) => Math.Max(0, row.StuffAmount - Vip.GetPurchaseCount(row.TemplateId));

    private void UpdateData(GoodsRow row)
    {
        // The lock goes first: a locked product shows neither the sold-out mark nor the price
        // button, whatever its stock. An unlocked one shows exactly one of the two.
        var isLocked = Vip.VipLevel < row.VipLevel;
        _lock.SetActiveSafe(isLocked);
        _soldOut.SetActiveSafe(!isLocked && StockOf(row) == 0);
        _costButton.SetActiveSafe(!isLocked && StockOf(row) > 0);
        _remainText.SetTextSafe(StringUtil.FormatUI("VipStoreStuffAmount", StockOf(row)));
    }

    private async Task Purchase(GoodsRow row, int amount, bool offersMore)
    {
        var request = new CS_VIP_STORE_PURCHASE { templateId = row.TemplateId, amount = amount };
        if (await NetworkManager.Instance.Send<SC_VIP_STORE_PURCHASE>(request) is not { result: EResultCS.Success })
            return;
        // Recorded before the check for a closed window, because the sale has been made and
        // VipInfo is shared beyond this window.
        Vip.AddPurchaseCount(row.TemplateId, amount);
        _goodsIcon.ShowPurchased(new(row.GoodsNode.StuffType, row.GoodsNode.StuffId, amount));
        if (IsClosingOrClosed)
            return;
        UpdateData(row);
        if (offersMore)
            OfferMore(row);
    }

    // Offers the rest of the stock in a tooltip. The tooltip names the price, so no other question follows.
    private void OfferMore(GoodsRow row)
    {
        // The stock already reflects the purchase just made. With 7 left and an AmountSelectMax of
        // 5, the offer is for 5; with none left, there is no offer.
        var amount = Math.Min(StockOf(row), EGeneralSetting.AmountSelectMax.GetNodeValue());
        if (amount <= 0)
            return;
        // The cast makes the multiplication run in long: a price of 1,000,000 times 3,000 is
        // 3,000,000,000, more than an int can hold.
        var (cost, price) = (row.CostNode, (long)row.CostNode.StuffAmount * amount);
        var text = StringUtil.FormatUI(
            "VipStoreBuyMore",
            amount,
            price.ToThousandSeperated(),
            StuffUtil.GetName(cost.StuffType, cost.StuffId)
        );
        UITooltip.ShowTooltip<UITooltipAmountSelect>("ToolTip_VipStoreAmount", _costButton.Owner, tooltip => tooltip.SetData(text, Buy));

        void Buy()
        {
            // This purchase doesn't pass through StorePrice.Pay, so the full price is checked
            // here. When OpenForLack returns true, no request is sent.
            if (!ResupplyUtil.OpenForLack([(cost.StuffType, cost.StuffId, price)]))
                Purchase(row, amount, offersMore: false).Forget();
        }
    }
}
