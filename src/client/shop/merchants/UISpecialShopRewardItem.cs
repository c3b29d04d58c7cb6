/*
 * Shows one product and buys it. `Purchase` sends the request, records the sale in
 * `SpecialShopManager`, which sets the flag on the shared goods object, and then redraws the stock
 * from that flag.
 */
using GoodsRow = DataCenter.BuildingSpecialShop.GoodsNode;

namespace Verdanth;

/// <summary>One product of a merchant. It is sold once.</summary>
public sealed class UISpecialShopRewardItem : UIStoreProduct
{
    private SpecialShopGoods? _product;

    public void SetData(int merchantTemplateId, SpecialShopGoods product, GoodsRow row, Action thank)
    {
        _product = product;
        ShowProduct(
            new(row.CostType, row.CostId, row.CostAmount),
            row.DiscountRatio,
            () => Purchase(merchantTemplateId, product, row, thank).Forget()
        );
        _goodsIcon.SetData(row, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        _nameText.SetTextSafe(_goodsIcon.StuffName);
        ShowStock();
    }

    private void ShowStock()
    {
        // Reads the field and not the product just bought, because `SetData` may have given the
        // widget another product while a purchase awaited its reply.
        _soldOut.SetActiveSafe(_product!.isSoldout);
        _costButton.SetActiveSafe(!_product.isSoldout);
    }

    private async Task Purchase(int merchantTemplateId, SpecialShopGoods product, GoodsRow row, Action thank)
    {
        var request = new CS_SPECIAL_SHOP_PURCHASE
        {
            templateId = merchantTemplateId,
            goodsIndex = row.Index,
            indexId = product.indexId,
        };
        // A missing reply counts as a failure, like any result but success: the product stays on
        // sale and no thanks are said.
        if (
            await NetworkManager.Instance.Send<SC_SPECIAL_SHOP_PURCHASE>(request, waitForPrevPacketResponse: true)
            is not { result: EResultCS.Success }
        )
            return;
        // Comes before the check for closing, so that the sale is recorded even if the player has
        // left the shop meanwhile.
        SpecialShopManager.Instance.ProductPurchaseCompleted(merchantTemplateId, product.indexId);
        _goodsIcon.ShowPurchased(new(row));
        if (IsClosingOrClosed)
            return;
        ShowStock();
        thank();
    }
}
