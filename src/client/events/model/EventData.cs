using DataCenter;
using EventRow = DataCenter.Event.DataNode;

namespace Verdanth;

/// <summary>One run of an event, as the timetable has it.</summary>
public sealed class EventData(ScheduleData schedule, EventKind kind, EventRow row)
{
    /// <summary>The id by which records, requests and badges name this run.</summary>
    public int ScheduleTId => schedule.templateId;
    public int ServerId => ScheduleManager.Instance.GetServerId(ScheduleTId);
    public EventRow DataNode => row;
    public EventKind Kind => kind;
    public EEventType Type => row.Type;

    /// <summary>The id of the event's row in the table of its kind.</summary>
    public string ContentsId => row.ContentsId;
    public DateTime StartDate => schedule.startDate;
    public DateTime EndDate => schedule.endDate;
    public int Round => schedule.round;
    public string? Name => StringTable.GetEventNameString(row.Id);

    /// <summary>Whole days since the event began; 0 on the first day.</summary>
    public int DaysSinceStart => (TimeUtil.Now - StartDate).Days;

    /// <summary>The state of the monster that the player can call; null in other events, and until the server has told it.</summary>
    public SC_EVENT_SPAWN_VOZIZID_DATA? RunningServerData { get; internal set; }

    /// <summary>The id of the event's prizes in `RankingReward`; null for events without a ranking or with one for each stage.</summary>
    public string? RankingRewardId =>
        Type switch
        {
            EEventType.EventSwitchPointQuest => Tables.EventSwitchPointQuest.GetDataNode(ContentsId)?.RankingRewardId,
            EEventType.EventProbabilityDrop => Tables.EventProbabilityDrop.GetDataNode(ContentsId)?.RankingRewardId,
            EEventType.EventAllianceRankingNest => Tables.EventAllianceRankingNest.GetDataNode(ContentsId)?.RankingRewardId,
            EEventType.EventAllianceRankingFlag => Tables.EventAllianceRankingFlag.GetDataNode(ContentsId)?.RankingRewardId,
            _ => null,
        };

    private static DataTables Tables => DataContext.Tables;

    /// <summary>Returns null when the tables have no event for the schedule.</summary>
    public static EventData? Of(ScheduleData schedule)
    {
        if (EventKind.Of(schedule.contentsType) is not { } kind)
            return null;
        var contentsId = kind.GetEventContentID(schedule.contentsTemplateId);
        var row = Tables.Event.DataList.FirstOrDefault(one => one.Type == kind.Type && one.ContentsId == contentsId);
        return row is null ? null : new EventData(schedule, kind, row);
    }

    /// <summary>
    /// Returns the kind of the event's main page, or with `isRanking` that of its scoreboard; `None` when it has no scoreboard.
    /// </summary>
    public EEventPageResourceType ConvertEventTypeToPage(bool isRanking)
    {
        var isBoss =
            Type == EEventType.EventProbabilityDrop
            && Tables.EventProbabilityDrop.GetDataNode(ContentsId)?.EventType == EEventProbabilityDropType.Boss;
        if (isBoss)
            return isRanking ? EEventPageResourceType.None : EEventPageResourceType.ProbabilityDropBoss;
        return isRanking ? kind.InsidePage : kind.MainPage;
    }
}
