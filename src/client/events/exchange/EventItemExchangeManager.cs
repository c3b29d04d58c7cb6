/*
 * Keeps the offers of exchange events by schedule id and answers which of them to list or
 * announce. An event must be added before its counts arrive, because `UpdateExchangeData` ignores
 * data without a matching offer. Counts come with the initial message or with the reply to an
 * exchange, and both take that same path, which raises `OnExchangeDataUpdated`. The red dot is
 * refreshed separately, after new counts or a changed notice setting.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The offers of the running exchange events. How many are left changes only when the server says so.</summary>
public sealed class EventItemExchangeManager : VanillaSingleton<EventItemExchangeManager>
{
    private readonly Dictionary<int, List<EventItemExchangeInfo>> _eventExchangeMap = [];

    public Signal OnExchangeDataUpdated { get; } = new();

    public IEnumerable<int> ItemExchangeScheduleTIds => _eventExchangeMap.Keys;

    /// <summary>
    /// Ignores an event without a table row. `TryAdd` keeps the offers of an event that is already
    /// known; new ones would start with no exchanges counted.
    /// </summary>
    public void AddItemExchangeEvents(EventData eventData)
    {
        if (DataContext.Tables.EventItemExchange.GetDataNode(eventData.ContentsId) is { } row)
            _eventExchangeMap.TryAdd(
                eventData.ScheduleTId,
                [.. row.ExchangeInfoList.Select(slot => new EventItemExchangeInfo(slot, row.CivilizationType))]
            );
    }

    public void RemoveItemExchangeEvent(int scheduleTId) => _eventExchangeMap.Remove(scheduleTId);

    /// <summary>Returns the offers with a reward for the player's civilization, those that can be taken now first.</summary>
    public List<EventItemExchangeInfo> GetSortedExchangeInfos(int scheduleTId) =>
        [.. OffersOf(scheduleTId).OrderByDescending(static slot => slot.CanExchange()).ThenBy(static slot => slot.Index)];

    /// <summary>Returns the offers that can be taken now; none when the player has this event's notices switched off.</summary>
    public IEnumerable<EventItemExchangeInfo> GetAnnounced(int scheduleTId) =>
        LoadNotificationSetting(scheduleTId) ? OffersOf(scheduleTId).Where(static slot => slot.CanExchange()) : [];

    public static bool LoadNotificationSetting(int scheduleTId) => OrvekPlayerPrefs.GetBoolGlobal(GetEventKey(scheduleTId));

    /// <summary>
    /// Saves first, so that a refresh which reads the setting finds the new choice.
    /// </summary>
    public static void SaveNotificationSetting(int scheduleTId, bool shouldNotify)
    {
        OrvekPlayerPrefs.SetBoolGlobal(GetEventKey(scheduleTId), shouldNotify);
        RefreshReddot();
    }

    public static void RefreshReddot() => ReddotManager.Instance.Refresh(ReddotTagHelper.EventItemExchangeReddotTag);

    public void OnSC_INIT_EVENT_ITEM_EXCHANGE_DATA(SC_INIT_EVENT_ITEM_EXCHANGE_DATA message)
    {
        // Each record that matches an offer raises the signal, while the red dot is refreshed
        // once, after the last.
        message.data.ForEach(UpdateExchangeData);
        RefreshReddot();
    }

    /// <summary>Exchanges items, and returns true when the server has accepted it.</summary>
    public async Task<bool> RequestEventItemExchange(int scheduleTId, EventItemExchangeInfo slot, int amount)
    {
        var request = new CS_EVENT_ITEM_EXCHANGE_REWARD
        {
            serverId = ScheduleManager.Instance.GetServerId(scheduleTId),
            scheduleTId = scheduleTId,
            index = slot.Index,
            amount = amount,
        };
        // A refusal or a missing reply leaves the counts as they were and shows no toast here.
        if (await NetworkManager.Instance.Send<SC_EVENT_ITEM_EXCHANGE_REWARD>(request) is not { result: EResultCS.Success } reply)
            return false;
        UpdateExchangeData(reply.data);
        // Names only the first reward, with its total: 5 pieces in each of 3 exchanges show as 15.
        // With no reward there is no toast.
        foreach (var reward in slot.ExchangeRewards.Take(1))
            UIToastManager.Instance.ShowToastFormat(
                "SuccessItemExchange",
                StuffUtil.GetName(reward.Type, reward.Id),
                reward.Amount * amount
            );
        RefreshReddot();
        return true;
    }

    private static string GetEventKey(int scheduleTId) => $"NotificationEventItemExchange_{scheduleTId}";

    /// <summary>
    /// Leaves out offers that hold no reward for this player, for the sorted list and the
    /// announcements alike. An unknown event gives an empty sequence, not null.
    /// </summary>
    private IEnumerable<EventItemExchangeInfo> OffersOf(int scheduleTId) =>
        _eventExchangeMap.GetValueOrDefault(scheduleTId)?.Where(static slot => slot.ExchangeRewards.Any()) ?? [];

    /// <summary>
    /// Finds the offer by event and index; if either is unknown, nothing changes and no signal is
    /// raised.
    /// </summary>
    private void UpdateExchangeData(EventItemExchangeData data)
    {
        if (_eventExchangeMap.GetValueOrDefault(data.scheduleTId)?.Find(one => one.Index == data.idx) is not { } slot)
            return;
        slot.UpdateData(data);
        OnExchangeDataUpdated.Raise();
    }
}
