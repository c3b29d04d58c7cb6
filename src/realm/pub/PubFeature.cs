/*
 * Answers the client's requests to open chests and to exchange stamps, and serves the page of
 * odds. A purchase runs through `Buy`: `Pay` checks and charges it, `Draw` picks and gives the
 * contents, and `Stamp` adds stamps, which some tracks turn into further draws at once. For the
 * other tracks, `Promise` draws a reward in advance and `Claim` hands it over for stamps. Free
 * opens, promised rewards and the one-time flags are kept in the player's `Pub`.
 */
using DataCenter;
using ChestRow = DataCenter.BuildingPub.DataNode;
using TrackRow = DataCenter.PubMileageReward.MileagePointDataNode;

namespace Realm;

/// <summary>The pub's chests, which are opened for free, with keys or with gems, and the stamps that each chest earns.</summary>
internal sealed class PubFeature : Feature
{
    /// <summary>
    /// Used both for the draws in `Buy` and for the text of the odds page, so that the two agree.
    /// </summary>
    private const int DrawsPerChest = 3;
    private const long GrownKeys = 2;
    private const long PlentyOfKeys = 25;

    private DataTables Tables => Realm.Tables;
    private TrackRow[] Tracks => Tables.PubMileageReward.MileagePointDataList;

    protected override void Begin()
    {
        On<CS_PUB_CHEST_BUY>((player, message) => player.Send(Buy(player, message)));
        On<CS_PUBMILEAGE_REWARD>(
            (player, message) =>
            {
                // The claim must come before `Promise`, which then refills the place that a
                // successful claim has emptied. After a refused claim, the reply repeats the
                // rewards promised before.
                var result = Claim(player, message.pointType);
                player.Send(new SC_PUBMILEAGE_REWARD { result = result, nextRewards = Promise(player) });
            }
        );
        On<CS_TUTORIAL_FORCED_SUMMON>((player, _) => player.Send(new SC_TUTORIAL_FORCED_SUMMON { result = OpenTutorialChest(player) }));
        Realm.Web.On(
            "/pub/odds",
            request => new OddsPage(Tables, isKorean: request.Path.EndsWith("/ko", StringComparison.Ordinal)).Write(DrawsPerChest)
        );
    }

    public override void Grow(Player player)
    {
        var keys = Realm.Options.IsTrueToLife ? GrownKeys : PlentyOfKeys;
        Realm.Wallet.Refund(player, Tables.BuildingPub.DataList.Select(chest => Realm.ToStuff(EStuffType.Item, chest.KeyItem, keys)!));
    }

    public override void Login(Player player)
    {
        TellFreeOpens(player);
        player.Send(new SC_PUBMILEAGE_INIT { nextRewards = Promise(player) });
    }

    private static void TellFreeOpens(Player player) =>
        player.Send(new SC_PUB_CHEST_INFO { infos = [.. player.Part<Pub>().FreeOpens.Values] });

    /// <summary>
    /// Nothing is drawn unless `Pay` succeeds. A refusal still returns the type and count that were
    /// asked for. Two chests make 2 × 3 = 6 draws, but earn stamps for 2 chests.
    /// </summary>
    private SC_PUB_CHEST_BUY Buy(Player player, CS_PUB_CHEST_BUY message)
    {
        var reply = new SC_PUB_CHEST_BUY { type = message.type, count = message.count };
        var chest = Tables.BuildingPub.GetDataNode(message.type);
        reply.result = chest is null ? EResultCS.FailedChestBuyInvalidInput : Pay(player, chest, message);
        if (chest is null || reply.result != EResultCS.Success)
            return reply;
        var gacha = chest.RewardDataNode.StuffId;
        reply.stuffs = Draw(player, gacha, message.count * DrawsPerChest);
        if (Array.Find(Tracks, one => one.PushMileageGachaId == gacha) is { } track)
            reply.mileageStuffs = Stamp(player, track, message.count);
        Realm.Raise(player, DeedKind.ChestOpened, message.count, $"{chest.ChestType}");
        return reply;
    }

    private EResultCS Pay(Player player, ChestRow chest, CS_PUB_CHEST_BUY message)
    {
        // Only chests opened with keys can be opened several at a time. The check for at least 1
        // keeps zero and negative counts away from the price, the draws and the stamps.
        var most = message.byFree || message.byGem ? 1 : Tables.GeneralSettingCustomLoader.GetValue(EGeneralSetting.AllOpenChestCountLimit);
        if (message.count < 1 || message.count > most || Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Pub) < 1)
            return EResultCS.FailedChestBuyInvalidInput;
        if (message.byFree)
            return TakeFreeOpen(player, chest.ChestType);
        if (!message.byGem)
            return Realm.Wallet.Pay(player, [Realm.ToStuff(EStuffType.Item, chest.KeyItem, message.count)!]);
        // The gem price is that of the chest's key in the store, so a chest whose key has no store
        // row with a cost can't be opened this way.
        return Tables.StoreNormal.GetDataNode(chest.KeyItem)?.CostNode is { } cost
            ? Realm.Wallet.Pay(player, Realm.Wallet.Price([cost]))
            : EResultCS.FailedChestBuyInvalidInput;
    }

    private EResultCS TakeFreeOpen(Player player, EChestType type)
    {
        // The client's clock may be slightly ahead.
        const double GraceSeconds = 2;
        var opens = player.Part<Pub>().FreeOpens;
        var now = Realm.Now.UtcDateTime;
        var isSilver = type == EChestType.SilverChest;
        var last = opens.GetValueOrDefault(type);
        // A silver chest's count and waiting time both start afresh at midnight UTC: after a free
        // one at 23:59, the next may be opened at 00:01. Other chests keep their last opening
        // whatever the day.
        if (isSilver && last?.lastBuyTime.Date != now.Date)
            last = null;
        var stats = Realm.Stats.Of(player);
        // The setting is in milliseconds, the stat in seconds.
        var wait = isSilver
            ? Tables.GeneralSettingCustomLoader.GetValue(EGeneralSetting.OpenChestCoolTime) / 1000.0
            : stats.GetTotal(EStatType.FreeGoldChest);
        var count = last?.todayBuyCount ?? 0;
        // Without an earlier opening the comparison with null is false, so nothing has to be
        // waited for. With a wait of 600 seconds, a chest opened at 12:00:00 is free again from
        // 12:09:58. Only silver chests have a daily limit.
        if (last?.lastBuyTime.AddSeconds(wait - GraceSeconds) > now || isSilver && count >= stats.GetTotal(EStatType.FreeSilverChest))
            return EResultCS.FailedChestBuyInvalidInput;
        opens[type] = new PubChestInfo
        {
            type = type,
            todayBuyCount = count + 1,
            lastBuyTime = now,
        };
        TellFreeOpens(player);
        return EResultCS.Success;
    }

    private List<StuffData> Draw(Player player, string gacha, long times)
    {
        List<StuffData> drawn = [];
        for (var draw = 0; draw < times; draw++)
            drawn.AddRange(
                Realm.Wallet.Draw(player, gacha).Select(one => one.type == EStuffType.Commander ? Introduce(player, gacha, one) : one)
            );
        // Gives everything in one go after the last draw. Callers use the returned list only for
        // the reply and must not give it again.
        Realm.Wallet.Give(player, drawn);
        return drawn;
    }

    // Makes sure that the first commander from a chest is one that the player doesn't have yet, if possible.
    private StuffData Introduce(Player player, string gacha, StuffData drawn)
    {
        var pub = player.Part<Pub>();
        var known = player.Part<Army>().Commanders;
        var isFirst = !pub.HasDrawnCommander;
        // Set for whichever commander comes first, even one that is new to the player, so that at
        // most one draw is ever exchanged.
        pub.HasDrawnCommander = true;
        if (!isFirst || !known.ContainsKey(drawn.templateId))
            return drawn;
        // Gathers the unknown commanders from all pouches of the same gacha. They are weighed by
        // their own `Prob` alone, without that of their pouch.
        var others =
            from pouch in Tables.Gacha.GetDataNode(gacha)!.GachaDataList
            from one in pouch.RefNodeBy_GachaPouchId()!.GachaPouchDataList
            where one.StuffType == EStuffType.Commander
            where !known.ContainsKey(Tables.CommanderBasic.GetDataNode(one.StuffId)!.TemplateId)
            select one;
        return Realm.Wallet.Pick(others.ToArray(), static one => one.Prob) is { } other
            ? Realm.ToStuff(other.StuffType, other.StuffId, other.StuffAmount)!
            : drawn;
    }

    private List<StuffData> Stamp(Player player, TrackRow track, long chests)
    {
        Realm.Wallet.Give(player, [Stamps(track, chests * track.PushMileageCount)]);
        List<StuffData> paid = [];
        // Spends stamps until they no longer cover the cost, including those left from earlier
        // chests: with 8 stamps, 3 new ones and a cost of 10, one reward is drawn and 1 stamp
        // stays. A cost of 0 is excluded, since paying it could succeed forever.
        while (
            track is { IsAutoUse: true, MileageCost: > 0 }
            && Realm.Wallet.Pay(player, [Stamps(track, track.MileageCost)]) == EResultCS.Success
        )
            paid.AddRange(Draw(player, RewardsOf(track), 1));
        return paid;
    }

    private EResultCS Claim(Player player, EPointType point)
    {
        var promised = player.Part<Pub>().NextRewards;
        if (Array.Find(Tracks, one => one.PubMileagePoint == point) is not { } track || !promised.TryGetValue(point, out var reward))
            return EResultCS.FailedChestBuyInvalidInput;
        var result = Realm.Wallet.Pay(player, [Stamps(track, track.MileageCost)]);
        if (result != EResultCS.Success)
            return result;
        // The promise is dropped only once the stamps are paid, so a player with too few keeps the
        // same reward in view.
        promised.Remove(point);
        Realm.Wallet.Give(player, [reward]);
        return result;
    }

    // Draws the next reward for each kind of stamps that the player exchanges by hand.
    private List<MileageRewardData> Promise(Player player)
    {
        var promised = player.Part<Pub>().NextRewards;
        // A promised reward stays until it is claimed, so logging in again doesn't draw another.
        // If a draw yields nothing, no entry is made and the next call tries again.
        foreach (var track in Tracks.Where(one => !one.IsAutoUse && !promised.ContainsKey(one.PubMileagePoint)))
            if (Realm.Wallet.Draw(player, RewardsOf(track)).FirstOrDefault() is { } reward)
                promised[track.PubMileagePoint] = reward;
        return [.. promised.Select(static one => new MileageRewardData { poinTypet = one.Key, nextReward = one.Value })];
    }

    /// <summary>
    /// Without a reward group of its own, a track pays out from the same gacha whose chests earn
    /// its stamps.
    /// </summary>
    private static string RewardsOf(TrackRow track) =>
        track.StartRewardGroupId.Length > 0 ? track.StartRewardGroupId : track.PushMileageGachaId;

    private static StuffData Stamps(TrackRow track, long amount) => StuffData.Of(track.PubMileagePoint, amount);

    /// <summary>
    /// Opens the tutorial's chest. It contains the commander of the player's civilization; the civilization's other gifts are given at the
    /// start.
    /// </summary>
    public EResultCS OpenTutorialChest(Player player)
    {
        var pub = player.Part<Pub>();
        if (pub.HasTutorialChest)
            return EResultCS.FailedChestBuyInvalidInput;
        // This chest bypasses `Draw`, so it leaves `HasDrawnCommander` alone, and it earns no
        // stamps and uses up no free opening.
        pub.HasTutorialChest = true;
        var gifts = Tables.CivilizationBasic.GetDataNode(player.Part<Character>().Civilization)?.StartStuffList ?? [];
        Realm.Wallet.Reward(player, gifts.Where(static one => one.StuffType == EStuffType.Commander));
        // Counts as one opened silver chest for whatever listens to deeds, such as quests.
        Realm.Raise(player, DeedKind.ChestOpened, 1, nameof(EChestType.SilverChest));
        return EResultCS.Success;
    }
}
