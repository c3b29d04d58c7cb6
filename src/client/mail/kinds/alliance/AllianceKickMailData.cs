using DataCenter;

namespace Verdanth;

/// <summary>The mail for a player who was removed from the alliance.</summary>
public sealed class AllianceKickMailData : MailData<AllianceKickedSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceKick");
    }

    protected override void OnSummary(AllianceKickedSchema summary)
    {
        var reason = StringTable.GetAllianceKickReasonTextString($"{summary.kickReason}");
        BindTexts("AllianceKick", summary.allianceInitial, summary.allianceName, reason, summary.kickerName);
    }
}
