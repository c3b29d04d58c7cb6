using ClientNetwork;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The pub's chests: when each can be opened free of charge, how to buy them, and the rewards for stamps. Each opened chest gives a stamp.
/// </summary>
public sealed class PubManager : VanillaSingleton<PubManager>
{
    /// <summary>How often one kind of chest can be opened free of charge, and when next.</summary>
    public sealed class ChestInfo(EChestType chestType)
    {
        [Listed]
        public EChestType ChestType => chestType;
        public int TodayBuyCount { get; internal set; }
        public DateTime LastBuyTime { get; internal set; }
        public int FreeChestCount { get; internal set; } = 1;

        /// <summary>When the next free opening is possible; `DateTime.MinValue` when none is left today.</summary>
        public DateTime FreePurchasableTime { get; internal set; }

        /// <summary>
        /// The free openings that are left today. Only the silver chest has a daily number of them; for the others this is always 1.
        /// </summary>
        public int FreePurchasableCount => chestType == EChestType.SilverChest ? Math.Max(0, FreeChestCount - TodayBuyCount) : 1;

        public bool IsCooling => FreePurchasableTime > TimeUtil.Now;
        public bool IsFree => FreePurchasableCount > 0 && !IsCooling;
    }

    /// <summary>
    /// The next reward for the stamps from one kind of chest, and how many stamps it costs. The player claims it with a button.
    /// </summary>
    public sealed record MileageData(EPointType PointType, StuffData StuffData, long MileageCost);

    /// <summary>
    /// What a purchase has brought: the contents of the chests, and those rewards for stamps that the player need not claim.
    /// </summary>
    public sealed record Purchase(IReadOnlyList<StuffData> Rewards, IReadOnlyList<StuffData> MileageRewards);

    private readonly Dictionary<EChestType, ChestInfo> _chests = [];
    private readonly Dictionary<EChestType, MileageData> _mileage = [];
    private readonly Lifetime _watches = new();

    public ReactiveProperty<bool> IsExistFreeBox { get; } = new(false);

    /// <summary>Raised when the chests' free openings have changed, also when a waiting time is over.</summary>
    public Signal OnChestInfoUpdated { get; } = new();

    /// <summary>Whether the chest on the left side of the pub is shown. The cheat menu can hide it.</summary>
    public bool LeftStoneShow { get; set; } = true;
    public bool RightStoneShow { get; set; } = true;

    /// <summary>The last introduction of a new commander that was requested. The next introduction waits for its end.</summary>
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

    /// <summary>Returns the next reward for this chest's stamps; null when there is none, or the player need not claim it.</summary>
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

    /// <summary>
    /// Buys chests. Returns null when the server refuses or doesn't reply. Other messages add the rewards to what the player owns.
    /// </summary>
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

    /// <summary>Opens the chest of the tutorial, which contains the first commander of the player's civilization.</summary>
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
