/*
 * Fills the inherited player list with the builder and adds one icon for each currency that the
 * building cost. All of it comes from the mail's detail data.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The body of the mail about a new alliance building: who had it built, and what it cost.</summary>
public sealed class UIAllianceBuildingMailBodyBase : UIMailUserListBodyBase
{
    [Required]
    private UIBaseItemList CostItems;
    private SceneObject? CostHeading;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        // Keeps the heading from standing over an empty list while there are no details to show.
        CostHeading.SetActiveSafe(false);
        Bind<AllianceBuildingDetailSchema>(EMailCommonPropertyID.DetailData, SetAllianceBuildingInfo);
    }

    private void SetAllianceBuildingInfo(AllianceBuildingDetailSchema building)
    {
        // The id 0 makes the row hide its profile button, so the builder appears with name and
        // picture only.
        Show("Mail_Builder", User(0, building.leaderName, building.leaderCharacterImage));
        CostHeading.SetActiveSafe(building.costs.Count > 0);
        CostItems.MakeAnew<AllianceCurrencyData, UIStuffIcon>(
            building.costs,
            static (cost, icon) =>
                icon.SetData(EStuffType.AllianceCurrency, $"{cost.type}", cost.amount, UIStuffIconContextParams.ShowTooltipOnly).Apply()
        );
    }
}
