using DataCenter.EventDailyOpenQuest;

namespace Verdanth;

/// <summary>The running events that open a day of quests each day, by the template ids of their schedules.</summary>
public sealed class EventDailyOpenQuests
{
    private readonly Dictionary<int, DailyOpenQuestsInfo> _events = [];

    public DailyOpenQuestsInfo? Find(int scheduleTId) => _events.GetValueOrDefault(scheduleTId);

    /// <summary>Days have opened; the first ones bring the event itself.</summary>
    public void Add(int scheduleTId, IEnumerable<(int Day, int Column, IEnumerable<QuestNode> Rows)> columns)
    {
        _events.TryAdd(scheduleTId, new DailyOpenQuestsInfo());
        foreach (var (day, column, rows) in columns)
            _events[scheduleTId].AddDayColumn(day, column, rows);
    }

    public void RemoveEvent(int scheduleTId) => _events.Remove(scheduleTId);
}
