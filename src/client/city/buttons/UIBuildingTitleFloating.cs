using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The name and level of a selected building, above it.</summary>
public sealed class UIBuildingTitleFloating : UISelectedBuildingFloating
{
    // Canvas units between the name and the list of the player's troops.
    private const float ListGap = 6;

    [Required]
    private Label _txtzName;

    [Required]
    private Label _txtzLevel;

    [Required]
    private SceneObject _plate;

    private UIAdvancedTroop? _troops;

    // Moves the name to the left of the list of the player's troops, by half its width at most: it must stay above its building.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var place = OverBuilding.Settle(Floatable, point, FollowedOnScreen, unit);
        var plate = _plate.MakeRect();
        plate.LayoutNow();
        var size = plate.Size * unit;
        var step = _troops.OrNull()?.StepBeside(new Area(place.X - size.X / 2, place.Y, size.X, size.Y), ListGap * unit) ?? 0;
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
