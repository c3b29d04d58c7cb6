/*
 * Keeps the alliance's currency amounts, its store goods, two logs and the player's daily credit.
 * Requests are sent here, and the `OnSC_` handlers store what comes back and raise the signals;
 * only the stock log is merged by its own request. Each change of the goods ends in
 * `OnGoodsChanged`, which saves them on the device so that the next session can tell which amounts
 * have grown. `ResetAlliance` empties the alliance's part through `ClearTreasury`.
 */
using DataCenter;

namespace Verdanth;

// The alliance's currencies and store, their logs, and the credit that the player has earned today.
public sealed partial class AllianceManager
{
    /// <summary>
    /// Filled once with an entry for each type except `Count`. Later code changes only the `Amount`
    /// of these objects and never replaces them, so a reference to one stays current. Two enum
    /// names with the same number would make `ToDictionary` throw.
    /// </summary>
    private readonly Dictionary<EAllianceCurrencyType, AllianceCurrency> _allianceCurrencies = Enum.GetValues<EAllianceCurrencyType>()
        .Where(static type => type != EAllianceCurrencyType.Count)
        .ToDictionary(static type => type, static type => new AllianceCurrency(type));
    /// <summary>
    /// Replaced as a whole by each stock message, so a list taken from `StoreGoodsList` earlier
    /// goes out of date.
    /// </summary>
    private List<AllianceStoreGoodsInfo> _storeGoodsList = [];
    /// <summary>
    /// True once the amounts saved by the last session have been loaded. `ClearTreasury` leaves it
    /// true, so goods that come after a reset are compared with the emptied list and not with the
    /// saved one.
    /// </summary>
    private bool _initializedStore;

    [Listed]
    public IReadOnlyDictionary<EAllianceCurrencyType, AllianceCurrency> AllianceCurrencies => _allianceCurrencies;

    [Listed]
    public IReadOnlyList<AllianceStoreGoodsInfo> StoreGoodsList => _storeGoodsList;

    /// <summary>The log of spent currencies, newest first like `StoreStockLogList`.</summary>
    public List<AllianceCurrencyUseLog> AllianceCurrencyUseLogs { get; } = [];
    public List<AllianceStoreGoodsStockLog> StoreStockLogList { get; } = [];
    public List<IndividualCreditDailyAchieveInfo> DailyIndividualCreditAchieveInfos { get; } = [];

    public Signal OnUpdateAllianceCurrenciesEvent { get; } = new();
    public Signal OnUpdateStoreGoods { get; } = new();
    public Signal OnUpdateDailyIndividualCreditAchieveInfos { get; } = new();

    /// <summary>
    /// Null for `Count`, which has no entry.
    /// </summary>
    public AllianceCurrency? GetAllianceCurrency(EAllianceCurrencyType type) => _allianceCurrencies.GetValueOrDefault(type);

    public AllianceStoreGoodsInfo? GetStoreGoodsInfo(int templateId) => _storeGoodsList.Find(goods => goods.TemplateId == templateId);

    /// <summary>
    /// Returns a number, not a yes or no: how many goods are marked as new.
    /// </summary>
    public int HasReddotStoreNewGoods() => _storeGoodsList.Count(static goods => goods.IsNew);

    /// <summary>
    /// 0 also when the server has told nothing for this reason.
    /// </summary>
    public long GetDailyIndividualCredit(EIndividualCreditAchieveReason reason) =>
        DailyIndividualCreditAchieveInfos.Find(info => info.reason == reason)?.amount ?? 0;

    /// <summary>
    /// The amounts are stored by `OnSC_ALLIANCE_CURRENCY_SYNC`. The returned reply can be a
    /// refusal, so not null does not mean that they were updated.
    /// </summary>
    public Task<SC_ALLIANCE_CURRENCY_SYNC?> RequestSyncAllianceCurrency() =>
        Ask<SC_ALLIANCE_CURRENCY_SYNC>(new CS_ALLIANCE_CURRENCY_SYNC());

    public Task<SC_ALLIANCE_CURRENCY_USELOG_SYNC?> RequestSyncAllianceCurrencyLog() =>
        Ask<SC_ALLIANCE_CURRENCY_USELOG_SYNC>(new CS_ALLIANCE_CURRENCY_USELOG_SYNC());

    /// <summary>Collects the player's share of what the alliance's resource fields have yielded.</summary>
    public Task<SC_ALLIANCE_RESOURCE_GET_CURRENCY?> RequestAllianceResourceReceiveCurrency() =>
        Ask<SC_ALLIANCE_RESOURCE_GET_CURRENCY>(new CS_ALLIANCE_RESOURCE_GET_CURRENCY());

    public Task<SC_ALLIANCE_RESOURCE_LIST_REQUEST?> RequestSyncAllianceResourceObject() =>
        Ask<SC_ALLIANCE_RESOURCE_LIST_REQUEST>(new CS_ALLIANCE_RESOURCE_LIST_REQUEST());

    /// <summary>Fetches the store's stock. Returns false outside an alliance or when no reply came.</summary>
    public async Task<bool> RequestStoreGoodsList() =>
        IsJoined
        && await NetworkManager.Instance.Send<SC_ALLIANCE_STORE_GOODS_STOCK_LIST>(
            new CS_ALLIANCE_STORE_GOODS_STOCK_LIST(),
            waitForPrevPacketResponse: true
        )
            is not null;

    /// <summary>Brings `StoreStockLogList` up to date. Returns false when the server has not sent it.</summary>
    public async Task<bool> RequestStockLog()
    {
        var reply = await Ask<SC_ALLIANCE_GOODS_STOCKLOG_SYNC>(new CS_ALLIANCE_GOODS_STOCKLOG_SYNC());
        if (reply?.result != EResultCS.Success)
            return false;
        Merge(
            StoreStockLogList,
            reply.goodsStockLogs,
            reply.isFirstSync,
            static log => log.stockDate,
            EAllianceSetting.AllianceStoreStockHistoryMax
        );
        return true;
    }

    public Task OpenAllianceStorePopup() => OpenWithGoods("UIAllianceStorePopup");

    public Task OpenAllianceStoreGoodsAddPopup() => OpenWithGoods("UIAllianceStoreGoodsAddPopup");

    /// <summary>Marks all goods as seen when the store's window closes.</summary>
    public void CloseAllianceStorePopup()
    {
        // The flags are cleared before `OnGoodsChanged`, so that its listeners and the badge
        // already see nothing new.
        _storeGoodsList.ForEach(static goods => goods.IsNew = false);
        OnGoodsChanged();
    }

    public void OnSC_ALLIANCE_CURRENCY_SYNC(SC_ALLIANCE_CURRENCY_SYNC message)
    {
        if (message.result != EResultCS.Success)
            return;
        // Types that the message leaves out keep their amounts, and a type without an entry is
        // skipped.
        foreach (var data in message.currencyData)
            GetAllianceCurrency(data.type)?.Amount = data.amount;
        OnUpdateAllianceCurrenciesEvent.Raise();
    }

    public void OnSC_ALLIANCE_CURRENCY_USELOG_SYNC(SC_ALLIANCE_CURRENCY_USELOG_SYNC message)
    {
        if (message.result == EResultCS.Success)
            Merge(
                AllianceCurrencyUseLogs,
                message.currencyUseLogs,
                message.isFirstSync,
                static log => log.useDate,
                EAllianceSetting.AllianceCurrencyUseLogListMax
            );
    }

    /// <summary>
    /// Stores what the server says is in the store. Goods are marked as new when their amount has grown, also since the last session, whose
    /// amounts are saved on this device.
    /// </summary>
    public void OnSC_ALLIANCE_STORE_GOODS_STOCK_LIST(SC_ALLIANCE_STORE_GOODS_STOCK_LIST message)
    {
        // Must run before the first list is compared, as the saved amounts are what it is compared
        // with. The loaded flags are cleared because `known.IsNew` would otherwise carry them into
        // this session.
        if (!_initializedStore)
        {
            OrvekPlayerPrefs.TryGetDataUnique(OrvekPlayerPrefsKey.AllianceStoreAddedGoods, ref _storeGoodsList);
            _storeGoodsList.ForEach(static goods => goods.IsNew = false);
            _initializedStore = true;
        }
        // With a known amount of 5 that is not new, 7 becomes new and 3 does not. Goods not known
        // before are new from 1 upwards, and an amount of 0 is never new. A flag already set
        // survives until the window closes or the amount is 0. `ConvertAll` finishes before the
        // assignment, so `GetStoreGoodsInfo` still reads the old list; a lazy query would not.
        _storeGoodsList = message.allianceStoreGoodsStockList.ConvertAll(told => new AllianceStoreGoodsInfo
        {
            TemplateId = told.templateId,
            Amount = told.amount,
            IsNew = told.amount > 0 && (GetStoreGoodsInfo(told.templateId) is not { } known || known.IsNew || told.amount > known.Amount),
        });
        OnGoodsChanged();
    }

    public void OnSC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO(SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO message)
    {
        foreach (var told in message.dailyAchieveInfos)
        {
            // Removing first keeps one entry per reason; reasons that are not in the message stay
            // as they are.
            DailyIndividualCreditAchieveInfos.RemoveAll(info => info.reason == told.reason);
            DailyIndividualCreditAchieveInfos.Add(told);
        }
        // Runs after the storing, because an entry just received may itself date from an earlier
        // day.
        ForgetYesterdaysCredit();
    }

    /// <summary>
    /// Replaces the log when `isWhole`, otherwise adds to it, and keeps the newest entries up to
    /// the limit. With a limit of 3, held days 5, 4, 3 and told days 7, 6 give 7, 6, 5.
    /// </summary>
    private static void Merge<T>(List<T> logs, List<T> told, bool isWhole, Func<T, DateTime> dateOf, EAllianceSetting limit)
    {
        // `ToList` has to run before `Clear`, as the query reads `logs` itself. The list is
        // refilled in place because its property has no setter.
        var kept = (isWhole ? told : logs.Concat(told)).OrderByDescending(dateOf).Take(limit.GetNodeValue()).ToList();
        logs.Clear();
        logs.AddRange(kept);
    }

    private async Task OpenWithGoods([RowOf("UIPopup")] string popupId)
    {
        // `IsJoined` is checked again after the wait, during which the player may have left.
        if (await UIManager.Instance.AskBeforeOpening(popupId, Ask) && IsJoined)
            _ = UIManager.Instance.OpenPopupAsync(popupId);

        // The stock is requested only after a reply about the currencies. This local function
        // hides the class's own `Ask`.
        async Task<bool> Ask() => await RequestSyncAllianceCurrency() is not null && await RequestStoreGoodsList();
    }

    private void OnGoodsChanged()
    {
        OrvekPlayerPrefs.SetDataUnique(OrvekPlayerPrefsKey.AllianceStoreAddedGoods, _storeGoodsList);
        OnUpdateStoreGoods.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.AllianceStoreReddotTag);
    }

    /// <summary>
    /// Runs when a day has passed and after each credit message. Entries are set to 0 rather than
    /// removed, since removing them inside the loop would break the enumeration. The signal is
    /// raised even when nothing changed.
    /// </summary>
    private void ForgetYesterdaysCredit()
    {
        foreach (var info in DailyIndividualCreditAchieveInfos.Where(static info => !TimeUtil.IsSameDayOfYear(info.lastUpdateTime)))
            info.amount = 0;
        OnUpdateDailyIndividualCreditAchieveInfos.Raise();
    }

    /// <summary>
    /// Raises no signals and leaves the saved goods and the daily credit alone; `ResetAlliance`
    /// raises `OnResetAlliance` afterwards.
    /// </summary>
    private void ClearTreasury()
    {
        foreach (var currency in _allianceCurrencies.Values)
            currency.Amount = 0;
        AllianceCurrencyUseLogs.Clear();
        StoreStockLogList.Clear();
        _storeGoodsList.Clear();
    }
}
