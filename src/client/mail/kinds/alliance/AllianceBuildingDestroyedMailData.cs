/*
 * Binds a fixed first title, then the position and texts from the summary, with another body when
 * no attacking alliance is named.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about an alliance building that has burnt down.</summary>
public sealed class AllianceBuildingDestroyedMailData : MailData<AllianceBuildingDestroyedSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceBuildingDestroyed");
    }

    protected override void OnSummary(AllianceBuildingDestroyedSchema summary)
    {
        // Comes before the name check, because the early return for an unknown building would
        // otherwise skip the position.
        BindPosition(summary.position);
        if (AllianceMailsExtensions.GetBuildingName(summary.allianceBuildingTemplateId) is not { } name)
            return;
        BindTexts("AllianceBuildingDestroyed", name, summary.lastAttackedAllianceInitial, summary.lastAttackedAllianceName);
        // Must follow `BindTexts`, so that the body without an alliance is the one bound last.
        if (summary.lastAttackedAllianceName.Length == 0)
            BindBody("AllianceBuildingDestroyed_NoAllianceInfo", name);
    }
}
