using Engine;

namespace Verdanth;

/// <summary>
/// What stands where something is built. New buildings have a site that grows with the work; for an upgrade only people work around the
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
        _site.Sprite = _sprite.Get($"city/site-{Math.Clamp(size, 1, 4)}-{step}", Life);
        _site.Owner.Active = !isUpgrade;
        if (_workers is not null)
            _workers.LocalPosition = new System.Numerics.Vector3(0, -GridPosition.HeightCriterion * size, 0);
    }
}
