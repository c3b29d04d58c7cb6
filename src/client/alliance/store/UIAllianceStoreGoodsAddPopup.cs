/*
 * Supplies the stocking side of the goods window: the price, the limit, the texts and the request.
 * The base class checks the price, asks the question and calls Send, then reloads the list of
 * goods. The history tab is handled here alone, by ShowPage, which requests the log anew each time
 * that tab is clicked.
 */
using DataCenter;
using GoodsRow = DataCenter.AllianceStore.DataNode;

namespace Verdanth;

/// <summary>
/// The window in which officers stock the alliance's store, paid from the alliance's credit. A second tab shows who has stocked what.
/// </summary>
public sealed class UIAllianceStoreGoodsAddPopup : UIAllianceGoodsPopupBase
{
    [Required]
    private UIScrollListView _logList;
    private UITab? _tab;
    private SceneObject? _goodsPage,
        _donotHaveLogs;

    [RowOf("UIToast")]
    protected override string LackToast => "ServerError_FailedAddAllianceStoreGoods_NotEnoughAllianceCredit";

    protected override UIStuffUseNoticePopup.OptionType? Question =>
        StuffUseNoticeUtil.CanNoticeAllianceStoreAddGoodsCheck()
            ? UIStuffUseNoticePopup.OptionType.DoNotNoticeAllianceStoreAddGoodsCheck
            : null;

    protected override IStuff PriceOf(GoodsRow goods) => goods.StockCostNode;

    /// <summary>
    /// The room left below the ceiling: with a ceiling of 100 and a stock of 30, 70 can be added.
    /// At 0 or less the base class hides the amount control and the button.
    /// </summary>
    protected override long MostOf(GoodsRow goods) => EAllianceSetting.AllianceStoreStockMaxCount.GetNodeValue() - StockOf(goods);

    protected override string CountTextOf(GoodsRow goods) =>
        StringUtil.FormatUI("AllianceStoreItemCount", StockOf(goods).ToThousandSeperated());

    protected override async Task Send(GoodsRow goods, int amount)
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_STORE_GOODS_STOCK>(
            new CS_ALLIANCE_STORE_GOODS_STOCK { templateId = goods.TemplateId, amount = amount }
        );
        if (reply?.result != EResultCS.Success)
            return;
        Toast("Success_AddAllianceStoreGoods");
        // Stocking is paid from the alliance's credit, so the amounts are requested again; the
        // stock itself is reloaded by the base class after Send.
        await Alliance.RequestSyncAllianceCurrency();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _tab.OnTabClickSafe(tab => ShowPage(isHistory: tab == 1).Forget()).EndWith(_disposables);
        ShowPage(isHistory: false).Forget();
    }

    private async Task ShowPage(bool isHistory)
    {
        // The pages switch before the request, so the tab reacts at once and the log follows with
        // the reply.
        _goodsPage.SetActiveSafe(!isHistory);
        _logList.SetActiveSafe(isHistory);
        // The order of the tests matters: the goods page returns before any request is sent, and
        // whether the window is still open is only asked after the wait.
        if (!isHistory || !await Alliance.RequestStockLog() || !IsStillOpen)
            return;
        _donotHaveLogs.SetActiveSafe(Alliance.StoreStockLogList.Count == 0);
        _logList.Show<UIAllianceLogItem, AllianceStoreGoodsStockLog>(
            [.. Alliance.StoreStockLogList],
            static (row, log) => row.SetData(log)
        );
    }
}
