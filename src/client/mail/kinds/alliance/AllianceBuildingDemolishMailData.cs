/*
 * Binds a first title that needs no data on initialisation, and fills in the building's name and
 * position from the summary.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about a building that the alliance itself has demolished.</summary>
public sealed class AllianceBuildingDemolishMailData : MailData<AllianceBuildingDemolishSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceBuildingDemolish");
    }

    protected override void OnSummary(AllianceBuildingDemolishSchema summary)
    {
        // The name is null when the data table lacks the building; the mail then still gets its
        // position.
        if (AllianceMailsExtensions.GetBuildingName(summary.allianceBuildingTemplateId) is { } name)
            BindTexts("AllianceBuildingDemolish", name);
        BindPosition(summary.position);
    }
}
