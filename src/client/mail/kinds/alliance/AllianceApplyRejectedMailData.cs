using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>An alliance has turned the player down.</summary>
public sealed class AllianceApplyRejectedMailData : MailData<FailAllianceApplySchema>
{
    protected override void OnSummary(FailAllianceApplySchema summary) => BindTexts("FailAllianceApply", summary.allianceInitial);
}
