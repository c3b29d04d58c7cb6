using Engine;

namespace Verdanth;

/// <summary>The level that a building has just reached, large over its roof.</summary>
public sealed class UIBuildingLevelFloating : UIFloatingTypeBase<Building>
{
    [Required]
    private SceneObject _medal = null!;

    [Required]
    private Label _level = null!;

    protected override void UpdateProperty()
    {
        _medal.Active = Floatable is { HasLevel: true };
        _level.Text = $"{Floatable?.Level}";
    }
}
