using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Allies make one another's work shorter: the player asks for help with a job, and answers all who ask with one tap.</summary>
public sealed class AllianceSupportSystem
{
    // Allies come in crowds: the last one's toast tells how many have been there.
    private const float CrowdSeconds = 6;

    private readonly HashSet<long> _registeredSupportIds = [];
    private readonly Dictionary<long, IDisposable> _thanks = [];

    /// <summary>The player's own requests as they were last fetched, like `AllySupportDataList` with those of the others.</summary>
    public List<AllianceSupportUserData> MySupportDataList { get; private set; } = [];
    public List<AllianceSupportUserData> AllySupportDataList { get; private set; } = [];

    /// <summary>How many requests of allies are open.</summary>
    public ReactiveProperty<int> RegisteredSupportCount { get; } = new(0);

    /// <summary>The player's own requests have changed, have been helped, or may have ended.</summary>
    public Signal OnUpdateMyRegisteredSupport { get; } = new();

    public static bool CanSupportJobType(ETimeJobType type) => TimeJobRules.CanBeHelped(type);

    /// <summary>The player's requests can take any help at all.</summary>
    public static bool CanMySupportRegister() =>
        ConstructionManager.Instance.FindBuilding(EBuildingType.SupportCenter) is { } centre
            ? int.TryParse(centre.LatestData.GetStatValue("SupportAmount"), out var helps) && helps > 0
            : EAllianceSetting.AllySupport_MinRequestNum.GetNodeValue() > 0;

    /// <summary>Help can be asked for with that job, and has not been.</summary>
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
        foreach (var one in _thanks.Values)
            one.Dispose();
        _thanks.Clear();
        Count();
    }

    /// <summary>Fetches the open requests, for the count and the two lists. False without them.</summary>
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

    /// <summary>Helps everybody who has asked.</summary>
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
        _thanks.GetValueOrDefault(message.registerId)?.Dispose();
        if (toast is not null)
            _thanks[message.registerId] = Util.DelayedCall(
                () =>
                    UIToastManager.Instance.ShowToastFormat(
                        toast,
                        Markup.Literal(message.supportCharacter),
                        message.currentSupportCount,
                        message.maxSupportCount
                    ),
                CrowdSeconds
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
