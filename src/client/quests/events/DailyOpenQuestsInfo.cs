using DataCenter.EventDailyOpenQuest;

namespace Verdanth;

/// <summary>
/// The quests of an event that opens new ones each day, and its chests. The chests are claimed in their order, each after a number of
/// claimed quests.
/// </summary>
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

    /// <summary>Returns the day's quests, sorted by the window's columns; null when the day has none in these columns.</summary>
    public IEnumerable<QuestAttainment>? GetWholeDayQuestAttainments(int day, int minColumn, int maxColumn)
    {
        var found = _quests.Values.Where(one => one.Day == day && one.Column >= minColumn && one.Column <= maxColumn).ToList();
        return found.Count > 0 ? found.OrderBy(static one => one.Column).Select(static one => one.Quest) : null;
    }

    /// <summary>Builds the chests. Does nothing when there are some already.</summary>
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

    /// <summary>Marks the chests up to that index as claimed; -1 for none.</summary>
    public void InitializeSectionQuest(int lastRewardedSectionIndex)
    {
        foreach (var section in _sections.Take(lastRewardedSectionIndex + 1))
            section.UpdateAchieve(section.GoalAmount, rewarded: true);
        UpdateSectionQuest();
    }

    /// <summary>
    /// Marks a chest as claimed. Does nothing when an earlier chest is still unclaimed in this list, since the list then differs from the
    /// server's.
    /// </summary>
    public void ClaimSectionQuest(int lastRewardedSectionIndex)
    {
        if (_sections.Take(lastRewardedSectionIndex).All(static section => section.IsRewareded))
            InitializeSectionQuest(lastRewardedSectionIndex);
    }

    // Shows the number of claimed quests as the progress of the next chest to claim. The chests after it show no progress yet.
    private void UpdateSectionQuest()
    {
        if (_sections.Find(static section => !section.IsRewareded) is { IsCompelete: false } next)
            next.UpdateAchieve(CurrentOverRewardCount, rewarded: false);
        OnQuestUpdated.Raise();
    }
}
