using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A building of the alliance is under attack.</summary>
public sealed class AllianceBuildingAttackedMailData : MailData<AllianceBuildingAttackedSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("AllianceBuildingAttacked");
    }

    protected override void OnSummary(AllianceBuildingAttackedSchema summary)
    {
        if (AllianceMailsExtensions.GetBuildingName(summary.allianceBuildingTemplateId) is { } name)
            BindTexts("AllianceBuildingAttacked", name);
        BindPosition(summary.position);
    }
}
