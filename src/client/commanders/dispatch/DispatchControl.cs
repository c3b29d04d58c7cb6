using DataCenter;
using Engine;
using NetworkMessage;
using MissionRow = DataCenter.Dispatch.DataNode;

namespace Verdanth;

/// <summary>In the order of a mission's life.</summary>
public enum E_DispatchState
{
    Ready,
    Dispatch,
    WaitComplete,
    Complete,
}

/// <summary>
/// The missions that commanders are sent on from the observation post. The server's word replaces everything; between two of them only
/// granted requests change the copy, and the clock says which missions are over.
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

    /// <summary>A mission was begun, given up or rewarded, or the server has told all anew.</summary>
    public Signal RefreshHandler { get; } = new();

    /// <summary>0 until the window was asked for.</summary>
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

    /// <summary>Null for a mission that is ready.</summary>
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

    /// <summary>A mission that has begun keeps the answer of its start.</summary>
    public bool IsBonus(int dispatchTId) => GetDispatchData(dispatchTId)?.isBonus ?? _bonusAreaIds.Contains(dispatchTId);

    /// <summary>Those that the post is high enough for: rewards that wait first, then the ready, the running and the done.</summary>
    public List<MissionRow> GetDispatchDataNodeList() =>
        [
            .. Table
                .DataList.Where(row => row.DispatchNumber <= _dispatchSlot)
                .OrderBy(row => Array.IndexOf(ListOrder, GetState(row)))
                .ThenBy(static row => row.Order),
        ];

    /// <summary>The rarest first; also those who are away.</summary>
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

    /// <summary>Asks how the missions stand, and opens their window.</summary>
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

    /// <summary>True when the commanders have left.</summary>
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

    /// <summary>A mission that is given up does not count for the day.</summary>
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

    /// <summary>Frees the commanders and shows what they have brought. A mission that began a day ago is ready again at once.</summary>
    public async Task RequestDispatchComplete(MissionRow row)
    {
        var reply = await NetworkManager.Instance.Send<SC_DISPATCH_REWARD>(new CS_DISPATCH_REWARD { dispatchTId = row.TemplateId });
        // Paid already, by an answer that never arrived.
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
    }
}
