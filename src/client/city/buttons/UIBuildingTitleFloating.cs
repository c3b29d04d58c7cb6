using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Over a building: what it is called, and its level.</summary>
public sealed class UIBuildingTitleFloating : UISelectedBuildingFloating
{
    // In units of the canvas: a building that leaves the view takes its name along.
    private const float MostDrop = 110;

    [Required]
    private SceneObject _plate = null!;

    [Required]
    private Label _txtzName = null!;

    [Required]
    private Label _txtzLevel = null!;

    // Below the main screen's upper bars.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var plate = _plate.MakeRect();
        plate.LayoutNow();
        var size = plate.Size * unit;
        var drop = HudRim.DropBelow(new Area(point.X - size.X / 2, point.Y, size.X, size.Y), unit);
        return point with { Y = point.Y - MathF.Min(drop, MostDrop * unit) };
    }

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
