/*
 * Turns a rally's start or end into a toast, choosing the text by whether the player's alliance
 * attacks or is attacked. `RallyManager` calls `ShowStart` for a rally that an update message
 * brings in for the first time, not for those from the server's list. It calls `ShowEnd` once the
 * rally has left its container but before `Dispose`. Both read the rally as `Take` filled it, so
 * they must run after that.
 */
using static NetworkMessage.ERallyDisperseReason;

namespace Verdanth;

/// <summary>
/// The toasts that tell the player that a rally has begun or ended. The end of an ally's rally is told only if there was no fight.
/// </summary>
internal static class RallyToasts
{
    private static UIToastManager Toasts => UIToastManager.Instance;

    public static void ShowStart(RallyInfoData rally)
    {
        if (rally.IsAllyRally)
            Toasts.ShowToastFormat("SuccessAllianceRallyStartObject", Markup.Literal(rally.LeaderCity.Name), NameTheirs(rally.Target));
        else
            Toasts.ShowToastFormat(
                "EnemyAllianceRallyStartObject",
                Markup.Literal(rally.AllianceInitial),
                Markup.Literal(rally.AllianceName),
                NameOurs(rally.Target)
            );
    }

    public static void ShowEnd(RallyInfoData rally, ERallyDisperseReason reason)
    {
        var leader = Markup.Literal(rally.LeaderCity.Name);
        // An enemy's rally gets this toast whatever the reason. For an ally's rally, a reason
        // without a branch below shows nothing; `NoneParticipation`, for instance, is told to the
        // leader alone.
        if (!rally.IsAllyRally)
            Toasts.ShowToastFormat(
                "EnemyAllianceRallyCancelObject",
                Markup.Literal(rally.AllianceInitial),
                Markup.Literal(rally.AllianceName)
            );
        else if (reason is UserDisperse or NoneAlliance)
            Toasts.ShowToastFormat("AllianceRallyCancel", leader);
        else if (reason == NoneTarget)
            Toasts.ShowToastFormat("AllianceRallyAttackAutoCancel", leader);
        else if (reason == NoneParticipation && rally.IsLeader)
            Toasts.ShowToast("FailedNoneRallyJoinUser");
        else if (reason is TargetNotSuitableStateRallyTarget or UsedPeaceShield or DisConnectTerritory)
            Toasts.ShowToast("NotTargetRallyAttackAllianceRallyCancel");
    }

    private static string NameTheirs(FieldObjectSummaryBase target)
    {
        var name = Markup.Literal(target.Name);
        // The arm for alliance id 0 must precede the general city arm, which would also match and
        // format an alliance initial for a city without an alliance.
        return target switch
        {
            CitySummary { AllianceId: 0 } => StringUtil.FormatUI("MembersCity", name),
            CitySummary city => StringUtil.FormatUI("AllianceMembersCity", Markup.Literal(city.AllianceInitial), name),
            RallyObjectSummary rally => StringUtil.FormatUI("AllianceMembersRallyTroop", Markup.Literal(rally.AllianceInitial), name),
            _ => Markup.Literal(target.NameWithAllianceInitial),
        };
    }

    /// <summary>
    /// Leaves out the alliance initial: a rally counts as an enemy's only when its target belongs
    /// to the player's own alliance.
    /// </summary>
    private static string NameOurs(FieldObjectSummaryBase target)
    {
        var name = Markup.Literal(target.Name);
        return target switch
        {
            CitySummary => StringUtil.FormatUI("MembersCity", name),
            RallyObjectSummary => StringUtil.FormatUI("MembersRallyTroop", name),
            _ => name,
        };
    }
}
