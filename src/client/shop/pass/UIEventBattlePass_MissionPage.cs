namespace Verdanth;

/// <summary>The pass's missions of the day and of the season. The list keeps its order until a tab is chosen again.</summary>
public sealed class UIEventBattlePass_MissionPage : UIWidget
{
    /// <summary>The kinds of missions, in the order of the tabs.</summary>
    private enum EMissionType
    {
        Daily,
        Season,
    }

    [Required]
    private UITab _missionTab;

    [Required]
    private UIScrollListView _missionScroll;

    /// <summary>Raised when a mission's points were claimed, with the object from which they fly.</summary>
    public Signal<(SceneObject From, long Amount)> OnPointsClaimed { get; } = new();

    private static QuestManager Quests => QuestManager.Instance;

    public void OnOpen() =>
        OnSelectTab(BattlePassManager.Instance.GetSeasonMissionReddotCount() > 0 ? EMissionType.Season : EMissionType.Daily);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _missionTab.OnTabItemClick.Listen(_disposables, index => OnSelectTab((EMissionType)index));
        Quests.GetBattlePassQuestUpdateSubscriber().Listen(_disposables, _missionScroll.Refill);
    }

    private void OnSelectTab(EMissionType type)
    {
        _missionTab.SetToggleOn((int)type, notify: false);
        var missions = type == EMissionType.Season ? Quests.GetBattlePassSeasonQuests() : Quests.GetBattlePassDailyQuests();
        _missionScroll.Show<UIEventBattlePassMissionItem, BattlePassQuestAttainmentData>(
            [.. missions.OrderBy(static one => (one.IsRewareded, !one.IsCompelete, one.CurrentAmount == 0, one.GetSortOrder()))],
            (item, mission) => item.SetData(Latest(mission), OnPointsClaimed)
        );
    }

    // Returns the mission's current object. A new day brings new objects, so the one in the list may be outdated.
    private static BattlePassQuestAttainmentData Latest(BattlePassQuestAttainmentData mission) =>
        Quests
            .GetBattlePassDailyQuests()
            .Concat(Quests.GetBattlePassSeasonQuests())
            .FirstOrDefault(one => one.TemplateId == mission.TemplateId)
        ?? mission;
}
