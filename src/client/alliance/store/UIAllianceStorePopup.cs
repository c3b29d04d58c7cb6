/*
 * Supplies the buying side of the goods window, where the stock is the limit and the base class
 * handles selection, cost and confirmation. It adds a button that leads to the stocking window,
 * shown only to players with the authority for it and updated when a member changes.
 */
using DataCenter;
using GoodsRow = DataCenter.AllianceStore.DataNode;

namespace Verdanth;

/// <summary>The window in which members buy from the alliance's store with their own credit.</summary>
public sealed class UIAllianceStorePopup : UIAllianceGoodsPopupBase
{
    private UIORVEKButton? _goodsAddPopupButton;

    [RowOf("UIToast")]
    protected override string LackToast => "ServerError_FailedInsufficientCurrency";

    protected override UIStuffUseNoticePopup.OptionType? Question =>
        StuffUseNoticeUtil.CanNoticeAllianceStorePurchageCheck()
            ? UIStuffUseNoticePopup.OptionType.DoNotNoticeAllianceStorePurchageCheck
            : null;

    protected override IStuff PriceOf(GoodsRow goods) => goods.PurchaseCostNode;

    /// <summary>
    /// Limited by the stock alone, not by what the player can pay; a price that is too high is
    /// caught on ordering and answered with LackToast.
    /// </summary>
    protected override long MostOf(GoodsRow goods) => StockOf(goods);

    /// <summary>
    /// Counts what the player already has of the article; the alliance's stock is shown in the list
    /// rows.
    /// </summary>
    protected override string CountTextOf(GoodsRow goods) =>
        StringUtil.FormatUI(
            "InventoryItemCount",
            StuffUtil.GetAmount(goods.GoodsNode.StuffType, goods.GoodsNode.StuffId).ToThousandSeperated()
        );

    protected override async Task Send(GoodsRow goods, int amount)
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_STORE_GOODS_BUY>(
            new CS_ALLIANCE_STORE_GOODS_BUY { templateId = goods.TemplateId, amount = amount }
        );
        // Without success there is no toast here, but the base class reloads the goods in either
        // case.
        if (reply?.result == EResultCS.Success)
            Toast("Success_AllianceStorePurchase");
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Alliance.OnChangeMemberEvent.Listen(_disposables, _ => ShowGoodsAddButton());
        OnClick(_goodsAddPopupButton, OnGoodsAddClicked);
        ShowGoodsAddButton();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // Runs after the base class has released its own things, and is skipped while IsExiting is
        // set.
        if (!IsExiting)
            Alliance.CloseAllianceStorePopup();
    }

    private void ShowGoodsAddButton() => _goodsAddPopupButton.SetActiveSafe(Alliance.May(EAllianceAuthority.AllianceStoreAddGoods));

    private static void OnGoodsAddClicked()
    {
        // Checked again on the tap, because the button's visibility is only as recent as the last
        // member event.
        if (Alliance.May(EAllianceAuthority.AllianceStoreAddGoods))
            Alliance.OpenAllianceStoreGoodsAddPopup().Forget();
        else
            Toast("ServerError_FailedAddAllianceStoreGoodsNoAuthorityMember");
    }
}
