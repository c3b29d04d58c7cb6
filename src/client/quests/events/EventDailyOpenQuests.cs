using DataCenter.EventDailyOpenQuest;

namespace Verdanth;

/// <summary>The running events that open new quests each day, by the template ids of their schedules.</summary>
public sealed class EventDailyOpenQuests
{
    private readonly Dictionary<int, DailyOpenQuestsInfo> _events = [];

    public DailyOpenQuestsInfo? Find(int scheduleTId) => _events.GetValueOrDefault(scheduleTId);

    /// <summary>Adds the quests of days that have opened. The first call for a schedule adds the event.</summary>
    public void Add(int scheduleTId, IEnumerable<(int Day, int Column, IEnumerable<QuestNode> Rows)> columns)
    {
        _events.TryAdd(scheduleTId, new DailyOpenQuestsInfo());
        foreach (var (day, column, rows) in columns)
            _events[scheduleTId].AddDayColumn(day, column, rows);
    }

    public void RemoveEvent(int scheduleTId) => _events.Remove(scheduleTId);
}
