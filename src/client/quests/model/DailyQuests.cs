using DataCenter;
using DataCenter.DailyQuest;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The tasks and chests of the day: one quest of each group, chosen by the temple's level.</summary>
public sealed class DailyQuests
{
    private readonly OrderedDictionary<int, DailyQuestAttainmentData> _byGroup = [];

    public Signal<IReadOnlyList<QuestAttainment>> OnQuestUpdated { get; } = new();

    public IEnumerable<DailyQuestAttainmentData> All => _byGroup.Values;

    /// <summary>The full length of the points' bar. It only rises.</summary>
    public long TodayMaxDailyPoint { get; private set; }
    public bool IsFirstInitailized { get; private set; }

    public DailyQuestAttainmentData? Find(int groupTid) => _byGroup.GetValueOrDefault(groupTid);

    /// <summary>Builds the day's set. A task that is begun and not claimed stays, whatever the level.</summary>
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

    /// <summary>The server's word also decides which quest stands for a group. Nothing toasts.</summary>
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

    // The first group's rows say at which levels the tasks change.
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
