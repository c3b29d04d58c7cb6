using DataCenter;

namespace Verdanth;

/// <summary>
/// The timetables of events and battle passes, for each server. Events and passes start only from the timetables that come at the login,
/// not from later changes.
/// </summary>
public sealed class ScheduleManager : VanillaSingleton<ScheduleManager>
{
    private readonly OrderedDictionary<int, List<ScheduleData>> _scheduleGroupDatas = [];

    public Signal OnChangedScheduleData { get; } = new();

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    public void OnSC_INIT_SCHEDULE_DATA(SC_INIT_SCHEDULE_DATA message)
    {
        _scheduleGroupDatas.Clear();
        Add(message.schedules);
        EventManager.Instance.InitailizeFromServer(GetEventScheduleDatas());
        BattlePassManager.Instance.InitializeSchedule(GetBattlePassScheduleDatas());
        OnChangedScheduleData.Raise();
    }

    public void OnSC_CHANGE_SCHEDULE_DATA(SC_CHANGE_SCHEDULE_DATA message)
    {
        Add(message.added);
        foreach (var serverId in message.deleted)
            _scheduleGroupDatas.Remove(serverId);
        OnChangedScheduleData.Raise();
    }

    public List<ScheduleData> GetEventScheduleDatas() =>
        GetScheduleDatas(Me.ServerOriginId).FindAll(static one => one.contentsType != EScheduleContentsType.BattlePass);

    public List<ScheduleData> GetBattlePassScheduleDatas() =>
        GetScheduleDatas(Me.ServerOriginId).FindAll(static one => one.contentsType == EScheduleContentsType.BattlePass);

    public List<ScheduleData> GetScheduleDatas(int serverId) => _scheduleGroupDatas.GetValueOrDefault(serverId) ?? [];

    /// <summary>
    /// Returns the first server whose timetable has this schedule. When none has it, returns the server that the player is on.
    /// </summary>
    public int GetServerId(int scheduleTId)
    {
        foreach (var (serverId, schedules) in _scheduleGroupDatas)
            if (schedules.Exists(one => one.templateId == scheduleTId))
                return serverId;
        return Me.ServerId;
    }

    public static bool IsSVSContentId(string contentsId) => contentsId.Contains("TESTEVENT", StringComparison.Ordinal);

    // Adds schedules. Of other servers, only events in which servers compete are kept.
    private void Add(List<ScheduleGroupData> groups)
    {
        foreach (var group in groups)
        {
            var isOwn = group.serverId == Me.ServerOriginId;
            _scheduleGroupDatas.TryAdd(group.serverId, []);
            _scheduleGroupDatas[group.serverId].AddRange(group.scheduleData.Where(one => isOwn || IsBetweenServers(one)));
        }
    }

    private static bool IsBetweenServers(ScheduleData schedule) =>
        DataContext.Tables.Event.GetDataNodeByIndex(schedule.contentsTemplateId) is { } row && IsSVSContentId(row.Id);
}
