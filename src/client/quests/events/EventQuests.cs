namespace Verdanth;

/// <summary>The quests of the running events of one kind, by the template ids of their schedules.</summary>
public sealed class EventQuests
{
    private sealed class Event
    {
        public readonly OrderedDictionary<int, QuestAttainment> Quests = [];
        public readonly Signal Updated = new();
        public bool IsDailyReset;
    }

    private readonly Dictionary<int, Event> _events = [];

    /// <summary>
    /// Raised once for each server message with progress, whichever events it is about, and when a new day resets quests.
    /// </summary>
    public Signal OnQuestUpdated { get; } = new();

    public bool Has(int scheduleTId) => _events.ContainsKey(scheduleTId);

    /// <summary>Returns the event's quests; null for an event that was not added.</summary>
    public IEnumerable<QuestAttainment>? All(int scheduleTId) => _events.GetValueOrDefault(scheduleTId)?.Quests.Values;

    /// <summary>Returns the signal that is raised when the event's quests have progressed; null for an event that was not added.</summary>
    public Signal? UpdatesOf(int scheduleTId) => _events.GetValueOrDefault(scheduleTId)?.Updated;

    /// <summary>Adds an event, or replaces the quests of one that is there.</summary>
    public void Put(int scheduleTId, IEnumerable<QuestAttainment> quests, bool isDailyReset = false)
    {
        _events.TryAdd(scheduleTId, new Event { IsDailyReset = isDailyReset });
        var held = _events[scheduleTId].Quests;
        held.Clear();
        foreach (var quest in quests)
            held.TryAdd(quest.TemplateId, quest);
    }

    public void RemoveEvent(int scheduleTId) => _events.Remove(scheduleTId);

    public void Update<T>(IEnumerable<T> records, Func<T, int> questOf)
        where T : EventAttainData
    {
        foreach (var ofEvent in records.GroupBy(static record => record.scheduleTemplateId))
        {
            if (!_events.TryGetValue(ofEvent.Key, out var held))
                continue;
            foreach (var record in ofEvent)
                held.Quests.GetValueOrDefault(questOf(record))?.UpdateAchieve(record);
            held.Updated.Raise();
        }
        OnQuestUpdated.Raise();
    }

    public void ResetDailyEvents()
    {
        foreach (var quest in _events.Values.Where(static held => held.IsDailyReset).SelectMany(static held => held.Quests.Values))
            quest.ResetAchieve();
        OnQuestUpdated.Raise();
    }
}
