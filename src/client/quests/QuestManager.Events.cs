using DailyOpenRow = DataCenter.EventDailyOpenQuest.QuestNode;

namespace Verdanth;

// The quests of live events. An event is found by the template id of its schedule. Records for an event that was not added are dropped.
public sealed partial class QuestManager
{
    private readonly EventQuests _eventOnlyQuests = new();
    private readonly EventQuests _eventSwitchPointQuests = new();
    private readonly EventQuests _eventStageRankingQuests = new();
    private readonly EventDailyOpenQuests _eventDailyOpenQuests = new();

    // --- Simple events, and events that start again each day

    [Listed]
    public bool IsEventOnlyQuestsInitialized(int scheduleTId) => _eventOnlyQuests.Has(scheduleTId);

    public void InitializeEventSimpleQuests(int scheduleTId, IEnumerable<DataCenter.EventSimpleQuest.QuestNode> rows) =>
        AddEventOnly(
            scheduleTId,
            rows.Select(static row => new QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList)),
            isDailyReset: false
        );

    public void InitializeEventDailyResetQuests(int scheduleTId, IEnumerable<DataCenter.EventDailyResetQuest.QuestNode> rows) =>
        AddEventOnly(
            scheduleTId,
            rows.Select(static row => new QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList)),
            isDailyReset: true
        );

    public void UpdateEventSimpleQuests(IEnumerable<EventSimpleQuestAttainData> records)
    {
        _eventOnlyQuests.Update(records, static record => record.questTemplteId);
        Refresh(ReddotTagHelper.EventQuestReddotTag);
    }

    public void UpdateEventDailyResetQuests(IEnumerable<EventDailyResetQuestAttainData> records)
    {
        _eventOnlyQuests.Update(records, static record => record.questTemplateId);
        Refresh(ReddotTagHelper.EventQuestReddotTag);
    }

    public IEnumerable<QuestAttainment>? GetEventOnlyWholeQuests(int scheduleTId) => _eventOnlyQuests.All(scheduleTId);

    public Signal GetEventOnlyQuestsUpdateSubscriber() => _eventOnlyQuests.OnQuestUpdated;

    // --- Events with a ranking by points ("switch point")

    [Listed]
    public bool IsEventSwitchPointQuestInitialized(int scheduleTId) => _eventSwitchPointQuests.Has(scheduleTId);

    public void InitializeSwitchPointQuests(int scheduleTId, DataCenter.EventSwitchPointQuest.DataNode dataNode)
    {
        var rows = dataNode.QuestList.OrderBy(static row => row.TemplateId);
        if (!_eventSwitchPointQuests.Has(scheduleTId))
            _eventSwitchPointQuests.Put(
                scheduleTId,
                rows.Select(static row => new QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList))
            );
    }

    public void UpdateSwitchPointQuests(IReadOnlyList<EventSwitchPointAttainData> records)
    {
        if (records.Count == 0)
            return;
        _eventSwitchPointQuests.Update(records, static record => record.questTemplateId);
        Refresh(ReddotTagHelper.EventSwitchPointReddotTag);
    }

    public IEnumerable<QuestAttainment>? GetEventSwitchPointQuests(int scheduleTId) => _eventSwitchPointQuests.All(scheduleTId);

    /// <summary>
    /// Returns the signal for switch-point events, whatever the method's name says. The overload with a schedule is for events with ranked
    /// stages.
    /// </summary>
    public Signal GetEventStageRankingQuestUpdateSubscriber() => _eventSwitchPointQuests.OnQuestUpdated;

    // --- Events with ranked stages

    /// <summary>
    /// Replaces an event's quests by those of the stage that begins. Whoever listens to the event's signal need not subscribe again.
    /// </summary>
    public void InitializeStageRankingQuests(int scheduleTId, IEnumerable<DataCenter.EventStageRanking.QuestNode> rows) =>
        _eventStageRankingQuests.Put(
            scheduleTId,
            rows.Select(static row => new QuestAttainment(row.TemplateId, row.AttainmentId, row.GoalAmount, row.RewardList))
        );

    public void ClearStageRankingQuests(int scheduleTId)
    {
        if (_eventStageRankingQuests.Has(scheduleTId))
            _eventStageRankingQuests.Put(scheduleTId, []);
        Refresh(ReddotTagHelper.EventStageRankingReddotTag);
    }

    public void UpdateStageRankingQuests(IReadOnlyList<EventStageRankingAttainData> records)
    {
        if (records.Count == 0)
            return;
        _eventStageRankingQuests.Update(records, static record => record.questTemplateId);
        Refresh(ReddotTagHelper.EventStageRankingReddotTag);
    }

    public IEnumerable<QuestAttainment>? GetEventStageRankingQuests(int scheduleTId) => _eventStageRankingQuests.All(scheduleTId);

    public Signal? GetEventStageRankingQuestUpdateSubscriber(int scheduleTId) => _eventStageRankingQuests.UpdatesOf(scheduleTId);

    // --- Events that open new quests each day

    public void AddEventDailyOpenQuests(int scheduleTId, IEnumerable<(int Day, int Column, IEnumerable<DailyOpenRow> Rows)> columns) =>
        _eventDailyOpenQuests.Add(scheduleTId, columns);

    public void AddEventDailyOpenSectionQuest(int scheduleTId, IEnumerable<DataCenter.EventDailyOpenQuest.RewardSectionNode> rows) =>
        _eventDailyOpenQuests.Find(scheduleTId)?.AddSectionQuests(rows);

    public void InitializeEventDailyOpenSectionQuest(IEnumerable<EventDailyOpenQuestSectionRewardInfo> infos)
    {
        foreach (var info in infos)
            _eventDailyOpenQuests.Find(info.scheduleTId)?.InitializeSectionQuest(info.lastRewardedSectionIndex);
        Refresh(ReddotTagHelper.EventDailyOpenReddotTag);
    }

    public void ClaimEventDailyOpenSectionQuest(int scheduleTId, int lastRewardedSectionIndex)
    {
        _eventDailyOpenQuests.Find(scheduleTId)?.ClaimSectionQuest(lastRewardedSectionIndex);
        Refresh(ReddotTagHelper.EventDailyOpenReddotTag);
    }

    public void UpdateEventDailyOpenQuests(IEnumerable<EventDailyOpenQuestAttainData> records)
    {
        foreach (var ofEvent in records.GroupBy(static record => record.scheduleTemplateId))
            _eventDailyOpenQuests.Find(ofEvent.Key)?.UpdateQuestData(ofEvent);
        Refresh(ReddotTagHelper.EventDailyOpenReddotTag);
    }

    /// <summary>
    /// Returns the day's quests that the event's window shows in this column: first those that can be claimed, last those that were.
    /// </summary>
    public IEnumerable<QuestAttainment>? GetEventDailyOpenQuests(int scheduleTId, int day, int column) =>
        GetEventDailyOpenSpecificDayQuests(scheduleTId, day, column, column)
            ?.OrderByDescending(static quest => quest.IsRewareded ? 0 : (int)quest.State);

    public IEnumerable<QuestAttainment>? GetEventDailyOpenSpecificDayQuests(
        int scheduleTId,
        int day,
        int minColumnNumber,
        int maxColumnNumber
    ) => _eventDailyOpenQuests.Find(scheduleTId)?.GetWholeDayQuestAttainments(day, minColumnNumber, maxColumnNumber);

    public Signal? GetEventDailyOpenQuestUpdateSubscriber(int scheduleTId) => _eventDailyOpenQuests.Find(scheduleTId)?.OnQuestUpdated;

    /// <summary>
    /// Returns how many quests are claimed, how many the last chest needs, and the chests; -1, -1 and null when the event has no chests.
    /// </summary>
    public (int Claimed, int Most, IReadOnlyList<EventDailyOpenSectionQuestData>? Sections) GetEventDailyOpenSectionQuestInfos(
        int scheduleTId
    ) =>
        _eventDailyOpenQuests.Find(scheduleTId) is { Sections: [.., var last] } info
            ? (info.CurrentOverRewardCount, last.GoalAmount, info.Sections)
            : (-1, -1, null);

    // --- Events of all kinds

    /// <summary>Returns null for an event or a quest that was not added.</summary>
    public QuestAttainment? GetEventQuest(int scheduleTId, EEventType eventType, int questTid) =>
        QuestsOf(scheduleTId, eventType).FirstOrDefault(quest => quest.TemplateId == questTid);

    public void RemoveQuestForEndEvent(int eventScheduleTid, EEventType eventType)
    {
        if (eventType == EEventType.EventDailyOpenQuest)
            _eventDailyOpenQuests.RemoveEvent(eventScheduleTid);
        else
            ContainerOf(eventType)?.RemoveEvent(eventScheduleTid);
    }

    /// <summary>Returns how many of an event's quests can be claimed. A chest that can be claimed counts as one more.</summary>
    public int GetRewardReddotsCount(int scheduleTId, EEventType eventType)
    {
        var hasChest =
            eventType == EEventType.EventDailyOpenQuest && _eventDailyOpenQuests.Find(scheduleTId)?.HasReddotSectionRewardBox == true;
        return QuestsOf(scheduleTId, eventType).Count(static quest => quest.IsCompelete) + (hasChest ? 1 : 0);
    }

    private IEnumerable<QuestAttainment> QuestsOf(int scheduleTId, EEventType eventType) =>
        (
            eventType == EEventType.EventDailyOpenQuest
                ? _eventDailyOpenQuests.Find(scheduleTId)?.WholeQuests
                : ContainerOf(eventType)?.All(scheduleTId)
        ) ?? [];

    private EventQuests? ContainerOf(EEventType eventType) =>
        eventType switch
        {
            EEventType.EventSimpleQuest or EEventType.EventDailyResetQuest => _eventOnlyQuests,
            EEventType.EventSwitchPointQuest => _eventSwitchPointQuests,
            EEventType.EventStageRanking => _eventStageRankingQuests,
            _ => null,
        };

    private void AddEventOnly(int scheduleTId, IEnumerable<QuestAttainment> quests, bool isDailyReset)
    {
        if (_eventOnlyQuests.Has(scheduleTId))
            return;
        _eventOnlyQuests.Put(scheduleTId, quests, isDailyReset);
        _eventOnlyQuests.OnQuestUpdated.Raise();
    }
}
