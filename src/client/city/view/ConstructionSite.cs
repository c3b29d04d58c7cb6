using Engine;

namespace Verdanth;

/// What stands where something is built. New buildings have a site that grows with the work; for an upgrade only people work around the building.
public sealed class ConstructionSite : Component
{
    private const int Steps = 3;

    [Required] private WorldSprite _site = null!;

    /// Builders and their things, placed at the front corner.
    private SceneObject? _workers;

    private Asset<Sprite>? _sprite;

    public void Show(int size, float progress, bool isUpgrade)
    {
        var step = 1 + Math.Clamp((int)(progress * Steps), 0, Steps - 1);
        var address = $"city/site-{Math.Clamp(size, 1, 4)}-{step}";
        _site.Owner.Active = !isUpgrade;
        if (_sprite?.Address != address)
        {
            _sprite?.Dispose();
            _sprite = Assets.Get<Sprite>(address).EndWith(Life);
            _site.Sprite = _sprite.Value;
        }
        if (_workers is not null) _workers.LocalPosition = new System.Numerics.Vector3(0, -GridPosition.HeightCriterion * size, 0);
    }
}
