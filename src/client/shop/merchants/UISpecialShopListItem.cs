/*
 * Shows one slot of the merchants' shop, either as a lock notice or as a merchant with products.
 * `SetData` may run many times on the same widget, so it first ends what the last call bound to
 * `_shown`. It then matches the server's goods to the table's rows and hands each pair to a
 * `UISpecialShopRewardItem`, along with the merchant's thanks for a purchase.
 */
using DataCenter;
using MerchantRow = DataCenter.BuildingSpecialShop.DataNode;

namespace Verdanth;

/// <summary>One merchant with the products, or a notice of the temple's level that brings a merchant here.</summary>
public sealed class UISpecialShopListItem : UIShopWidget
{
    [Required]
    private UIORVEKButton _btnMerchant;

    [Required]
    private UIBaseItemList _productList;
    private Picture? _imgIcon,
        _imgFrame;
    private SceneObject? _lock,
        _normal;
    private Label? _lockText;

    public void SetData(int templeLevel, MerchantRow? merchant, List<SpecialShopGoods> goods)
    {
        _shown.Clear();
        // A slot for level 12 is locked at temple level 10. While the city's data is null the
        // comparison is false, so only a missing merchant locks the slot.
        var isLocked = merchant is null || MyCharacterContextManager.Instance.MyCityData?.TempleLevel < templeLevel;
        _lock.SetActiveSafe(isLocked);
        _normal.SetActiveSafe(!isLocked);
        _lockText.SetTextSafe(StringUtil.FormatUI("SpecialShop_SlotLockNotice", templeLevel));
        if (isLocked)
            return;
        _imgIcon.ShowSprite(merchant!.UiImagePath, _shown);
        _imgFrame.ShowSprite(merchant.UiFramePath, _shown);
        _btnMerchant.OnClick.Listen(_shown, () => Say(StringTable.GetSpecialShop_NoticeString(merchant.Id)));

        // The server names a product by its position in the merchant's rows, from 1.
        var rows = merchant.RefNodeBy_GoodsId()?.GoodsList ?? [];
        // With 6 rows, the indexes 1 to 6 are kept and 6 reads `rows[5]`; 0 or 7 would fall
        // outside the array, so such goods are left out.
        var products = goods.FindAll(one => one.goodsIndex >= 1 && one.goodsIndex <= rows.Length);
        _productList.AddOrUpdateItems<UISpecialShopRewardItem>(
            products.Count,
            (i, item) =>
                item.SetData(
                    merchant.TemplateId,
                    products[i],
                    rows[products[i].goodsIndex - 1],
                    () => Say(StringTable.GetSpecialShop_ThankString(merchant.Id))
                )
        );
    }

    private void Say(string? words) =>
        UITooltip.ShowTooltip<UITooltipTextOnly>("ToolTip_SpecialShop", _btnMerchant.Owner, tooltip => tooltip.SetText(words));
}
