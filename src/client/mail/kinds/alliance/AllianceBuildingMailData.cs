/*
 * Takes the building's name from the summary but its position from the mail's details, whose
 * address the summary supplies.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail about an alliance building that is finished.</summary>
public sealed class AllianceBuildingMailData : MailData<AllianceBuildingSchema, AllianceBuildingDetailSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceBuilding_Complete");
    }

    protected override void OnSummary(AllianceBuildingSchema summary)
    {
        if (AllianceMailsExtensions.GetBuildingName(summary.allianceBuildingTemplateId) is { } name)
            BindTexts("AllianceBuilding_Complete", name);
        // Stays outside the name check, so that a mail about an unknown building still has the
        // address of its details.
        BindDetailAddress(summary.detailUrl);
    }

    protected override void OnDetail(AllianceBuildingDetailSchema detail) => BindPosition(detail.position);
}
