using DataCenter;

namespace Verdanth;

/// <summary>The mail about a crack, pass or sanctuary that the alliance has conquered.</summary>
public sealed class ObjectOccupationMailData : MailData<ObjectOccupationSchema>
{
    protected override void OnSummary(ObjectOccupationSchema summary)
    {
        var name = OccupiedBuildingExtentions.GetOccupiedBuildingName(summary.objectType, summary.templateId);
        BindTexts("SuccessOccupiedBuilding", name);
        if (summary.objectType == EFieldObjectType.LokiSanctuary)
            BindBody("SuccessOccupiedBuilding_LokiSanctuary", name);
        BindPosition(summary.position);
    }
}
