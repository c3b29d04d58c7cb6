using DataCenter;

namespace Verdanth;

/// <summary>The mail for a player whose application an alliance has rejected.</summary>
public sealed class AllianceApplyRejectedMailData : MailData<FailAllianceApplySchema>
{
    protected override void OnSummary(FailAllianceApplySchema summary) => BindTexts("FailAllianceApply", summary.allianceInitial);
}
