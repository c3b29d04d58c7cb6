/*
 * Places a node on a small map for each pass spot that matches the notice. World positions are
 * scaled to the size of the list's own rectangle, so the map can have any size in the layout.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The body of the mails about passes that will open or have opened: a small map of the season's world, with their positions.</summary>
public sealed class UISvSPassOpenedNoticeMailBody : UIMailBodyBase
{
    [Required]
    private UIBaseItemList NodeList;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        Bind<SvSPsssOpenedSchema>(EMailCommonPropertyID.SummaryData, SetMap);
    }

    private void SetMap(SvSPsssOpenedSchema notice)
    {
        const float WorldSide = FogData.FogLength * FogData.FogSize;
        var spots = FieldMapResource.GetStaticSpotGroupNode(notice.mapIndex, EFieldObjectType.Pass)?.SpotDataList ?? [];
        var size = NodeList.Owner.MakeRect().Size;
        // The notice's template id is matched with the spot's `SpawnId`, whereas the tooltip gets
        // the spot's own `TemplateId`.
        NodeList.MakeAnew<DataCenter.FieldSpawnSpots.SpotDataNode, UISvSPassOpenedNoticeMailMapNode>(
            spots.Where(spot => spot.SpawnId == notice.templateId),
            (spot, node) =>
            {
                // Shifts the range 0 to 1 to -0.5 to 0.5, so that the world's middle lands on the
                // origin. A spot at a quarter of the side gives 0.25 - 0.5 = -0.25 of the map's
                // size.
                var share = new Vector2(spot.Position.X, spot.Position.Y) / WorldSide - new Vector2(0.5f);
                node.Owner.LocalPosition = new Vector3(share * size, 0);
                node.SetData(notice.svsServerId, notice.mapIndex, spot.TemplateId);
            }
        );
    }
}
