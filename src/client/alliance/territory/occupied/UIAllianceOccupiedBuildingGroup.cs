using DataCenter;

namespace Verdanth;

/// <summary>
/// The buildings of one kind that the alliance has conquered, under a heading. Buildings that are cut off from the alliance's land come
/// first, then the others; in both groups, those held longest come first.
/// </summary>
public sealed class UIAllianceOccupiedBuildingGroup : UIWidget
{
    [Required]
    private Label _titleText;

    [Required]
    private UIBaseItemList _buildings;

    public void SetData(string groupKey, int serverId, IEnumerable<OccupiedObjectData> buildings)
    {
        var ordered = buildings
            .OrderByDescending(static one => one.state)
            .ThenBy(static one => one.occupiedTime)
            .ThenBy(static one => one.templateId)
            .ToList();
        _titleText.Text = StringTable.GetOccupiedBuildingCardGroupNameString(groupKey);
        _buildings.AddOrUpdateItems<UIAllianceOccupiedBuildingListItem>(
            ordered.Count,
            (index, row) => row.SetData(serverId, ordered[index])
        );
    }
}
