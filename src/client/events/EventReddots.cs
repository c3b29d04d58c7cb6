namespace Verdanth;

/// <summary>The rewards of all running events that can be claimed.</summary>
public sealed record HasEventReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        EventManager.Instance.GetActiveEvents().Sum(static one => EventManager.Instance.HasReddot(one.ScheduleTId));
}

/// <summary>The same for one event.</summary>
public sealed record HasEventReddotFromId(int ScheduleTid) : ReddotHandler
{
    public override int Internal_Evaluate() => EventManager.Instance.HasReddot(ScheduleTid);
}

/// <summary>The quests of one day of an event that can be claimed.</summary>
public sealed record HasDailyOpenDayReddot(int ScheduleTid, int DayNumber) : ReddotHandler
{
    public override int Internal_Evaluate() =>
        QuestManager
            .Instance.GetEventDailyOpenSpecificDayQuests(ScheduleTid, DayNumber, int.MinValue, int.MaxValue)
            ?.Count(static quest => quest.IsCompelete)
        ?? 0;
}

/// <summary>The same for one column of the day.</summary>
public sealed record HasDailyOpenGroupReddot(int ScheduleTId, int DayNumber, int ColumnNumber) : ReddotHandler
{
    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetEventDailyOpenQuests(ScheduleTId, DayNumber, ColumnNumber)?.Count(static quest => quest.IsCompelete) ?? 0;
}

/// <summary>The exchanges that are possible in all events of which the player wants to hear.</summary>
public sealed record HasItemExchangeReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        EventItemExchangeManager.Instance.ItemExchangeScheduleTIds.Sum(static id =>
            EventItemExchangeManager.Instance.GetAnnounced(id).Count()
        );
}

/// <summary>The same for one event.</summary>
public sealed record HasItemExchangeReddotForContentsId(int ScheduleTId) : ReddotHandler
{
    public override int Internal_Evaluate() => EventItemExchangeManager.Instance.GetAnnounced(ScheduleTId).Count();
}

/// <summary>The same for one of its offers.</summary>
public sealed record HasItemExchangeReddotForIndex(int ScheduleId, int Index) : ReddotHandler
{
    public override int Internal_Evaluate() =>
        EventItemExchangeManager.Instance.GetAnnounced(ScheduleId).Count(slot => slot.Index == Index);
}
