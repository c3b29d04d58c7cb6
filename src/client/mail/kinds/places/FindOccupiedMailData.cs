using DataCenter;

namespace Verdanth;

/// <summary>The mail about a crack, pass or sanctuary that a scout has discovered.</summary>
public sealed class FindOccupiedMailData : MailData<FindOccupiedSchema>
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        BindFirstTitle("DiscoveryOccupiedBuilding");
    }

    protected override void OnSummary(FindOccupiedSchema summary)
    {
        BindSecondTitle(
            "DiscoveryOccupiedBuilding",
            OccupiedBuildingExtentions.GetOccupiedBuildingSubTypeName(summary.type, summary.templateId)
        );
        BindPosition(summary.position);
    }
}
