using DataCenter;
using MissionRow = DataCenter.Dispatch.DataNode;

namespace Verdanth;

/// <summary>The states of a mission, in order: ready to start, under way, over but not rewarded yet, rewarded.</summary>
public enum E_DispatchState
{
    Ready,
    Dispatch,
    WaitComplete,
    Complete,
}

/// <summary>
/// The missions on which commanders are sent from the observation post. The server sends the whole list at login, when a new day begins,
/// when the missions' window opens and after each reward. In between, each request that the server accepts changes this copy, and the clock
/// tells which missions are over.
/// </summary>
public sealed class DispatchControl : VanillaSingleton<DispatchControl>
{
    private static readonly E_DispatchState[] ListOrder =
    [
        E_DispatchState.WaitComplete,
        E_DispatchState.Ready,
        E_DispatchState.Dispatch,
        E_DispatchState.Complete,
    ];

    private List<DispatchData> _entries = [];
    private List<int> _bonusAreaIds = [];
    private int _dispatchSlot;

    /// <summary>Raised when a mission was started, cancelled or rewarded, or the server has sent the whole list.</summary>
    public Signal RefreshHandler { get; } = new();

    /// <summary>Missions that may start in a day; 0 until the player has opened the missions' window.</summary>
    public int MaxDispatchCount { get; private set; }

    public int TodayDispatchCount { get; private set; }

    public static bool IsLock => ContentsHelper.IsLocked(EContentsKey.Dispatch);
    public static bool IsOpen => CharacterHelper.TempleLevel >= Table.CommonNode.DispatchOpenTempleLevel;
    public bool IsDispatchable => MaxDispatchCount > TodayDispatchCount;
    public bool IsAllReadyDispatch => _entries.Count == 0;

    public bool HasAnyCompleteDispatch
    {
        get
        {
            foreach (var entry in _entries)
                if (Table.GetDataNodeByIndex(entry.dispatchTId) is { } row && GetState(row) == E_DispatchState.WaitComplete)
                    return true;
            return false;
        }
    }

    private static DataCenter.Dispatch.Root Table => DataContext.Tables.Dispatch;

    /// <summary>Returns the data of a mission that was started; null for one that is ready to start.</summary>
    public DispatchData? GetDispatchData(int dispatchTId) => _entries.Find(entry => entry.dispatchTId == dispatchTId);

    public static DateTime GetDispatchCompleteTime(DateTime startTime, int dispatchTime) => startTime.AddMinutes(dispatchTime);

    public E_DispatchState GetState(MissionRow row) =>
        GetDispatchData(row.TemplateId) switch
        {
            null => E_DispatchState.Ready,
            { rewarded: true } => E_DispatchState.Complete,
            var entry when TimeUtil.Now > GetDispatchCompleteTime(entry.startTime, row.DispatchTime) => E_DispatchState.WaitComplete,
            _ => E_DispatchState.Dispatch,
        };

    /// <summary>Whether a mission pays a bonus. A mission that was started keeps the value that it had then.</summary>
    public bool IsBonus(int dispatchTId) => GetDispatchData(dispatchTId)?.isBonus ?? _bonusAreaIds.Contains(dispatchTId);

    /// <summary>
    /// Returns the missions that the observation post's level allows, sorted by state: unclaimed rewards, ready, under way, rewarded.
    /// </summary>
    public List<MissionRow> GetDispatchDataNodeList() =>
        [
            .. Table
                .DataList.Where(row => row.DispatchNumber <= _dispatchSlot)
                .OrderBy(row => Array.IndexOf(ListOrder, GetState(row)))
                .ThenBy(static row => row.Order),
        ];

    /// <summary>
    /// Returns the owned commanders of at least this rarity and grade, the rarest first. Those away on a mission are included.
    /// </summary>
    public static List<CommanderData> GetCommanderDataList(ERarityType minRarity, int minGrade) =>
        [
            .. CommanderManager
                .Instance.CommanderList.Where(one => one.RarityType >= minRarity && one.Grade >= minGrade)
                .OrderByDescending(static one => one.RarityType),
        ];

    public bool IsDispatchableCommander(int commanderTId) => !_entries.Exists(entry => entry.commanderTIds.Contains(commanderTId));

    public void OnSC_DISPATCH_SYNC_RESPONSE(SC_DISPATCH_SYNC_RESPONSE message)
    {
        var data = message.syncData;
        (_entries, _bonusAreaIds, TodayDispatchCount) = (data.dispatchData, data.currentBonusAreaIds, data.todayDispatchCount);
        RefreshHandler.Raise();
    }

    /// <summary>Asks the server for the missions, and opens their window.</summary>
    public async Task RequestDispatchSync(int dispatchSlot, int maxDispatchCount)
    {
        (_dispatchSlot, MaxDispatchCount) = (dispatchSlot, maxDispatchCount);
        var reply = await UIManager.Instance.AskBeforeOpening(
            "UIDispatchPopup",
            static () => NetworkManager.Instance.Send<SC_DISPATCH_SYNC_RESPONSE>(new CS_DISPATCH_SYNC_REQUEST())
        );
        if (reply is not null)
            _ = UIManager.Instance.OpenPopupAsync("UIDispatchPopup");
    }

    /// <summary>Starts a mission. Returns true when the server has accepted it.</summary>
    public async Task<bool> RequestDispatchStart(MissionRow row, IEnumerable<int> commanderTIds)
    {
        var request = new CS_DISPATCH_START_REQUEST { dispatchTId = row.TemplateId, commanderTIds = [.. commanderTIds] };
        if (await NetworkManager.Instance.Send<SC_DISPATCH_START_RESPONSE>(request) is not { result: EResultCS.Success })
            return false;
        var entry = new DispatchData
        {
            dispatchTId = row.TemplateId,
            commanderTIds = request.commanderTIds,
            isBonus = IsBonus(row.TemplateId),
            startTime = TimeUtil.Now,
        };
        _entries.Add(entry);
        TodayDispatchCount++;
        BWKelvarManager.Instance.LocalPushSend(
            row.TemplateId,
            EPushMessageType.DispatchComplete,
            GetDispatchCompleteTime(entry.startTime, row.DispatchTime)
        );
        RefreshHandler.Raise();
        return true;
    }

    /// <summary>Cancels a mission, which then doesn't count towards the day's limit.</summary>
    public async Task RequestDispatchCancel(int dispatchTId)
    {
        var request = new CS_DISPATCH_CANCEL_REQUEST { dispatchTId = dispatchTId };
        if (await NetworkManager.Instance.Send<SC_DISPATCH_CANCEL_RESPONSE>(request) is not { result: EResultCS.Success })
            return;
        _entries.RemoveAll(entry => entry.dispatchTId == dispatchTId);
        TodayDispatchCount = Math.Max(0, TodayDispatchCount - 1);
        BWKelvarManager.Instance.DeleteLocalPushPrefs(EPushCategory.DispatchComplete, dispatchTId);
        RefreshHandler.Raise();
    }

    /// <summary>
    /// Claims a mission's reward, frees its commanders and shows the reward. A mission that began more than a day ago is ready again at
    /// once.
    /// </summary>
    public async Task RequestDispatchComplete(MissionRow row)
    {
        var reply = await NetworkManager.Instance.Send<SC_DISPATCH_REWARD>(new CS_DISPATCH_REWARD { dispatchTId = row.TemplateId });
        // "Already rewarded" means that an earlier reply was lost. The mission counts as rewarded then, too.
        if (
            reply?.result is not (EResultCS.Success or EResultCS.FailedDispatchAlreadyRewarded)
            || GetDispatchData(row.TemplateId) is not { } entry
        )
            return;
        var commanders = entry.commanderTIds;
        (entry.rewarded, entry.commanderTIds) = (true, []);
        if (TimeUtil.Now >= entry.startTime.AddDays(1))
            _entries.Remove(entry);
        RefreshHandler.Raise();
        if (reply.result != EResultCS.Success)
            return;
        _ = UIManager.Instance.OpenPopupAsync<UIDispatchCompletePopup>(
            "UIDispatchCompletePopup",
            popup => popup.SetData(row, commanders, reply.rewardList, entry.isBonus)
        );
        // One that began yesterday can begin again today. Only the server knows when its day began, so this asks for the list.
        await NetworkManager.Instance.Send<SC_DISPATCH_SYNC_RESPONSE>(new CS_DISPATCH_SYNC_REQUEST(), isAutomatic: true);
    }
}
