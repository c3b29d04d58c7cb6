using DataCenter;

namespace Verdanth;

/// <summary>The temple's progress to its next age: a bar with a node for each level, and a picture of that age's temple.</summary>
public sealed class UINextAge : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private Slider _progressBar;

    [Required]
    private UIBaseItemList _progressNodeLayoutItems;

    [Required]
    private Label _unlockNextAgeText;

    [Required]
    private Picture _imgUnlockNextAge;

    /// <summary>Shows the temple's progress to its next age. Hides this part of the window for any other building.</summary>
    public void SetData(Building building)
    {
        Owner.Active = building.IsMainBuiling;
        if (!building.IsMainBuiling)
            return;
        var temple = DataContext.Tables.BuildingTemple.DataList;
        var begin = temple.LastOrDefault(row => row.Age is not null && row.Level <= building.Level);
        var next = temple.FirstOrDefault(row => row.Age is not null && row.Level > building.Level);
        var first = begin?.Level ?? 1;
        var last = next?.Level ?? temple[^1].Level;
        var nodes = last - first + 1;
        // Each node stands in the middle of its share of the bar.
        _progressBar.Value = (building.Level - first + 0.5) / nodes;
        _progressNodeLayoutItems.AddOrUpdateItems<UIUnlockNextAgeProgressNode>(nodes, (i, node) => node.SetData(first + i, building.Level));
        _imgUnlockNextAge.Owner.Active = next is not null;
        if (next?.Age is not { } age)
        {
            _unlockNextAgeText.Text = StringTable.GetAgeNameString($"{begin?.Age}");
            return;
        }
        var name = StringTable.GetAgeNameString(age.ToString());
        _unlockNextAgeText.Text = building.IsAgePromotable
            ? StringUtil.FormatUI("BuildingInfo_AgeUP", name)
            : StringUtil.FormatUI("NextAgeAt", name, next.Level);
        _imgUnlockNextAge.Sprite = _sprite.Get(UIBuildingThumbnail.PathOf(building.BasicDataNode, next.Level, age), Use);
    }
}
