using DataCenter;
using CardRow = DataCenter.FieldObjectOccupiedBuilding.OccupiedBuildingUINode;

namespace Verdanth;

/// <summary>The buildings that the alliance has conquered in one world, in the groups that the data table defines.</summary>
public sealed class UIAllianceOccupiedBuildingWorldGroup : UIFoldingGroup
{
    [Required]
    private Label _worldGroupNameText,
        _countText;

    [Required]
    private UIBaseItemList _groups;

    public void SetData(int serverId, List<OccupiedObjectData> buildings)
    {
        var groups = Group(buildings);
        _worldGroupNameText.Text = StringUtil.SafeFormat(
            StringTable.GetOccupiedBuildingCardWorldGroupNameString(SVSInfoManager.GetWorldType(serverId).ToString()),
            WorldUtil.WorldIdToString(serverId, withChar: false)
        );
        _countText.Text = buildings.Count.ToThousandSeperated();
        _groups.AddOrUpdateItems<UIAllianceOccupiedBuildingGroup>(
            groups.Count,
            (index, group) => group.SetData(groups[index].Key, serverId, groups[index])
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        SetExpend(true);
    }

    // Groups the buildings as the data table says, with the groups in the table's order.
    private static List<IGrouping<string, OccupiedObjectData>> Group(List<OccupiedObjectData> buildings)
    {
        var cards = DataContext.Tables.FieldObjectOccupiedBuilding.DataList.SelectMany(static row => row.OccupiedBuildingUIList).ToList();
        return
        [
            .. buildings
                .GroupBy(static one => CardOf(one)?.OccupiedBuildingCardGroup ?? one.type.ToString())
                .OrderBy(static group => CardOf(group.ElementAt(0))?.OccupiedBuildingCardGroupOrder ?? int.MaxValue)
                .ThenBy(group => cards.IndexOf(CardOf(group.ElementAt(0))!)),
        ];
    }

    // Returns the table's entry for the building's type and level; for a level without an entry, the first one of the type.
    private static CardRow? CardOf(OccupiedObjectData building)
    {
        var cards = DataContext.Tables.FieldObjectOccupiedBuilding.GetDataNode(building.type)?.OccupiedBuildingUIList ?? [];
        var level = OccupiedBuildingRow.Find(building.type, building.templateId)?.Level;
        return Array.Find(cards, card => card.Level == level) ?? cards.FirstOrDefault();
    }
}
