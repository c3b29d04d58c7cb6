/*
 * Keeps an alliance's balances in `Currencies` and its store's stock in `Goods`, and changes both
 * on events, client messages, wallet rewards and commands that `Begin` registers. Income goes
 * through `Earn`, which clamps it to `CapacityOf`, and spending goes through `Pay`, which takes a
 * whole price or refuses. Stocking the store spends the alliance's currencies, while buying from
 * it spends the player's own wallet. After a change, `Earn`, `Pay`, `Stock` and `Buy` send the
 * alliance its new balances or goods. The daily credit limits rest on `AllianceShare.CreditToday`,
 * which `NewDay` clears.
 */
using DataCenter;
using static NetworkMessage.EResultCS;

namespace Realm;

/// <summary>Keeps an alliance's currencies and its store, and pays members their own credit.</summary>
public sealed class TreasuryFeature : Feature
{
    // How much of each currency but red stone a new alliance has: enough for its first research and its first flags. Larger alliances get a
    // multiple.
    private const long FirstAmount = 60_000;

    // How many of each goods but the table's last two the store has in a new alliance of computer-played neighbours. A player's new
    // alliance has an empty store.
    private const int FirstStock = 5;

    private AllianceFeature Alliances => Realm.Alliances;

    protected override void Begin()
    {
        Alliances.Founded += Endow;
        Alliances.Welcoming += (player, alliance) =>
        {
            player.Send(Describe(alliance));
            TellCredit(player);
        };
        // Lets rewards carry alliance currency: the template id is cast straight to the currency
        // type. For a player without an alliance the reward is dropped.
        Realm.Wallet.Handle(
            EStuffType.AllianceCurrency,
            (player, stuff) =>
            {
                if (Alliances.Of(player) is { } alliance)
                    Earn(alliance, (EAllianceCurrencyType)stuff.templateId, stuff.amount);
            }
        );
        // A player without an alliance is answered from a new, empty one, so the client still gets
        // a complete list of currencies, with amounts of zero.
        On<CS_ALLIANCE_CURRENCY_SYNC>((player, _) => player.Send(Describe(Alliances.Of(player) ?? new())));
        On<CS_ALLIANCE_CURRENCY_USELOG_SYNC>(
            (player, _) =>
                player.Send(
                    new SC_ALLIANCE_CURRENCY_USELOG_SYNC { isFirstSync = true, currencyUseLogs = Alliances.Of(player)?.UseLogs ?? [] }
                )
        );
        On<CS_ALLIANCE_GOODS_STOCKLOG_SYNC>(
            (player, _) =>
                player.Send(
                    new SC_ALLIANCE_GOODS_STOCKLOG_SYNC { isFirstSync = true, goodsStockLogs = Alliances.Of(player)?.StockLogs ?? [] }
                )
        );
        On<CS_ALLIANCE_STORE_GOODS_STOCK_LIST>((player, _) => player.Send(DescribeGoods(Alliances.Of(player) ?? new())));
        Alliances.Answer<CS_ALLIANCE_STORE_GOODS_BUY>(null, Buy);
        // The authority is named here because `Stock` itself doesn't check it. That lets `Endow`
        // call `Stock` directly.
        Alliances.Answer<CS_ALLIANCE_STORE_GOODS_STOCK>(
            EAllianceAuthority.AllianceStoreAddGoods,
            (player, alliance, message) => Stock(alliance, player.CharacterId, message.templateId, message.amount)
        );
        Command(
            "AllianceCurrencyCreate",
            (Player player, EAllianceCurrencyType type, long amount) => Earn(Alliances.Of(player) ?? new(), type, amount)
        );
        Command(
            "AllianceAllCurrencyCreate",
            (Player player, long amount) =>
            {
                foreach (var row in Realm.Tables.AllianceStorage.DataList)
                    Earn(Alliances.Of(player) ?? new(), row.AllianceCurrencyType, amount);
            }
        );
    }

    /// <summary>
    /// Clears the counts without sending them. The client hears of it with the next `TellCredit`.
    /// </summary>
    public override void NewDay(Player player) => player.Part<AllianceShare>().CreditToday.Clear();

    // Gives the alliance a share of what its members gather.
    public override void Hear(Player player, Deed deed)
    {
        // The currency is found by name, as "Alliance" plus the deed's subject. A subject without
        // such a currency gives the alliance nothing. The rate is a percentage and the division
        // rounds down: at a rate of 5, gathering 1,250 would give 62.
        if (
            deed.Kind == DeedKind.Gathered
            && Alliances.Of(player) is { } alliance
            && Enum.TryParse<EAllianceCurrencyType>($"Alliance{deed.Subject}", out var type)
        )
            Earn(alliance, type, deed.Amount * Alliances.Setting(EAllianceSetting.AllianceGatherGetCurrencyRate) / 100);
    }

    /// <summary>
    /// A currency without a row in `AllianceStorage` has a base room of 0. The bonus stat is named
    /// after the currency without its "Alliance" prefix, so `AllianceRedStone` reads
    /// `AllianceStorageUp_RedStone`. A new currency type must keep that prefix, or the slice cuts
    /// the wrong part or throws.
    /// </summary>
    public long CapacityOf(Alliance alliance, EAllianceCurrencyType type)
    {
        var room = Realm.Tables.AllianceStorage.DataList.FirstOrDefault(row => row.AllianceCurrencyType == type)?.DefaultStorage ?? 0;
        var percent = Alliances.StatOf(alliance, $"AllianceStorageUp_{type.ToString()["Alliance".Length..]}");
        return TerritoryRules.StorageOf(Realm.Stats.Of(null), room, percent);
    }

    /// <summary>Adds to one of the alliance's currencies, as far as there is room for it.</summary>
    public void Earn(Alliance alliance, EAllianceCurrencyType type, long amount)
    {
        // What doesn't fit is lost. With 59,000 in store and a capacity of 60,000, earning 5,000
        // adds 1,000. A negative amount can't bring the balance below 0.
        alliance.Currencies[type] = Math.Clamp(alliance.Currencies.GetValueOrDefault(type) + amount, 0, CapacityOf(alliance, type));
        Alliances.Tell(alliance, Describe(alliance));
    }

    /// <summary>Returns a price in the alliance's currencies from the rows that name it.</summary>
    public static List<AllianceCurrencyData> Price(IEnumerable<IStuff> rows, long times = 1) =>
        [
            .. rows.Select(row => new AllianceCurrencyData
            {
                type = Enum.Parse<EAllianceCurrencyType>(row.StuffId),
                amount = row.StuffAmount * times,
            }),
        ];

    /// <summary>
    /// Takes the whole price or nothing. For a building or a research level, also logs who spent it: `what` is the template id of the row
    /// in `AllianceBuilding` or `AllianceResearchLevel`. It isn't used for other reasons.
    /// </summary>
    public EResultCS Pay(Alliance alliance, long characterId, List<AllianceCurrencyData> price, EAllianceCurrencyUseReason reason, int what)
    {
        // Parts of the same currency are summed before the check, since a price may name one
        // twice: two parts of 60 against a balance of 100 are refused, though each alone would
        // pass. The check covers the whole price before anything is taken, so a refusal leaves the
        // balances as they were.
        if (
            price
                .GroupBy(static part => part.type)
                .Any(parts => alliance.Currencies.GetValueOrDefault(parts.Key) < parts.Sum(static part => part.amount))
        )
            return FailedInsufficientAllianceCurrency;
        foreach (var part in price)
            alliance.Currencies[part.type] = alliance.Currencies.GetValueOrDefault(part.type) - part.amount;
        if (reason is EAllianceCurrencyUseReason.Building or EAllianceCurrencyUseReason.Research)
            NoteUse(alliance, characterId, price, reason, what);
        Alliances.Tell(alliance, Describe(alliance));
        return Success;
    }

    /// <summary>Pays a player credit, as far as the day's limit for that reason allows, and returns how much that was.</summary>
    public long GiveCredit(Player player, EIndividualCreditAchieveReason reason, long amount)
    {
        var today = player.Part<AllianceShare>().CreditToday;
        // Support has its own limit, and other reasons use the building limit. The amounts earned
        // are still counted for each reason separately.
        var limit = Alliances.Setting(
            reason == EIndividualCreditAchieveReason.Support
                ? EAllianceSetting.AllySupportDailyLimitGetIndividualCredit
                : EAllianceSetting.AllianceBuilding_DailyLimitGetIndividualCredit
        );
        // Pays only what is left of the day's limit: with a limit of 1,000 and 900 already earned,
        // 300 becomes 100. At the limit this is 0 or less, and nothing is paid or sent.
        var paid = Math.Min(amount, limit - today.GetValueOrDefault(reason));
        if (paid <= 0)
            return 0;
        // Must be counted before `TellCredit`, which sends these totals.
        today[reason] = today.GetValueOrDefault(reason) + paid;
        GiveCredit(player, paid);
        TellCredit(player);
        return paid;
    }

    /// <summary>Gives a player credit without a daily limit, and the alliance as much.</summary>
    public void GiveCredit(Player player, long amount)
    {
        // The player gets the full amount, but the alliance's equal share passes through `Earn`
        // and may be cut by its capacity.
        Realm.Wallet.Give(player, [StuffData.Of(ECurrencyType.IndividualCredit, amount)]);
        if (Alliances.Of(player) is { } alliance)
            Earn(alliance, EAllianceCurrencyType.AllianceCredit, amount);
    }

    /// <summary>
    /// Adds goods to the store at the alliance's expense and logs who did it. `characterId` must
    /// belong to a known character, because the log needs the name and civilization.
    /// </summary>
    public EResultCS Stock(Alliance alliance, long characterId, int templateId, int amount)
    {
        if (Realm.Tables.AllianceStore.GetDataNodeByIndex(templateId) is not { } row)
            return FailedAllianceStoreInvaildTemplateId;
        var there = alliance.Goods.GetValueOrDefault(templateId);
        // An amount of zero or less is refused too; a negative one would make the price negative
        // and so raise the balances. Subtracting `there` from the limit, instead of adding it to
        // `amount`, keeps a huge amount from overflowing: with a limit of 100 and 97 there, 3 pass
        // and 4 don't.
        if (amount <= 0 || amount > Alliances.Setting(EAllianceSetting.AllianceStoreStockMaxCount) - there)
            return FailedAddAllianceStoreGoodsProductCountOver;
        var price = Price([row.StockCostNode], amount);
        // Paid before the goods are added, so a refusal changes neither stock nor log.
        var paid = Pay(alliance, characterId, price, EAllianceCurrencyUseReason.StoreStock, templateId);
        if (paid != Success)
            return paid;
        alliance.Goods[templateId] = there + amount;
        var person = Realm.People.Find(characterId)!;
        var log = new AllianceStoreGoodsStockLog
        {
            logId = Realm.NextId().objectId,
            stockCharacterId = characterId,
            stockCharacterCivilizationType = person.Civilization,
            stockCharacterName = person.Name,
            goodsTemplateId = templateId,
            stockAmount = amount,
            spendCreditAmount = price[0].amount,
            stockDate = Realm.Now.UtcDateTime,
        };
        Note(alliance.StockLogs, log, EAllianceSetting.AllianceStoreStockHistoryMax);
        Alliances.Tell(alliance, DescribeGoods(alliance));
        return Success;
    }

    /// <summary>
    /// Goods that were once stocked and have sold out stay in the list with an amount of 0. Those
    /// never stocked are absent.
    /// </summary>
    private static SC_ALLIANCE_STORE_GOODS_STOCK_LIST DescribeGoods(Alliance alliance) =>
        new()
        {
            allianceStoreGoodsStockList =
            [
                .. alliance.Goods.Select(static goods => new AllianceStoreGoods { templateId = goods.Key, amount = goods.Value }),
            ],
        };

    /// <summary>
    /// Goes by the currency table, not by the alliance's balances, so a currency that it has never
    /// held is sent as 0 along with its capacity.
    /// </summary>
    private SC_ALLIANCE_CURRENCY_SYNC Describe(Alliance alliance)
    {
        var types = Realm.Tables.AllianceCurrency.CurrencyDataList.Select(static row => row.Id).ToList();
        return new()
        {
            currencyData = types.ConvertAll(type => new AllianceCurrencyData
            {
                type = type,
                amount = alliance.Currencies.GetValueOrDefault(type),
            }),
            currencyMaxData = types.ConvertAll(type => new AllianceCurrencyMaxData { type = type, maxAmount = CapacityOf(alliance, type) }),
        };
    }

    private void Endow(Alliance alliance)
    {
        // Relies on the enum's order: it runs from credit up to, but not including, red stone.
        // Members count in whole threes, with at least one share: 2 members give 60,000 of each,
        // and 10 give 180,000.
        for (var type = EAllianceCurrencyType.AllianceCredit; type < EAllianceCurrencyType.AllianceRedStone; type++)
            alliance.Currencies[type] = FirstAmount * Math.Max(1, alliance.Members.Count / 3);
        if (alliance.Members.Count == 0)
            return;
        // Comes after the currencies are set, because `Stock` takes its price from them. Results
        // are ignored, so goods that the alliance can't afford are skipped. The purchases are
        // logged under the leader.
        foreach (var row in Realm.Tables.AllianceStore.DataList.SkipLast(2))
            Stock(alliance, alliance.LeaderId, row.TemplateId, FirstStock);
    }

    private EResultCS Buy(Player player, Alliance alliance, CS_ALLIANCE_STORE_GOODS_BUY message)
    {
        if (Realm.Tables.AllianceStore.GetDataNodeByIndex(message.templateId) is not { } row)
            return FailedAllianceStoreInvaildTemplateId;
        var there = alliance.Goods.GetValueOrDefault(row.TemplateId);
        if (there == 0)
            return FailedAllianceStoreOutOfStockNotice;
        if (message.amount <= 0 || message.amount > there)
            return FailedAllianceStorePurchaseGoodsCountOver;
        // The last step that can refuse. It comes before the stock is lowered and the goods are
        // given, so a player who can't pay changes nothing.
        var paid = Realm.Wallet.Pay(player, Realm.Wallet.Price([row.PurchaseCostNode], message.amount));
        if (paid != Success)
            return paid;
        alliance.Goods[row.TemplateId] = there - message.amount;
        Realm.Wallet.Give(player, [Realm.ToStuff(row.GoodsNode.StuffType, row.GoodsNode.StuffId, message.amount)!]);
        Alliances.Tell(alliance, DescribeGoods(alliance));
        Realm.Raise(player, DeedKind.Bought, message.amount, "Alliance");
        return Success;
    }

    private void NoteUse(Alliance alliance, long characterId, List<AllianceCurrencyData> price, EAllianceCurrencyUseReason reason, int what)
    {
        var person = Realm.People.Find(characterId)!;
        var log = new AllianceCurrencyUseLog
        {
            logId = Realm.NextId().objectId,
            useCharacterName = person.Name,
            useCharacterImage = person.Image,
            useDate = Realm.Now.UtcDateTime,
            useReason = reason,
            reasonParam = what,
            useCurrencies = price,
        };
        Note(alliance.UseLogs, log, EAllianceSetting.AllianceCurrencyUseLogListMax);
    }

    /// <summary>
    /// Appends, so the oldest entry is at index 0. Dropping one is enough to keep the limit, since
    /// each call adds just one.
    /// </summary>
    private void Note<T>(List<T> logs, T log, EAllianceSetting most)
    {
        logs.Add(log);
        if (logs.Count > Alliances.Setting(most))
            logs.RemoveAt(0);
    }

    /// <summary>
    /// Sends the totals of the day for each reason earned so far. `lastUpdateTime` is the time of
    /// sending, not of earning.
    /// </summary>
    private void TellCredit(Player player) =>
        player.Send(
            new SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO
            {
                dailyAchieveInfos =
                [
                    .. player
                        .Part<AllianceShare>()
                        .CreditToday.Select(earned => new IndividualCreditDailyAchieveInfo
                        {
                            reason = earned.Key,
                            amount = earned.Value,
                            lastUpdateTime = Realm.Now.UtcDateTime,
                        }),
                ],
            }
        );
}
