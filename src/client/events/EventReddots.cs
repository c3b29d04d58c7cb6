namespace Verdanth;

/// <summary>The badge that counts the rewards that can be claimed in all running events.</summary>
public sealed record HasEventReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        EventManager.Instance.GetActiveEvents().Sum(static one => EventManager.Instance.HasReddot(one.ScheduleTId));
}

/// <summary>The badge that counts the rewards that can be claimed in one event.</summary>
public sealed record HasEventReddotFromId(int ScheduleTid) : ReddotHandler
{
    public override int Internal_Evaluate() => EventManager.Instance.HasReddot(ScheduleTid);
}

/// <summary>The badge on one day of an event, with the number of the day's quests whose rewards can be claimed.</summary>
public sealed record HasDailyOpenDayReddot(int ScheduleTid, int DayNumber) : ReddotHandler
{
    public override int Internal_Evaluate() =>
        QuestManager
            .Instance.GetEventDailyOpenSpecificDayQuests(ScheduleTid, DayNumber, int.MinValue, int.MaxValue)
            ?.Count(static quest => quest.IsCompelete)
        ?? 0;
}

/// <summary>The badge on one group of a day's quests, with the number of quests whose rewards can be claimed.</summary>
public sealed record HasDailyOpenGroupReddot(int ScheduleTId, int DayNumber, int ColumnNumber) : ReddotHandler
{
    public override int Internal_Evaluate() =>
        QuestManager.Instance.GetEventDailyOpenQuests(ScheduleTId, DayNumber, ColumnNumber)?.Count(static quest => quest.IsCompelete) ?? 0;
}

/// <summary>The badge that counts the possible exchanges in all events for which the player has notices switched on.</summary>
public sealed record HasItemExchangeReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        EventItemExchangeManager.Instance.ItemExchangeScheduleTIds.Sum(static id =>
            EventItemExchangeManager.Instance.GetAnnounced(id).Count()
        );
}

/// <summary>The badge that counts the possible exchanges in one event, if the player has its notices switched on.</summary>
public sealed record HasItemExchangeReddotForContentsId(int ScheduleTId) : ReddotHandler
{
    public override int Internal_Evaluate() => EventItemExchangeManager.Instance.GetAnnounced(ScheduleTId).Count();
}

/// <summary>The badge of one offer in an exchange event. It shows when the exchange is possible and notices are switched on.</summary>
public sealed record HasItemExchangeReddotForIndex(int ScheduleId, int Index) : ReddotHandler
{
    public override int Internal_Evaluate() =>
        EventItemExchangeManager.Instance.GetAnnounced(ScheduleId).Count(slot => slot.Index == Index);
}
