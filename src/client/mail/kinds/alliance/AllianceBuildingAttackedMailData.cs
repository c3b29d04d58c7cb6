/*
 * Binds the fixed first title on initialisation, then the building's name and position once the
 * summary is there.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about an attack on one of the alliance's buildings.</summary>
public sealed class AllianceBuildingAttackedMailData : MailData<AllianceBuildingAttackedSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceBuildingAttacked");
    }

    protected override void OnSummary(AllianceBuildingAttackedSchema summary)
    {
        // An unknown template id only leaves these texts unset; the position is bound either way.
        if (AllianceMailsExtensions.GetBuildingName(summary.allianceBuildingTemplateId) is { } name)
            BindTexts("AllianceBuildingAttacked", name);
        BindPosition(summary.position);
    }
}
