using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Help among allies, which shortens jobs such as building: the player asks for help with a job, and helps all allies who have asked with
/// one tap.
/// </summary>
public sealed class AllianceSupportSystem
{
    // The toast about a helper waits this long for further helpers, so that a single toast tells of all of them.
    private const float ToastDelaySeconds = 6;

    private readonly HashSet<long> _registeredSupportIds = [];
    private readonly Dictionary<long, IDisposable> _waitingToasts = [];

    /// <summary>The player's own requests, as last fetched. Those of allies are in `AllySupportDataList`.</summary>
    public List<AllianceSupportUserData> MySupportDataList { get; private set; } = [];
    public List<AllianceSupportUserData> AllySupportDataList { get; private set; } = [];

    /// <summary>How many requests of allies the player can still help with.</summary>
    public ReactiveProperty<int> RegisteredSupportCount { get; } = new(0);

    /// <summary>Raised when the player's own requests have changed, been helped, or may have ended.</summary>
    public Signal OnUpdateMyRegisteredSupport { get; } = new();

    public static bool CanSupportJobType(ETimeJobType type) => TimeJobRules.CanBeHelped(type);

    /// <summary>Whether allies can help with the player's jobs at all. The support centre's level sets how often.</summary>
    public static bool CanMySupportRegister() =>
        ConstructionManager.Instance.FindBuilding(EBuildingType.SupportCenter) is { } centre
            ? int.TryParse(centre.LatestData.GetStatValue("SupportAmount"), out var helps) && helps > 0
            : EAllianceSetting.AllySupport_MinRequestNum.GetNodeValue() > 0;

    /// <summary>Whether the player can ask for help with this job, and has not done so yet.</summary>
    public static bool CanRegister(TimerJob? job) =>
        job is { SupportRegistered: false }
        && AllianceManager.Instance.IsJoined
        && !job.IsDone()
        && CanSupportJobType(job.Jobtype)
        && CanMySupportRegister();

    public void Reset()
    {
        MySupportDataList.Clear();
        AllySupportDataList.Clear();
        _registeredSupportIds.Clear();
        foreach (var one in _waitingToasts.Values)
            one.Dispose();
        _waitingToasts.Clear();
        Count();
    }

    /// <summary>Fetches the open requests of the player and of allies. Returns false when they did not come.</summary>
    public async Task<bool> RequestInfo()
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_SUPPORT_INFO>(
            new CS_ALLIANCE_SUPPORT_INFO(),
            waitForPrevPacketResponse: true
        );
        if (reply?.result != EResultCS.Success || !AllianceManager.Instance.IsJoined)
            return false;
        var requests = reply
            .supportRequestData.Select(static view => new AllianceSupportUserData(view))
            .ToLookup(static one => one.IsRegistered);
        _registeredSupportIds.Clear();
        _registeredSupportIds.UnionWith(requests[false].Select(static one => one.SupportRegisterId));
        (MySupportDataList, AllySupportDataList) = ([.. requests[true]], [.. requests[false]]);
        Count();
        OnUpdateMyRegisteredSupport.Raise();
        return true;
    }

    public async Task SupportRegister(ObjectIdType jobId)
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_SUPPORT_REGISTER>(
            new CS_ALLIANCE_SUPPORT_REGISTER { jobObjectId = jobId }
        );
        if (reply?.result != EResultCS.Success)
            return;
        UIToastManager.Instance.ShowToast("AllySupport_RequestComplete");
        OnUpdateMyRegisteredSupport.Raise();
    }

    /// <summary>Helps all allies who have asked for help.</summary>
    public async Task SupportJoin()
    {
        var reply = await NetworkManager.Instance.Send<SC_ALLIANCE_SUPPORT_JOIN>(new CS_ALLIANCE_SUPPORT_JOIN());
        if (reply?.result != EResultCS.Success)
            return;
        UIToastManager.Instance.ShowToast("AllySupport_Complete");
        _registeredSupportIds.Clear();
        AllySupportDataList.Clear();
        Count();
    }

    public void NotifySupport(SC_ALLIANCE_SUPPORT_JOIN_NOTIFY message)
    {
        var toast = message.jobType switch
        {
            ETimeJobType.BuildBuilding => "AllySupport_Build",
            ETimeJobType.UpgradeBuilding => "AllySupport_Upgrade",
            ETimeJobType.Research => "AllySupport_Research",
            ETimeJobType.Cure => "AllySupport_Cure",
            _ => null,
        };
        _waitingToasts.GetValueOrDefault(message.registerId)?.Dispose();
        if (toast is not null)
            _waitingToasts[message.registerId] = Util.DelayedCall(
                () =>
                    UIToastManager.Instance.ShowToastFormat(
                        toast,
                        Markup.Literal(message.supportCharacter),
                        message.currentSupportCount,
                        message.maxSupportCount
                    ),
                ToastDelaySeconds
            );
        MySupportDataList.Find(one => one.SupportRegisterId == message.registerId)?.UpdateData(message);
        OnUpdateMyRegisteredSupport.Raise();
    }

    public void AddSupportRegister(SC_ALLIANCE_SUPPORT_ADD message)
    {
        _registeredSupportIds.Add(message.supportRegisterId);
        Count();
    }

    public void DeleteSupportRegister(SC_ALLIANCE_SUPPORT_DELETE message)
    {
        _registeredSupportIds.ExceptWith(message.supportRegisterIds);
        AllySupportDataList.RemoveAll(one => message.supportRegisterIds.Contains(one.SupportRegisterId));
        OnUpdateMyRegisteredSupport.Raise();
        Count();
    }

    private void Count()
    {
        RegisteredSupportCount.Value = _registeredSupportIds.Count;
        ReddotManager.Instance.Refresh(ReddotTagHelper.AllianceReddotTag);
    }
}
