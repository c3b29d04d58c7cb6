using DataCenter;
using DataCenter.DailyQuest;

namespace Verdanth;

/// <summary>The tasks and chests of the day: one quest of each group, chosen by the temple's level.</summary>
public sealed class DailyQuests
{
    private readonly OrderedDictionary<int, DailyQuestAttainmentData> _byGroup = [];

    public Signal<IReadOnlyList<QuestAttainment>> OnQuestUpdated { get; } = new();

    public IEnumerable<DailyQuestAttainmentData> All => _byGroup.Values;

    /// <summary>The points at which the day's progress bar is full: the highest goal of a chest.</summary>
    public long TodayMaxDailyPoint { get; private set; }
    public bool IsFirstInitailized { get; private set; }

    public DailyQuestAttainmentData? Find(int groupTid) => _byGroup.GetValueOrDefault(groupTid);

    /// <summary>Builds the day's quests. A task that was begun but not claimed stays, whatever the temple's level.</summary>
    public void InitializeQuestGroup(int templeLevel)
    {
        IsFirstInitailized = true;
        var startLevel = CalculateStartLevel(templeLevel);
        foreach (var group in DataContext.Tables.DailyQuest.GroupList)
        {
            if (Find(group.TemplateId) is { IsPointQuest: false, CurrentAmount: > 0, IsRewareded: false })
                continue;
            if (Array.Find(group.QuestList, row => row.StartTempleLevel == startLevel) is { } row)
                Put(group, row);
            else
                _byGroup.Remove(group.TemplateId);
        }
    }

    public void RefreshOnDailyReset(int templeLevel)
    {
        InitializeQuestGroup(templeLevel);
        OnQuestUpdated.Raise([]);
    }

    /// <summary>
    /// Takes over the server's records after the login, without toasts. Each task is one of a group of quests, and the records also tell
    /// which one.
    /// </summary>
    public void UpdateQuestOnLogin(IEnumerable<DailyQuestData> records)
    {
        foreach (var record in records)
        {
            var group = DataContext.Tables.DailyQuest.GetGroupNodeByIndex(record.groupTemplateId);
            if (Find(record.groupTemplateId) is not { } quest || group?.GetQuestNodeByIndex(record.questTemplateId) is not { } row)
                continue;
            if (quest.TemplateId != row.TemplateId)
                quest = Put(group, row);
            quest.UpdateAchieve(record, isQuiet: true);
        }
        OnQuestUpdated.Raise([]);
    }

    public void UpdateQuest(IEnumerable<DailyQuestData> records)
    {
        List<QuestAttainment> rewarded = [];
        foreach (var record in records)
        {
            if (Find(record.groupTemplateId) is not { } quest)
                continue;
            if (record.rewarded && !quest.IsRewareded)
                rewarded.Add(quest);
            quest.UpdateAchieve(record);
        }
        OnQuestUpdated.Raise(rewarded);
    }

    // Returns the level for which the tasks are chosen: the highest one in the first group's rows that the temple has reached.
    private static int CalculateStartLevel(int templeLevel) =>
        (DataContext.Tables.DailyQuest.GroupList.FirstOrDefault()?.QuestList ?? [])
            .Select(static row => row.StartTempleLevel)
            .Where(level => level <= templeLevel)
            .DefaultIfEmpty(1)
            .Max();

    private DailyQuestAttainmentData Put(GroupNode group, QuestNode row)
    {
        if (group.IsPointQuest)
            TodayMaxDailyPoint = Math.Max(TodayMaxDailyPoint, row.GoalAmount);
        var made = new DailyQuestAttainmentData(group, row) { IconResourcePath = row.IconResourcePath };
        _byGroup[group.TemplateId] = made;
        return made;
    }
}
