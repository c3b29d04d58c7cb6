using DataCenter;

namespace Verdanth;

/// <summary>The mail for a player whose rank in the alliance has changed.</summary>
public sealed class AllianceMemberRankChangeMailData : MailData<AllianceMemberAppointmentSchema>
{
    protected override void OnSummary(AllianceMemberAppointmentSchema summary)
    {
        var change = summary.beforeRank < summary.afterRank ? "Promote" : "Demote";
        // Uses the rank's number for the text id, since the enum has two names for the highest rank.
        var rank = StringTable.GetAllianceRankString($"Rank{(int)summary.afterRank}");
        BindTexts($"AllianceMemberRankChange_{change}", rank);
    }
}
