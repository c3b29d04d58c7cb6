using ClientNetwork;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The pub's chests: when each is free, what its stamps lead to, and buying them.</summary>
public sealed class PubManager : VanillaSingleton<PubManager>
{
    /// <summary>What is known of the free opens of one kind of chest.</summary>
    public sealed class ChestInfo(EChestType chestType)
    {
        [Listed]
        public EChestType ChestType => chestType;
        public int TodayBuyCount { get; internal set; }
        public DateTime LastBuyTime { get; internal set; }
        public int FreeChestCount { get; internal set; } = 1;

        /// <summary>The least time there is when no free open is left today.</summary>
        public DateTime FreePurchasableTime { get; internal set; }

        /// <summary>Only the silver chest counts by the day.</summary>
        public int FreePurchasableCount => chestType == EChestType.SilverChest ? Math.Max(0, FreeChestCount - TodayBuyCount) : 1;

        public bool IsCooling => FreePurchasableTime > TimeUtil.Now;
        public bool IsFree => FreePurchasableCount > 0 && !IsCooling;
    }

    /// <summary>A chest's track of stamps whose rewards are claimed by hand, and the next of them.</summary>
    public sealed record MileageData(EPointType PointType, StuffData StuffData, long MileageCost);

    /// <summary>What a purchase has brought: out of the chests, and from a track that pays by itself.</summary>
    public sealed record Purchase(IReadOnlyList<StuffData> Rewards, IReadOnlyList<StuffData> MileageRewards);

    private readonly Dictionary<EChestType, ChestInfo> _chests = [];
    private readonly Dictionary<EChestType, MileageData> _mileage = [];
    private readonly Lifetime _watches = new();

    public ReactiveProperty<bool> IsExistFreeBox { get; } = new(false);

    /// <summary>Also when a wait is over.</summary>
    public Signal OnChestInfoUpdated { get; } = new();

    /// <summary>A developer may take a chest out of the tavern.</summary>
    public bool LeftStoneShow { get; set; } = true;
    public bool RightStoneShow { get; set; } = true;

    /// <summary>The introduction that was asked for last; the next one waits for it.</summary>
    internal Task LastIntroduction { get; set; } = Task.CompletedTask;

    private static DataTables Tables => DataContext.Tables;
    private ChestInfo Silver => GetOrCreateChestInfo(EChestType.SilverChest);

    public override void Start()
    {
        _watches.EndWith(Disposables);
        TimeUtil.OnDayHasPassed.Subscribe(Disposables, _ => OnDayHasPassed());
        StatManager.Instance.StatChanged.Subscribe(Disposables, _ => UpdatePurchasableTime());
        UpdatePurchasableTime();
    }

    public ChestInfo GetOrCreateChestInfo(EChestType type)
    {
        if (!_chests.TryGetValue(type, out var chest))
            _chests[type] = chest = new ChestInfo(type);
        return chest;
    }

    /// <summary>Null for a chest without a track, or with one that pays by itself.</summary>
    public MileageData? GetMileageData(EChestType type) => _mileage.GetValueOrDefault(type);

    public void OnChestInfo(SC_PUB_CHEST_INFO message)
    {
        foreach (var told in message.infos)
        {
            var chest = GetOrCreateChestInfo(told.type);
            (chest.TodayBuyCount, chest.LastBuyTime) = (told.todayBuyCount, told.lastBuyTime);
            if (chest == Silver && told.lastBuyTime <= TimeUtil.TodayResetDateTime)
                (chest.TodayBuyCount, chest.LastBuyTime) = (0, DateTime.MinValue);
        }
        UpdatePurchasableTime();
    }

    public void OnPubMileageInfo(IEnumerable<MileageRewardData> nextRewards)
    {
        foreach (var next in nextRewards)
        {
            var track = Array.Find(Tables.PubMileageReward.MileagePointDataList, row => row.PubMileagePoint == next.poinTypet);
            var chest = Array.Find(Tables.BuildingPub.DataList, row => row.RewardDataNode.StuffId == track?.PushMileageGachaId);
            if (track is { IsAutoUse: false } && chest is not null)
                _mileage[chest.ChestType] = new MileageData(next.poinTypet, next.nextReward, track.MileageCost);
        }
    }

    /// <summary>Null when it was refused or not answered. What is owned changes by the server's own messages.</summary>
    public async Task<Purchase?> SendBuy(EChestType type, long count, bool byFree, bool byGem)
    {
        var request = new CS_PUB_CHEST_BUY
        {
            type = type,
            count = count,
            byFree = byFree,
            byGem = byGem,
        };
        var reply = await NetworkManager.Instance.Send<SC_PUB_CHEST_BUY>(request);
        return reply?.result == EResultCS.Success ? new Purchase(reply.stuffs, reply.mileageStuffs) : null;
    }

    /// <summary>The chest of the forced tutorial, which holds the commander whom the player's people begin with.</summary>
    public async Task<Purchase?> SendTutorial()
    {
        var reply = await NetworkManager.Instance.Send<SC_TUTORIAL_FORCED_SUMMON>(new CS_TUTORIAL_FORCED_SUMMON());
        if (reply?.result != EResultCS.Success)
            return null;
        var gifts = MyCharacterContextManager.Instance.CivilizationDataNode?.StartStuffList ?? [];
        var rewards = gifts
            .Where(static row => row.StuffType == EStuffType.Commander)
            .Select(static row => StuffData.Of(row.StuffType, StuffUtil.GetTemplateIdFromId(row.StuffType, row.StuffId), row.StuffAmount));
        return new Purchase([.. rewards], []);
    }

    private void OnDayHasPassed()
    {
        (Silver.TodayBuyCount, Silver.LastBuyTime) = (0, DateTime.MinValue);
        UpdatePurchasableTime();
    }

    private void UpdatePurchasableTime()
    {
        var stats = StatManager.Instance;
        Silver.FreeChestCount = (int)stats.GetTotal(EStatType.FreeSilverChest);
        Silver.FreePurchasableTime =
            Silver.FreePurchasableCount < 1
                ? DateTime.MinValue
                : Silver.LastBuyTime.AddMilliseconds(EGeneralSetting.OpenChestCoolTime.GetNodeValue());
        var gold = GetOrCreateChestInfo(EChestType.GoldChest);
        gold.FreePurchasableTime = gold.LastBuyTime.AddSeconds(Math.Max(0, (int)stats.GetTotal(EStatType.FreeGoldChest)));

        _watches.Clear();
        foreach (var chest in _chests.Values)
            if (chest.IsCooling)
                _watches.Run(token => TellWhenFree(chest, token));
        Tell();
    }

    private async Task TellWhenFree(ChestInfo chest, CancellationToken token)
    {
        await Wait.Until(() => !chest.IsCooling, token);
        Tell();
    }

    private void Tell()
    {
        IsExistFreeBox.Value = _chests.Values.Any(static chest => chest.IsFree);
        OnChestInfoUpdated.Raise();
        UIFloatingManager.Instance.FloatingEventControl.ExecuteTriggerForBuildings(
            EFloatingEventTriggerType.PubFreeBoxStateChange,
            EBuildingType.Pub
        );
    }
}
