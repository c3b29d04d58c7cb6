using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A building of the alliance has been pulled down.</summary>
public sealed class AllianceBuildingDemolishMailData : MailData<AllianceBuildingDemolishSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceBuildingDemolish");
    }

    protected override void OnSummary(AllianceBuildingDemolishSchema summary)
    {
        if (AllianceMailsExtensions.GetBuildingName(summary.allianceBuildingTemplateId) is { } name)
            BindTexts("AllianceBuildingDemolish", name);
        BindPosition(summary.position);
    }
}
