using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The player has another rank in the alliance.</summary>
public sealed class AllianceMemberRankChangeMailData : MailData<AllianceMemberAppointmentSchema>
{
    protected override void OnSummary(AllianceMemberAppointmentSchema summary)
    {
        var change = summary.beforeRank < summary.afterRank ? "Promote" : "Demote";
        // By its number, since the highest rank has two names.
        var rank = StringTable.GetAllianceRankString($"Rank{(int)summary.afterRank}");
        BindTexts($"AllianceMemberRankChange_{change}", rank);
    }
}
