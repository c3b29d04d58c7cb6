using DataCenter;
using NetworkMessage;

namespace Verdanth;

// Whether a rally may be started or joined.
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

    /// <summary>By the id of each one's troop.</summary>
    internal Dictionary<long, RallyInfoData> Rallies { get; } = [];

    public RallyInfoData? GetRallyInfo(long objectId) => Rallies.GetValueOrDefault(objectId);

    /// <summary>The rally that one of the player's troops is in, or on its way to.</summary>
    public RallyInfoData? GetRallyOf(FieldObjectTroop troop) =>
        GetRallyInfo(troop.IsStay ? troop.StayingInfo.StayAt : troop.MoveTargetObjectId);

    public void RequestRallyDisperse(RallyInfoData rally) { }

    /// <summary>The player leads it.</summary>
    public bool IsMyRallyTroop(long objectId) => GetRallyInfo(objectId)?.LeaderCity.IsMine() ?? false;

    public bool DoesRallyContainMyTroop(long objectId) => TroopManager.Instance.FindMyTroopStayAt(objectId) != 0;

    public ERallyStartReason CheckForStartRally(long targetObjectId)
    {
        if (!AllianceManager.Instance.IsJoined)
            return ERallyStartReason.NotJoinAllience;
        return IsRallyTarget(targetObjectId) ? ERallyStartReason.AlreadyRallyStart : ERallyStartReason.Success;
    }

    /// <summary>Null for a rally that may start.</summary>
    public static string? GetRefusalToast(ERallyStartReason reason) =>
        reason switch
        {
            ERallyStartReason.NotJoinAllience => "FailedNotAllianceJoin",
            ERallyStartReason.NotBuildCastle => "FailedNotCastle",
            ERallyStartReason.AlreadyRallyStart => "FailedNotAlreadyRallyStart",
            ERallyStartReason.StartDuplication => "FailedNotRallyStartDuplication",
            ERallyStartReason.NotEmptyTroopSlot => "FailedNotRallyAttackFullOfCommanderLine",
            _ => null,
        };

    /// <summary>Tells the player why so many soldiers cannot join.</summary>
    public bool CheckForJoinRallyWithRallyObjectId(long rallyObjectId, long soldiers)
    {
        var exists = Rallies.ContainsKey(rallyObjectId);
        if (!exists)
            FieldGame.Current.ShowToast("FailedNotJoinRallyEnd");
        return exists;
    }

    /// <summary>Joins at once, or after asking the player when the way is long.</summary>
    public void CheckRallyTime(TimeSpan arrival, Action join)
    {
        var longWay = TimeSpan.FromMilliseconds(EGeneralSetting.RallyJoinNoticeTime.GetNodeValue());
        if (arrival >= longWay)
            UIManager.Instance.Ask("UIRallyJoinNoticeMinuteOver", join, (int)longWay.TotalMinutes);
        else
            join();
    }
}
