using DataCenter;

namespace Verdanth;

/// <summary>
/// The events that run and those to come. The lists are made once, from the login's timetable, and change only at midnight.
/// </summary>
public sealed class EventManager : ComponentSingleton<EventManager>
{
    // Finds that come within this time share a toast: the buildings whose goods one tap collects report one after another.
    private const double SecondsToGatherFinds = 0.3;

    private readonly List<EventData> _runningEvent = [];
    private readonly List<EventData> _futureEvent = [];
    private readonly Dictionary<int, StageRankingLogic> _stageRankingLogics = [];
    private readonly Dictionary<int, DailyOpenLogic> _dailyOpenLogics = [];

    // Stages that the server has started before their event runs here: the server's midnight may come a moment before the client's.
    private readonly Dictionary<int, SC_STAGE_RANKING_EVENT_START_DATA> _earlyStarts = [];
    private bool _isInitialized;

    // What events have dropped, until a toast tells of it.
    private readonly List<StuffData> _finds = [];

    /// <summary>Raised after each midnight; true when events have ended or begun.</summary>
    public Signal<bool> OnDayResetEventsUpdated { get; } = new();
    public Signal<SC_EVENT_SPAWN_VOZIZID_DATA> OnUpdateVozizid { get; } = new();

    private static QuestManager Quests => QuestManager.Instance;

    /// <summary>Returns the running events by category, then by priority.</summary>
    public IReadOnlyList<EventData> GetActiveEvents() => _runningEvent;

    public EventData? GetRunningEvent(int scheduleTId) => _runningEvent.Find(one => one.ScheduleTId == scheduleTId);

    /// <summary>Returns the event that the events' window shows first; null when no event runs.</summary>
    public EventData? FindInitailizeSelectNode() => _runningEvent.FirstOrDefault();

    public StageRankingLogic? FindTargetStageRanking(int scheduleTId) => _stageRankingLogics.GetValueOrDefault(scheduleTId);

    public DailyOpenLogic? FindDailyOpen(int scheduleTId) => _dailyOpenLogics.GetValueOrDefault(scheduleTId);

    /// <summary>How many rewards of a running event can be claimed.</summary>
    public int HasReddot(int scheduleTId) =>
        GetRunningEvent(scheduleTId) is { } running ? Quests.GetRewardReddotsCount(scheduleTId, running.Type) : 0;

    /// <summary>Makes the lists of events. Only the first call does: later timetables change nothing.</summary>
    public void InitailizeFromServer(List<ScheduleData> schedules)
    {
        if (_isInitialized)
            return;
        _isInitialized = true;
        foreach (var schedule in schedules.DistinctBy(static one => one.templateId))
        {
            if (EventData.Of(schedule) is { } one)
                _futureEvent.Add(one);
            else
                Log.Warning($"The schedule {schedule.templateId} is left out: no {schedule.contentsType} {schedule.contentsTemplateId}");
        }
        Promote(TimeUtil.Now);
        ReddotManager.Instance.Refresh(ReddotTagHelper.EventReddotTag);
    }

    public void SetStageRankingStartData(SC_STAGE_RANKING_EVENT_START_DATA message)
    {
        if (FindTargetStageRanking(message.scheduleTId) is { } logic)
            logic.SetEventAttainmentCriterion(message.stageNumber, message.startTempleLevel);
        else if (_futureEvent.Exists(one => one.ScheduleTId == message.scheduleTId))
            _earlyStarts[message.scheduleTId] = message;
    }

    public void OnEventSpawnVozizidData(SC_EVENT_SPAWN_VOZIZID_DATA message)
    {
        if (_runningEvent.Concat(_futureEvent).FirstOrDefault(one => one.ScheduleTId == message.scheduleTId) is { } known)
            known.RunningServerData = message;
        OnUpdateVozizid.Raise(message);
    }

    public static void OnEventSpawnVozizidDeath(SC_EVENT_SPAWN_VOZIZID_DEATH message)
    {
        var row = DataContext.Tables.NpcLevel.GetDataNodeByIndex(message.npcId);
        UIToastManager.Instance.ShowToastFormat("Success_VozizidDeath", StringTable.GetNpcNameString(row?.Id ?? ""));
    }

    /// <summary>
    /// Opens the events' window at its first event. Before that, requests which items events have dropped for the player; the window opens
    /// even if this fails. When no event runs, a toast says so.
    /// </summary>
    public async Task OpenEventPopup()
    {
        if (FindInitailizeSelectNode() is null)
        {
            UIToastManager.Instance.ShowToast("Failed_NoEventInProgress");
            return;
        }
        List<ProbabilityDropActionData>? drops = null;
        if (await UIManager.Instance.WaitBeforeOpening("UIEventPopup", async () => drops = await RequestDropActions()))
            _ = UIManager.Instance.OpenPopupAsync<UIEventPopup>("UIEventPopup", popup => popup.SetData(drops));
    }

    /// <summary>
    /// Opens the events' window at the event with this id in the table `Event`. When the event doesn't run, a toast says so.
    /// </summary>
    public void OpenEventPopup(string eventId)
    {
        var running = _runningEvent.Find(one => one.DataNode.Id == eventId);
        if (running is null)
            UIToastManager.Instance.ShowToastFormat("Fail_OpenEventPopupNotAvailable", StringTable.GetEventNameString(eventId) ?? eventId);
        else if (UIManager.Instance.GetOpenedUI<UIEventPopup>() is { } open)
            open.SetTabIndexByEventData(running);
        else
            UIManager.Instance.OpenPopupAsync<UIEventPopup>("UIEventPopup", popup => popup.SetEventData(running));
    }

    /// <summary>
    /// Requests how many items the player's deeds have dropped in all running events. Returns null when the server refuses or doesn't reply.
    /// </summary>
    public static async Task<List<ProbabilityDropActionData>?> RequestDropActions()
    {
        var request = new CS_GET_PROBABILITY_DROP_ACTION_DATA();
        var reply = await NetworkManager.Instance.Send<SC_GET_PROBABILITY_DROP_ACTION_DATA>(request, isAutomatic: true);
        return reply is { result: EResultCS.Success } ? reply.probabilityDropActionData : null;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        TimeUtil.OnDayHasPassed.Subscribe(Life, OnDayResetTime);
    }

    // Ends and begins events at midnight, and opens the new days of those that run. A device that has slept may have missed several
    // midnights.
    private void OnDayResetTime(DateTime _)
    {
        var now = TimeUtil.Now;
        var ended = _runningEvent.FindAll(one => one.EndDate <= now);
        ended.ForEach(Retire);
        foreach (var one in _runningEvent)
            if (FindDailyOpen(one.ScheduleTId) is { } logic)
            {
                logic.PrometeDayCount();
                for (var day = logic.CurrentOpenDayNumber; day <= one.DaysSinceStart; day++)
                    logic.PrometeDayCount();
            }
        foreach (var logic in _stageRankingLogics.Values)
            logic.SetTemporaryStage();
        var begun = Promote(now);
        OnDayResetEventsUpdated.Raise(ended.Count + begun > 0);
        ReddotManager.Instance.Refresh(ReddotTagHelper.EventReddotTag);
    }

    // Begins the events whose time has come, and returns how many there are.
    private int Promote(DateTime now)
    {
        var due = _futureEvent.FindAll(one => one.StartDate <= now && one.EndDate > now);
        _futureEvent.RemoveAll(one => one.StartDate <= now);
        foreach (var one in due)
        {
            _runningEvent.InsertSortedList(one, static (a, b) => OrderOf(a).CompareTo(OrderOf(b)));
            Prepare(one);
        }
        return due.Count;
    }

    private static (EEventCategory, int) OrderOf(EventData one) => (one.DataNode.Category, one.DataNode.PriorityInCategory);

    private void Prepare(EventData one)
    {
        var tables = DataContext.Tables;
        switch (one.Type)
        {
            case EEventType.EventSimpleQuest when tables.EventSimpleQuest.GetDataNode(one.ContentsId) is { } row:
                Quests.InitializeEventSimpleQuests(one.ScheduleTId, row.QuestList);
                break;
            case EEventType.EventDailyResetQuest when tables.EventDailyResetQuest.GetDataNode(one.ContentsId) is { } row:
                Quests.InitializeEventDailyResetQuests(one.ScheduleTId, row.QuestList);
                break;
            case EEventType.EventSwitchPointQuest when tables.EventSwitchPointQuest.GetDataNode(one.ContentsId) is { } row:
                Quests.InitializeSwitchPointQuests(one.ScheduleTId, row);
                break;
            case EEventType.EventDailyOpenQuest:
                _dailyOpenLogics[one.ScheduleTId] = new DailyOpenLogic(one);
                break;
            case EEventType.EventStageRanking:
                _stageRankingLogics[one.ScheduleTId] = new StageRankingLogic(one);
                if (_earlyStarts.Remove(one.ScheduleTId, out var start))
                    SetStageRankingStartData(start);
                break;
            case EEventType.EventItemExchange:
                EventItemExchangeManager.Instance.AddItemExchangeEvents(one);
                break;
        }
    }

    private void Retire(EventData one)
    {
        _runningEvent.Remove(one);
        _dailyOpenLogics.Remove(one.ScheduleTId);
        _stageRankingLogics.Remove(one.ScheduleTId);
        Quests.RemoveQuestForEndEvent(one.ScheduleTId, one.Type);
        EventItemExchangeManager.Instance.RemoveItemExchangeEvent(one.ScheduleTId);
    }

    /// <summary>
    /// Shows a toast for the items that an event has dropped for a deed in the city or on the map, once no window is open. A window itself
    /// shows what the player has requested there, but not what helping allies has brought. A newcomer who has no events yet is told nothing.
    /// </summary>
    public void ShowFinds(InventoryManager.ItemChangedEventData changes)
    {
        if (!ContentsManager.Instance.TryCheckUnlock(EContentsType.Event))
            return;
        var network = NetworkManager.Instance;
        var isOrderedInWindow = UIManager.Instance.GetLastOpenedPopup() is not null && network.IsOrderOpen;
        if (isOrderedInWindow && !network.IsOpen<CS_ALLIANCE_SUPPORT_JOIN>())
            return;
        // Items that come with the login are not marked as new, and so left out.
        var finds = changes
            .AddedItems.Where(static one => one.Item.IsNew)
            .Concat(changes.CountChangedItems)
            .Where(static one => one.Amount > 0 && IsFind(one.Item.Id))
            .Select(static one => StuffData.Of(EStuffType.Item, one.Item.TemplateId, one.Amount))
            .ToList();
        var isWaiting = _finds.Count > 0;
        _finds.AddRange(finds);
        if (!isWaiting && finds.Count > 0)
            Life.Run(TellFinds);
    }

    private async Task TellFinds(CancellationToken token)
    {
        await Wait.Seconds(SecondsToGatherFinds, token);
        await Wait.Until(static () => UIManager.Instance.GetLastOpenedPopup() is null, token);
        UIRewardSystem.Instance.ShowToast(MailUtil.MergeSameReward(_finds), "Event_Found");
        _finds.Clear();
    }

    private static bool IsFind(string itemId) =>
        DataContext.Tables.ProbabilityDropAction.DataList.Any(action =>
            action.DropDataList.Any(drop => drop.DropRewardList.Any(one => one.DropItemId == itemId))
        );
}
