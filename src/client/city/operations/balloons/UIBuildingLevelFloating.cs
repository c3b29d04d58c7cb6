/*
 * Shows a building's level on a medal, and hides the medal when the building has no level or is
 * gone.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>The level that a building has just reached, above its roof.</summary>
public sealed class UIBuildingLevelFloating : UIFloatingTypeBase<Building>
{
    // Canvas units.
    private static readonly Vector2 MedalSize = new(90, 66);

    [Required]
    private SceneObject _medal;

    [Required]
    private Label _level;

    /// <summary>
    /// The medal's area grows with the unit: at 2 it is 180 by 132 around the point.
    /// </summary>
    protected override Vector2 Settle(Vector2 point, float unit) => OverBuilding.Lower(point, Area.Around(point, MedalSize * unit), unit);

    protected override void BindProperty(Lifetime until) => UIToastManager.Instance.KeepFree(_medal).EndWith(until);

    protected override void UpdateProperty()
    {
        _medal.Active = Floatable is { HasLevel: true };
        _level.Text = $"{Floatable?.Level}";
    }
}
