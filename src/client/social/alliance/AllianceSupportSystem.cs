using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>Allies make one another's work shorter: the player asks for help with a job, and answers all who ask with one tap.</summary>
public sealed partial class AllianceSupportSystem
{
    private readonly HashSet<long> _registeredSupportIds = [];

    /// <summary>How many requests of allies are open.</summary>
    public ReactiveProperty<int> RegisteredSupportCount { get; } = new(0);

    /// <summary>The player's own requests have changed.</summary>
    public Signal OnUpdateMyRegisteredSupport { get; } = new();

    public static bool CanSupportJobType(ETimeJobType type) => type is not (ETimeJobType.SoldierTraining or ETimeJobType.SoldierUpgrade);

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
        Count();
    }

    public void AddSupportRegister(SC_ALLIANCE_SUPPORT_ADD message)
    {
        _registeredSupportIds.Add(message.supportRegisterId);
        Count();
    }

    public void DeleteSupportRegister(SC_ALLIANCE_SUPPORT_DELETE message)
    {
        _registeredSupportIds.ExceptWith(message.supportRegisterIds);
        Count();
    }

    private void Count()
    {
        RegisteredSupportCount.Value = _registeredSupportIds.Count;
        ReddotManager.Instance.Refresh(ReddotTagHelper.AllianceReddotTag);
    }
}
