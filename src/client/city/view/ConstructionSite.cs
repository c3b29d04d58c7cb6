using Engine;

namespace Verdanth;

/// <summary>
/// What stands where something is built. New buildings have a site that grows with the work; for an upgrade scaffolding stands before the
/// building.
/// </summary>
public sealed class ConstructionSite : Component
{
    private const int Steps = 3;

    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private WorldSprite _site = null!;

    /// <summary>Builders and their things, placed at the front corner.</summary>
    private SceneObject? _workers;

    public void Show(int size, float progress, bool isUpgrade)
    {
        var step = 1 + Math.Clamp((int)(progress * Steps), 0, Steps - 1);
        var side = Math.Clamp(size, 1, 4);
        _site.Sprite = _sprite.Get(isUpgrade ? $"city/scaffold-{side}" : $"city/site-{side}-{step}", Life);
        if (_workers is not null)
            _workers.LocalPosition = new System.Numerics.Vector3(0, -GridPosition.HeightCriterion * size, 0);
    }
}
