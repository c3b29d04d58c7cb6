using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The level that a building has just reached, large on its front.</summary>
public sealed class UIBuildingLevelFloating : UIFloatingTypeBase<Building>
{
    // Canvas units above the ground: the top of a tall building stays free.
    private const float Highest = 118;

    [Required]
    private SceneObject _medal = null!;

    [Required]
    private Label _level = null!;

    protected override Vector2 Settle(Vector2 point, float unit) =>
        Floatable is { } building && CameraManager.Instance.MainCamera.OrNull() is { } lens
            ? point with
            {
                Y = Math.Min(point.Y, lens.ToScreen(building.Owner.Position).Y + Highest * unit),
            }
            : point;

    protected override void UpdateProperty()
    {
        _medal.Active = Floatable is { HasLevel: true };
        _level.Text = $"{Floatable?.Level}";
    }
}
