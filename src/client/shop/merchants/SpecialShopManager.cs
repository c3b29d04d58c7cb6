using DataCenter;
using MerchantRow = DataCenter.BuildingSpecialShop.DataNode;

namespace Verdanth;

/// <summary>The travelling merchants: which of them are in town, what they sell, and when they leave.</summary>
public sealed class SpecialShopManager : VanillaSingleton<SpecialShopManager>
{
    private readonly OrderedDictionary<int, List<SpecialShopGoods>> _specialShopDatas = [];
    private readonly Lifetime _visit = new();
    private bool _needShowToast = true;

    /// <summary>Raised when new goods have come, or when the merchants have left.</summary>
    public Signal OnUpdatedSpecialShop { get; } = new();
    public Signal OnClosedSpecialShop { get; } = new();

    /// <summary>
    /// The merchant with the highest `Order`, whose face is shown in the balloon over the merchants' tent; null before their first visit.
    /// </summary>
    public MerchantRow? MainNpcDataNode { get; private set; }
    public DateTime CloseTime { get; private set; }

    /// <summary>How many times the player has had the goods replaced since the merchants came.</summary>
    public int ResetCount { get; private set; }

    /// <summary>The merchants' goods by the merchant's template id, in the server's order.</summary>
    public IReadOnlyList<KeyValuePair<int, List<SpecialShopGoods>>> SpecialShopDatas => _specialShopDatas;

    public bool IsOpenSpecialShop => CloseTime > TimeUtil.Now;

    public override void Start() => _visit.EndWith(Disposables);

    public void OnUpdateSpecialShop(SC_SPECIAL_SHOP_FULL_LIST message)
    {
        if (message.specialShopDatas is not { Count: > 0 } merchants)
            return;
        ResetCount = message.resetCount;
        CloseTime = message.startTime.AddMilliseconds(EGeneralSetting.SpecialShopDuration.GetNodeValue());
        _specialShopDatas.Clear();
        foreach (var merchant in merchants)
            _specialShopDatas[merchant.templateId] = merchant.specialShopGoods;
        MainNpcDataNode = _specialShopDatas
            .Keys.Select(DataContext.Tables.BuildingSpecialShop.GetDataNodeByIndex)
            .MaxBy(static row => row?.Order);
        if (_needShowToast)
            UIToastManager.Instance.ShowToast("SpecialShopOpenNotice");
        _needShowToast = false;
        _visit.Clear();
        _visit.Run(CloseSpecialShop);
        OnUpdatedSpecialShop.Raise();
    }

    public void ProductPurchaseCompleted(int merchantTemplateId, int indexId)
    {
        foreach (var goods in _specialShopDatas.GetValueOrDefault(merchantTemplateId) ?? [])
            goods.isSoldout |= goods.indexId == indexId;
    }

    // Ends the merchants' visit when its time is up by the server's clock: the device's timers stand still while it sleeps.
    private async Task CloseSpecialShop(CancellationToken token)
    {
        await Wait.Until(() => !IsOpenSpecialShop, token);
        _needShowToast = true;
        CloseTime = default;
        OnUpdatedSpecialShop.Raise();
        OnClosedSpecialShop.Raise();
    }
}
