using DataCenter.EventDailyOpenQuest;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One event's quests of the days that have opened, and the chests that claimed quests open one after another.</summary>
public sealed class DailyOpenQuestsInfo
{
    private readonly OrderedDictionary<int, (int Day, int Column, QuestAttainment Quest)> _quests = [];
    private readonly List<EventDailyOpenSectionQuestData> _sections = [];

    public Signal OnQuestUpdated { get; } = new();

    public IEnumerable<QuestAttainment> WholeQuests => _quests.Values.Select(static one => one.Quest);
    public IReadOnlyList<EventDailyOpenSectionQuestData> Sections => _sections;

    /// <summary>How many quests have been claimed.</summary>
    public int CurrentOverRewardCount => WholeQuests.Count(static quest => quest.IsRewareded);
    public bool HasReddotSectionRewardBox => _sections.Exists(static section => section.IsCompelete);

    public void AddDayColumn(int day, int column, IEnumerable<QuestNode> rows)
    {
        foreach (var row in rows)
            _quests.TryAdd(
                row.TemplateId,
                (day, column, new QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList))
            );
    }

    /// <summary>Column after column; null when the day has none of them.</summary>
    public IEnumerable<QuestAttainment>? GetWholeDayQuestAttainments(int day, int minColumn, int maxColumn)
    {
        var found = _quests.Values.Where(one => one.Day == day && one.Column >= minColumn && one.Column <= maxColumn).ToList();
        return found.Count > 0 ? found.OrderBy(static one => one.Column).Select(static one => one.Quest) : null;
    }

    /// <summary>Only the first call builds them.</summary>
    public void AddSectionQuests(IEnumerable<RewardSectionNode> rows)
    {
        if (_sections.Count > 0)
            return;
        _sections.AddRange(rows.Select(static row => new EventDailyOpenSectionQuestData(row)));
        UpdateSectionQuest();
    }

    public void UpdateQuestData(IEnumerable<EventDailyOpenQuestAttainData> records)
    {
        foreach (var record in records)
            _quests.GetValueOrDefault(record.questTemplateId).Quest?.UpdateAchieve(record);
        UpdateSectionQuest();
    }

    /// <summary>The chests up to that place in the list are claimed; -1 for none.</summary>
    public void InitializeSectionQuest(int lastRewardedSectionIndex)
    {
        foreach (var section in _sections.Take(lastRewardedSectionIndex + 1))
            section.UpdateAchieve(section.GoalAmount, rewarded: true);
        UpdateSectionQuest();
    }

    /// <summary>Changes nothing when an earlier chest is not claimed here: the server then counts differently.</summary>
    public void ClaimSectionQuest(int lastRewardedSectionIndex)
    {
        if (_sections.Take(lastRewardedSectionIndex).All(static section => section.IsRewareded))
            InitializeSectionQuest(lastRewardedSectionIndex);
    }

    // Only the first chest that is not claimed counts.
    private void UpdateSectionQuest()
    {
        if (_sections.Find(static section => !section.IsRewareded) is { IsCompelete: false } next)
            next.UpdateAchieve(CurrentOverRewardCount, rewarded: false);
        OnQuestUpdated.Raise();
    }
}
