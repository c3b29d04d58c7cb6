using DataCenter;

namespace Verdanth;

/// <summary>Keeps the quests of every kind. Only the server counts progress: the quests here show what it has told.</summary>
public sealed partial class QuestManager : ComponentSingleton<QuestManager>
{
    private readonly DailyQuests _dailyQuest = new();
    private readonly SideQuests _sideQuest = new();
    private readonly SequenceQuests _sequenceQuests = new();
    private readonly GuideMissions _guideMissions = new();
    private readonly BattlePassQuests _battlePassQuests = new();
    private readonly GuideMissionIndicator _indicator = new();
    private bool _isTakingAll;

    // --- Side and daily quests

    public void InitailizeSideQuests(IEnumerable<SideQuestData> records)
    {
        _sideQuest.InitializeQuest(records);
        Refresh(ReddotTagHelper.SideQuestReddotTag);
    }

    public void UpdateSideQuests(IEnumerable<SideQuestData> records)
    {
        _sideQuest.UpdateQuest(records);
        Refresh(ReddotTagHelper.SideQuestReddotTag);
    }

    public void InitializeDailyQuestGroup(int templeLevel) => _dailyQuest.InitializeQuestGroup(templeLevel);

    public void InitailizeDailyQuests(IEnumerable<DailyQuestData> records)
    {
        _dailyQuest.UpdateQuestOnLogin(records);
        Refresh(ReddotTagHelper.DailyQuestReddotTag);
    }

    public void UpdateDailyQuests(IEnumerable<DailyQuestData> records)
    {
        _dailyQuest.UpdateQuest(records);
        Refresh(ReddotTagHelper.DailyQuestReddotTag);
    }

    /// <summary>Returns the side quests, beginning with those that can be claimed.</summary>
    public IEnumerable<QuestAttainment> GetSideQuests() => _sideQuest.All.OrderByDescending(static quest => quest.State);

    public IEnumerable<DailyQuestAttainmentData> GetDailyQuests() => _dailyQuest.All.Where(static quest => !quest.IsPointQuest);

    public IEnumerable<DailyQuestAttainmentData> GetPointDailyQuests() => _dailyQuest.All.Where(static quest => quest.IsPointQuest);

    public IEnumerable<QuestAttainment> GetWholePureQuests() => GetSideQuests().Concat(GetDailyQuests()).Concat(GetPointDailyQuests());

    public QuestAttainment? GetSpecificSideQuest(int templateId) => _sideQuest.Find(templateId);

    /// <summary>Returns the task or chest of the day in that group; null for none.</summary>
    public DailyQuestAttainmentData? GetSpecificDailyQuest(int groupTId) => _dailyQuest.Find(groupTId);

    public long GetPointDailyQuestTodayMaxPoint() => _dailyQuest.TodayMaxDailyPoint;

    /// <summary>Returns the signal that is raised at each change, with the quests whose rewards have just been claimed.</summary>
    public Signal<IReadOnlyList<QuestAttainment>> GetSideQuestUpdateSubscriber() => _sideQuest.OnQuestUpdated;

    /// <summary>
    /// Returns the signal that is raised at each change and on a new day, with the quests whose rewards have just been claimed.
    /// </summary>
    public Signal<IReadOnlyList<QuestAttainment>> GetDailyQuestUpdateSubscriber() => _dailyQuest.OnQuestUpdated;

    // --- The story, the shop's chains of quests and the battle pass

    public GuideMissions GetGuideMissions() => _guideMissions;

    public void InitializeGuideMissionIndicator() => _indicator.Start();

    public SequenceQuests GetSequenceQuests() => _sequenceQuests;

    /// <summary>Builds the missions of a battle pass that has begun, without progress.</summary>
    public void InitailizeBattlePassQuests() => _battlePassQuests.InitializeQuest();

    public void UpdateBattlePassQuests(IReadOnlyList<BattlePassAttainData> records)
    {
        if (records.Count > 0)
            _battlePassQuests.InitializeQuestFromServer(records);
    }

    public IEnumerable<BattlePassQuestAttainmentData> GetBattlePassDailyQuests() =>
        _battlePassQuests.All.Where(static one => !one.IsSeason);

    public IEnumerable<BattlePassQuestAttainmentData> GetBattlePassSeasonQuests() =>
        _battlePassQuests.All.Where(static one => one.IsSeason);

    public Signal GetBattlePassQuestUpdateSubscriber() => _battlePassQuests.OnQuestUpdated;

    // --- Toasts and rewards

    public static void ShowCompleteToast([RowOf("UIToast")] string toastId, string questName)
    {
        UIToastManager.Instance.ShowToastFormat(toastId, questName);
        Audio.Play(Audio.Find("quest_done"));
    }

    /// <summary>Shows a quest's rewards: those of a chest of the day in a window, all others in one line.</summary>
    public static void ShowRewardedToast(IEnumerable<UIStuffIcon.DataParam> rewards, bool isDailyPoint)
    {
        if (isDailyPoint)
            UIRewardSystem.Instance.ShowPubRewardPopup(rewards);
        else
            UIRewardSystem.Instance.ShowMessageToast(rewards);
    }

    /// <summary>
    /// Claims one quest after another, and then shows all rewards in one window, even if one of the claims fails. Does nothing while an
    /// earlier call is still claiming.
    /// </summary>
    /// <param name="quests">Each quest is read only when the claim of the one before is over.</param>
    /// <param name="claim">True when the server has paid.</param>
    public async Task TakeAll<T>(IEnumerable<T> quests, Func<T, Task<bool>> claim)
        where T : QuestAttainment
    {
        if (_isTakingAll)
            return;
        _isTakingAll = true;
        List<UIStuffIcon.DataParam> rewards = [];
        try
        {
            foreach (var quest in quests)
                if (await claim(quest))
                    rewards.AddRange(quest.RewardStuffParams);
        }
        finally
        {
            _isTakingAll = false;
            ShowTogether(rewards);
        }
    }

    private static void ShowTogether(IReadOnlyList<UIStuffIcon.DataParam> rewards)
    {
        if (rewards.Count > 0)
            UIRewardSystem.Instance.ShowPubRewardPopup(
                rewards
                    .GroupBy(static one => (one.Type, one.Id))
                    .Select(static same => same.First() with { Amount = same.Sum(static one => one.Amount) })
            );
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Life.Add(_indicator);
        TimeUtil.OnDayHasPassed.Subscribe(Life, _ => OnNewDay());
    }

    private void OnNewDay()
    {
        if (_dailyQuest.IsFirstInitailized && MyCharacterContextManager.Instance.MyCityData is { } city)
            _dailyQuest.RefreshOnDailyReset(city.TempleLevel);
        _battlePassQuests.RefreshDailyPassQuests();
        _eventOnlyQuests.ResetDailyEvents();
        Refresh(ReddotTagHelper.DailyQuestReddotTag);
        Refresh(ReddotTagHelper.EventQuestReddotTag);
    }

    private static void Refresh(ORVEKGameplayTag tag) => ReddotManager.Instance.Refresh(tag);
}
