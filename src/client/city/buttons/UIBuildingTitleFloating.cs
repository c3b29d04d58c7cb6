using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Over a building: what it is called, and its level.</summary>
public sealed class UIBuildingTitleFloating : UISelectedBuildingFloating
{
    [Required]
    private Label _txtzName = null!;

    [Required]
    private Label _txtzLevel = null!;

    protected override Vector2 Settle(Vector2 point, float unit) => OverBuilding.Settle(Floatable, point, FollowedOnScreen, unit);

    protected override void UpdateProperty()
    {
        if (Floatable is not { } one)
            return;
        _txtzName.Text = one.BuildingName;
        _txtzLevel.Owner.Active = one.HasLevel;
        if (one is Building building)
            _txtzLevel.Text = StringUtil.FormatUI("LevelString", building.Level);
    }
}
