using DataCenter;

namespace Verdanth;

/// <summary>Tells whether a rally may be started or joined.</summary>
public sealed partial class RallyManager
{
    public enum ERallyStartReason
    {
        Success,
        NotJoinAllience,
        NotBuildCastle,
        AlreadyRallyStart,
        StartDuplication,
        NotEmptyTroopSlot,
    }

    public ERallyStartReason CheckForStartRally(long objectId)
    {
        if (!AllianceManager.Instance.IsJoined)
            return ERallyStartReason.NotJoinAllience;
        if (
            VillageManager.Instance.GetMyBuilding(EBuildingType.Castle) is not { } castle
            || BuildManager.Instance.IsUnfinished(castle.ObjectId)
        )
            return ERallyStartReason.NotBuildCastle;
        if (IsRallyTarget(objectId))
            return ERallyStartReason.AlreadyRallyStart;
        if (HaveMyRallyTroop())
            return ERallyStartReason.StartDuplication;
        return TroopManager.Instance.HasFreePlace ? ERallyStartReason.Success : ERallyStartReason.NotEmptyTroopSlot;
    }

    /// <summary>The temple's level from which on the city can have a castle. Without a castle nobody can start a rally.</summary>
    public static int CastleTempleLevel => ConstructionManager.Instance.GetNextLevelForMoreBuild(EBuildingType.Castle, 0);

    // Returns the toast for a refusal; null for `Success`.
    private static string? GetRefusalToast(ERallyStartReason reason) =>
        reason switch
        {
            ERallyStartReason.NotJoinAllience => "FailedNotAllianceJoin",
            ERallyStartReason.NotBuildCastle => "FailedNotCastle",
            ERallyStartReason.AlreadyRallyStart => "FailedNotAlreadyRallyStart",
            ERallyStartReason.StartDuplication => "FailedNotRallyStartDuplication",
            ERallyStartReason.NotEmptyTroopSlot => "FailedNotRallyAttackFullOfCommanderLine",
            _ => null,
        };

    /// <summary>Returns why no rally can be started against that object; null when one can.</summary>
    public Refusal? GetStartRefusal(long objectId) =>
        GetRefusalToast(CheckForStartRally(objectId)) is { } toast ? new Refusal(toast, CastleTempleLevel) : null;

    /// <summary>
    /// Returns the toast that says why this many soldiers cannot join a rally; null when they can. A null rally is one that is over.
    /// </summary>
    public static string? GetJoinRefusal(RallyInfoData? rally, long troopCount)
    {
        if (rally?.Target is CitySummary && VillageManager.MyVillageData.TempleLevel < LeastTempleLevel)
            return "FailedRallyJoinNotCityLevel";
        if (rally is null or { IsDisposed: true })
            return "FailedNotJoinRallyEnd";
        if (rally.State == ERallyStateType.StandBy)
            return "FailedNotJoinRallyStandBy";
        if (rally.Room < troopCount)
            return "FailedNotJoinRallyTroopFull";
        return rally.StationData.IsJoined() ? "FailedRallyDuplicationJoin" : null;
    }

    /// <summary>Tells the player why this rally cannot be joined.</summary>
    public static void ShowJoinRefusal([RowOf("UIToast")] string refusal, RallyInfoData? rally) =>
        UIToastManager.Instance.ShowToastFormat(refusal, LeastTempleLevel, (rally?.Room ?? 0).ToThousandSeperated());

    /// <summary>Calls `onCompleted`, which joins the rally. If the way takes long, the player is asked first.</summary>
    public void CheckRallyTime(TimeSpan estimatedArrivalTime, Action onCompleted)
    {
        if (estimatedArrivalTime < TimeSpan.FromMilliseconds(EGeneralSetting.RallyJoinNoticeTime.GetNodeValue()))
            onCompleted();
        else
            UIManager.Instance.Ask("UIRallyJoinNoticeMinuteOver", onCompleted, (int)estimatedArrivalTime.TotalMinutes);
    }

    private static int LeastTempleLevel => EGeneralSetting.AttackRallyStartJoinPossibleCityLevel.GetNodeValue();
}
