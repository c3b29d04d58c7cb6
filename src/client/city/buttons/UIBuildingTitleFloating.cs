using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Over a building: what it is called, and its level.</summary>
public sealed class UIBuildingTitleFloating : UISelectedBuildingFloating
{
    // In units of the canvas.
    private const float BesideList = 6;

    [Required]
    private Label _txtzName = null!;

    [Required]
    private Label _txtzLevel = null!;

    [Required]
    private SceneObject _plate = null!;

    private UIAdvancedTroop? _troops;

    // Beside the list of the player's troops, as long as it still hangs over its building.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var place = OverBuilding.Settle(Floatable, point, FollowedOnScreen, unit);
        var plate = _plate.MakeRect();
        plate.LayoutNow();
        var size = plate.Size * unit;
        var step = _troops.OrNull()?.StepBeside(new Area(place.X - size.X / 2, place.Y, size.X, size.Y), BesideList * unit) ?? 0;
        return place with { X = place.X - MathF.Min(step, size.X / 2) };
    }

    protected override void UpdateProperty()
    {
        _troops = UIAdvancedTroop.OfMainScreen;
        if (Floatable is not { } one)
            return;
        _txtzName.Text = one.BuildingName;
        _txtzLevel.Owner.Active = one.HasLevel;
        if (one is Building building)
            _txtzLevel.Text = StringUtil.FormatUI("LevelString", building.Level);
    }
}
