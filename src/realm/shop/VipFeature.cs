/*
 * Keeps a player's VIP points and everything that hangs on the level they give. Points enter
 * through `Add`, which the two medal handlers reach by way of `Use`, and the daily visit through
 * `CheckIn`. The level isn't stored: `LevelOf` looks it up from the points whenever it is needed,
 * for the bonuses, the daily chest and the store. The state lies in the player's `Vip` part, where
 * daily limits are kept as times of last use and the weekly store limit as one record per goods.
 */
using DataCenter;
using ItemRow = DataCenter.ItemNormal.DataNode;
using VipRow = DataCenter.Vip.DataNode;

namespace Realm;

/// <summary>
/// VIP points come from medals and from a visit on each day. The VIP level gives bonuses, a daily chest and goods in the VIP store.
/// </summary>
internal sealed class VipFeature : Feature
{
    private ItemFeature Items => Realm.Feature<ItemFeature>();
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_VIP_POINT_ITEM_USE>(UseMedals);
        On<CS_VIP_GOODS_BUY_AND_USE>(BuyMedals);
        On<CS_VIP_POINT_DAILY_REWARD>((player, _) => CheckIn(player));
        On<CS_VIP_DAILY_REWARD>((player, _) => player.Send(GiveDailyReward(player)));
        On<CS_VIP_STORE_PURCHASE_FULL_DATA>(
            (player, _) => player.Send(new SC_VIP_STORE_PURCHASE_FULL_DATA { purchaseDataList = BoughtThisWeek(player) })
        );
        On<CS_VIP_STORE_PURCHASE>((player, message) => player.Send(new SC_VIP_STORE_PURCHASE { result = BuyGoods(player, message) }));
    }

    public override void Login(Player player)
    {
        var vip = player.Part<Vip>();
        player.Send(
            new SC_VIP_DATA
            {
                accumulatedVipPoint = vip.Points,
                attendanceCount = vip.CheckIns,
                lastVipDailyReward = vip.LastDailyReward,
                lastVipPointDailyReward = vip.LastCheckIn,
                vipPackagePurchaseList = Realm
                    .Feature<PackageFeature>()
                    .RecordsOf(player, Realm.Tables.Vip.DataList.Select(static row => row.PackageId)),
            }
        );
    }

    /// <summary>
    /// Mails yesterday's chest to a player who was online but didn't open it. Players who have never claimed the daily VIP points get none.
    /// </summary>
    public override void NewDay(Player player)
    {
        var vip = player.Part<Vip>();
        var yesterday = Now.Date.AddDays(-1);
        // Being online counts only while `Realm.Missed` is below one day. The last-seen time is an
        // alternative that this limit doesn't touch, since `&&` binds more tightly than `||`.
        var wasThere = player.IsOnline && Realm.Missed < TimeSpan.FromDays(1) || player.Part<Character>().LastSeen >= yesterday;
        // A chest opened yesterday or today rules out the mail. `Add` clears the time at a new
        // level, so a player who rose after opening yesterday's chest, and didn't open the second
        // one, is still mailed.
        if (vip.CheckIns == 0 || vip.LastDailyReward.Date >= yesterday || !wasThere)
            return;
        // The chest is that of the present level. `LastDailyReward` stays as it is, so the mail
        // doesn't use up today's chest.
        var level = LevelOf(player);
        Realm.Mail.Send(
            player,
            EMailCategory.Reward,
            EMailContentsType.RewardVIPDailyChest,
            new VipDailyRewardSchema { vipTemplateId = level.TemplateId },
            rewards: Realm.Wallet.Resolve(player, level.DailyRewardList)
        );
    }

    /// <summary>
    /// Depends only on the level, which is why `Add` has the stats refreshed when the level changes
    /// and not at each gain of points.
    /// </summary>
    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player) =>
        LevelOf(player).StatDataList.Select(static stat => (stat.StatId, stat.StatValue, stat.StatReason));

    /// <summary>
    /// Relies on the table having a level for every number of points from 0 up; the callers don't
    /// expect null.
    /// </summary>
    public VipRow LevelOf(Player player) => PackageRules.VipLevelAt(Realm.Tables, player.Part<Vip>().Points)!;

    private void UseMedals(Player player, CS_VIP_POINT_ITEM_USE message)
    {
        // May be null. The payment below only runs after `Use` has checked the row, so
        // `Items.Spend` isn't reached without a medal.
        var medal = Items.Find(player, message.itemObjectId);
        var result = Use(player, medal, message.amount, () => Items.Spend(player, medal, message.amount));
        player.Send(new SC_VIP_POINT_ITEM_USE { result = result, accumulatedVipPoint = player.Part<Vip>().Points });
    }

    private void BuyMedals(Player player, CS_VIP_GOODS_BUY_AND_USE message)
    {
        var result = Use(player, Items.Goods(message.goodsTID), message.amount, () => Items.Buy(player, message.goodsTID, message.amount));
        player.Send(new SC_VIP_GOODS_BUY_AND_USE { result = result, accumulatedVipPoint = player.Part<Vip>().Points });
    }

    /// <summary>
    /// Checks first, then pays, then adds the points, so that a refused request costs nothing and a
    /// failed payment gives nothing. `pay` is the only difference between using owned medals and
    /// buying them.
    /// </summary>
    private EResultCS Use(Player player, ItemRow? medal, long amount, Func<EResultCS> pay)
    {
        if (medal?.VipPointInfoNode is not { } gives)
            return EResultCS.FailedInsufficientItem;
        // Only a player already at the last level is refused. One just below it may overshoot, and
        // `Add` cuts off the surplus.
        if (LevelOf(player) == Realm.Tables.Vip.DataList[^1])
            return EResultCS.FailedAlreadyMaxVipPoint;
        var result = pay();
        if (result == EResultCS.Success)
            Add(player, gives.VipPointAmount * amount);
        return result;
    }

    // Adds VIP points. At a new level, the player can open another daily chest at once.
    private void Add(Player player, long points)
    {
        var vip = player.Part<Vip>();
        // Must be read before the points change, since the level is derived from them.
        var before = LevelOf(player);
        // The last level's requirement is the cap: if it were 1000, a gain of 100 at 950 points
        // would end at 1000.
        vip.Points = Math.Min(Realm.Tables.Vip.DataList[^1].RequirePoint, vip.Points + points);
        if (LevelOf(player) == before)
            return;
        // The earliest date makes `GiveDailyReward` see a chest that is due again.
        vip.LastDailyReward = default;
        Realm.Stats.Refresh(player);
        Realm.Feature<BuildingFeature>().TellWorkers(player);
    }

    private void CheckIn(Player player)
    {
        var vip = player.Part<Vip>();
        var isDue = PackageRules.NextGift(vip.LastCheckIn) <= Now;
        if (isDue)
        {
            // Takes the number of visits before this one, so the first visit is looked up with 0.
            // Counting up first would shift each visit to the next one's points.
            Add(player, PackageRules.VipPointsAfter(Realm.Tables, vip.CheckIns));
            vip.CheckIns++;
            vip.LastCheckIn = Now;
        }
        player.Send(
            new SC_VIP_POINT_DAILY_REWARD
            {
                result = isDue ? EResultCS.Success : EResultCS.FailedAlreadyGetVipDailyPointReward,
                attendanceCount = vip.CheckIns,
                accumulatedVipPoint = vip.Points,
            }
        );
    }

    private SC_VIP_DAILY_REWARD GiveDailyReward(Player player)
    {
        var vip = player.Part<Vip>();
        if (PackageRules.NextGift(vip.LastDailyReward) > Now)
            return new() { result = EResultCS.FailedAlreadyGetVipDailyReward };
        vip.LastDailyReward = Now;
        return new() { result = EResultCS.Success, rewardList = Realm.Wallet.Reward(player, LevelOf(player).DailyRewardList) };
    }

    /// <summary>
    /// Records of earlier weeks stay stored and are only left out here, so the weekly limits renew
    /// without a reset.
    /// </summary>
    private List<VipGoodsPurchaseData> BoughtThisWeek(Player player) =>
        [.. player.Part<Vip>().Bought.Values.Where(record => record.lastPurchaseTime >= PackageRules.WeekOf(Now))];

    private EResultCS BuyGoods(Player player, CS_VIP_STORE_PURCHASE message)
    {
        var row = Realm.Tables.StoreVip.GetDataNodeByIndex(message.templateId);
        if (row is null || row.VipLevel > LevelOf(player).Level)
            return EResultCS.FailedPurchasePackage;
        var bought = BoughtThisWeek(player).Find(record => record.templateId == row.TemplateId)?.purchaseAmount ?? 0;
        // Subtracting from the limit keeps a huge requested amount from overflowing a sum. With a
        // limit of 5 and 3 bought, 2 more pass and 3 are refused.
        if (message.amount < 1 || message.amount > row.StuffAmount - bought)
            return EResultCS.FailedPurchaseAmountExceed;
        var cost = row.CostNode;
        // Multiplied as `long`, since price times amount may exceed an `int`.
        var result = Realm.Wallet.Pay(player, [Realm.ToStuff(cost.StuffType, cost.StuffId, (long)cost.StuffAmount * message.amount)!]);
        if (result != EResultCS.Success)
            return result;
        // Replaces the goods' old record. `bought` is 0 if that was from an earlier week, so the
        // sum covers this week only.
        player.Part<Vip>().Bought[row.TemplateId] = new VipGoodsPurchaseData
        {
            templateId = row.TemplateId,
            purchaseAmount = bought + message.amount,
            lastPurchaseTime = Now,
        };
        Realm.Wallet.Give(player, [Realm.ToStuff(row.GoodsNode.StuffType, row.GoodsNode.StuffId, message.amount)!]);
        Realm.Raise(player, DeedKind.Bought, message.amount, "Vip");
        return result;
    }
}
