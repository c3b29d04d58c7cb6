using DataCenter;
using DataCenter.BattlePass;
using PassRow = DataCenter.BattlePass.DataNode;

namespace Verdanth;

/// <summary>
/// The season's pass: the player's record from the server, and all that follows from it. Without a record there is no pass.
/// </summary>
public sealed class BattlePassManager : VanillaSingleton<BattlePassManager>
{
    public enum PurchaseState
    {
        NotPurchase,

        /// <summary>The pass's box is in the bag, unopened.</summary>
        Purchase,
        PremiumRegister,
    }

    public enum BattlePassRewardState
    {
        Normal,
        Complete,
        Rewarded,
    }

    /// <summary>The player's record, with the schedule and the row that it belongs to.</summary>
    private sealed record Season(BattlePassData Record, ScheduleData Schedule, PassRow Row);

    private List<ScheduleData> _battlePassScheduleList = [];
    private Season? _season;

    /// <summary>
    /// Raised when the server has sent the player's record: with true after a change, with false when the pass was loaded anew.
    /// </summary>
    public Signal<bool> OnUpdateBattlePass { get; } = new();

    public RoundNode? Round => _season?.Row.GetRoundNode(_season.Record.round);
    public MissionGroupNode? MissionGroup => Round is { } round ? Table.GetMissionGroupNode(round.MissionGroupId) : null;
    public RewardGroupNode? RewardGroup => Round is { } round ? Table.GetRewardGroupNode(round.RewardGroupId) : null;

    /// <summary>The package that unlocks the premium rewards.</summary>
    public PackageData? Package => PackageManager.Instance.GetPackageData(Table.SettingNode.PackageId);

    /// <summary>The day of the season, counted from 1.</summary>
    public int CurrentBattlePassDay => _season is null ? 1 : (TimeUtil.Now - _season.Schedule.startDate).Days + 1;

    public int LevelUpExp => _season?.Row.LevelUpExp ?? 0;
    public int MaxPassLevel => _season?.Row.MaxBattlePassLevel ?? 0;
    public int PremiumRewardExp => _season?.Row.PremiumRewardExp ?? 0;
    public DateTime EndDate => _season?.Schedule.endDate ?? TimeUtil.Now;

    private static Root Table => DataContext.Tables.BattlePass;
    private static NetworkManager Net => NetworkManager.Instance;

    private ScheduleData? Running =>
        _battlePassScheduleList.Find(static one => one.startDate <= TimeUtil.Now && TimeUtil.Now < one.endDate);
    private int ServerId => ScheduleManager.Instance.GetServerId(Running?.templateId ?? -1);

    public void InitializeSchedule(List<ScheduleData> schedules) =>
        _battlePassScheduleList = schedules.FindAll(static one => one.contentsType == EScheduleContentsType.BattlePass);

    /// <summary>Takes over the player's record. A record with an unknown schedule or pass leaves the player without a pass.</summary>
    public void InitializeBattlePassEvent(BattlePassData record, bool isRefresh)
    {
        var schedule = _battlePassScheduleList.Find(one => one.templateId == record.scheduleTId);
        _season =
            schedule is not null && Table.GetDataNodeByIndex(schedule.contentsTemplateId) is { } row
                ? new Season(record, schedule, row)
                : null;
        if (!isRefresh)
            QuestManager.Instance.InitailizeBattlePassQuests();
        ReddotManager.Instance.Refresh([ReddotTagHelper.BattlePassRewardTag, ReddotTagHelper.BattlePassAllTag]);
        OnUpdateBattlePass.Raise(isRefresh);
    }

    /// <summary>True when a season is running and the temple is high enough for it.</summary>
    public bool IsProcessingRound() =>
        Running is { } schedule
        && MyCharacterContextManager.Instance.MyCityData?.TempleLevel
            >= Table.GetDataNodeByIndex(schedule.contentsTemplateId)?.StartTempleLevel;

    [Listed]
    public TimeSpan GetRemainedTime() => _season is null ? TimeSpan.Zero : EndDate - TimeUtil.Now;

    // --- Levels

    /// <summary>Returns the level that the player's experience gives, even if it is beyond the last level.</summary>
    public int GetUserLevel() => _season is null ? 0 : PackageRules.PassLevelAt(_season.Row, _season.Record.exp);

    public int GetPlayerLevel() => Math.Min(GetUserLevel(), MaxPassLevel);

    public bool IsMaxLevelUser() => GetUserLevel() >= MaxPassLevel;

    /// <summary>Returns the bar's experience, up to the last level's. One level's worth is added, since players begin at level 1.</summary>
    public long GetTotalExp() => Math.Min((_season?.Record.exp ?? 0) + LevelUpExp, (long)MaxPassLevel * LevelUpExp);

    public long GetExpReqFromNextLevel() => _season?.Row.ExpToNextLevel(_season.Record.exp) ?? 0;

    public long CalcPriceGemFromPurchaseExp() => _season?.Row.PriceOfNextLevel(_season.Record.exp) ?? 0;

    // --- Rewards and missions

    public int GetLastRewardedLevel(EBattlePassRewardRequestType track) =>
        (track == EBattlePassRewardRequestType.Free ? _season?.Record.lastFreeRewardedLevel : _season?.Record.lastPremiumRewardedLevel)
        ?? 0;

    /// <summary>Returns the state of a level's reward, whether or not the premium track is unlocked.</summary>
    public BattlePassRewardState GetRewardState(int level, EBattlePassRewardRequestType track)
    {
        if (GetLastRewardedLevel(track) >= level)
            return BattlePassRewardState.Rewarded;
        return GetUserLevel() >= level ? BattlePassRewardState.Complete : BattlePassRewardState.Normal;
    }

    /// <summary>Whether the earlier rewards of the track are taken: rewards can only be taken in order.</summary>
    public bool IsAbleReqRewarded(EBattlePassRewardRequestType track, int level) => GetLastRewardedLevel(track) + 1 >= level;

    /// <summary>Returns the index of the first level with a reward to claim, or else of the player's level.</summary>
    public int GetMinAbleRewardLevel() => Math.Max(0, Math.Min(OpenTracks().Min(GetLastRewardedLevel), GetPlayerLevel() - 1));

    public int GetRewardReddotCount() => OpenTracks().Sum(track => Math.Max(0, GetPlayerLevel() - GetLastRewardedLevel(track)));

    public int GetDailyMissionReddotCount() =>
        QuestManager.Instance.GetBattlePassDailyQuests().Count(static mission => mission.IsCompelete);

    public int GetSeasonMissionReddotCount() =>
        QuestManager.Instance.GetBattlePassSeasonQuests().Count(static mission => mission.IsCompelete);

    public int GetMissionReddotCount() => GetDailyMissionReddotCount() + GetSeasonMissionReddotCount();

    public PurchaseState GetPurchaseState()
    {
        if (_season?.Record.premiumRegister == true)
            return PurchaseState.PremiumRegister;
        return _season is not null && Package?.OwnedBox is not null ? PurchaseState.Purchase : PurchaseState.NotPurchase;
    }

    // --- Requests. Each ends when the server has replied; the player's new record has come before that.

    /// <summary>
    /// Fetches the player's record, unless there is one of the running season. Returns true when there is a pass to show.
    /// </summary>
    public async Task<bool> Sync()
    {
        if (Running?.templateId is { } running && running == _season?.Schedule.templateId)
            return IsProcessingRound();
        var request = new CS_BATTLE_PASS_SYNC { serverId = ServerId, scheduleTemplateId = Running?.templateId ?? -1 };
        return await Net.Send<SC_BATTLE_PASS_SYNC>(request) is { result: EResultCS.Success } && IsProcessingRound();
    }

    public async Task ReqBattlePassUnLook()
    {
        if (GetPurchaseState() == PurchaseState.Purchase)
            await Package!.UseOwnedBox();
    }

    /// <summary>Buys the experience that is missing to the next level.</summary>
    public async Task<bool> ReqBattlePassPointPurchase() =>
        await Net.Send<SC_BATTLE_PASS_PURCHASE_EXP>(new CS_BATTLE_PASS_PURCHASE_EXP { serverId = ServerId })
            is { result: EResultCS.Success };

    /// <summary>Claims the next reward of one track, or all rewards that wait. Returns null when the server has refused.</summary>
    public async Task<SC_BATTLE_PASS_RECEIVE_LEVEL_REWARD?> ReqLevelReward(EBattlePassRewardRequestType type)
    {
        var reply = await Net.Send<SC_BATTLE_PASS_RECEIVE_LEVEL_REWARD>(
            new CS_BATTLE_PASS_RECEIVE_LEVEL_REWARD { serverId = ServerId, requestType = type }
        );
        return reply?.result == EResultCS.Success ? reply : null;
    }

    public async Task<bool> ReqMissionReward(BattlePassQuestAttainmentData mission)
    {
        var request = new CS_BATTLE_PASS_RECEIVE_MISSION_REWARD { serverId = ServerId, missionTemplateId = mission.TemplateId };
        return await Net.Send<SC_BATTLE_PASS_RECEIVE_MISSION_REWARD>(request) is { result: EResultCS.Success };
    }

    private EBattlePassRewardRequestType[] OpenTracks() =>
        _season?.Record.premiumRegister == true
            ? [EBattlePassRewardRequestType.Free, EBattlePassRewardRequestType.Premium]
            : [EBattlePassRewardRequestType.Free];
}
