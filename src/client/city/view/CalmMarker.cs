using Engine;

namespace Verdanth;

/// <summary>
/// Fades a mark over a building away while the player's eyes are needed elsewhere in the city. A mark in the world also gives way to its
/// building's balloon, so that no building bears two.
/// </summary>
public sealed class CalmMarker : Component
{
    private const float FadeSeconds = 0.15f;

    private WorldSprite? _sprite;
    private AlphaGroup? _group;
    private Building? _building;
    private float _alpha;

    private bool IsWanted =>
        ConstructionManager.Instance?.Tiler?.HoldsAttention != true
        && (_building is null || BuildingBalloonManager.Instance?.GetControl(_building.ObjectId)?.IsShown != true);

    protected override void OnActivated()
    {
        _building = FindAbove<Building>();
        Show(IsWanted ? 1 : 0);
    }

    protected override void OnFrame()
    {
        var step = TimeUtil.DeltaTime / FadeSeconds;
        var alpha = Math.Clamp(_alpha + (IsWanted ? step : -step), 0, 1);
        if (alpha != _alpha)
            Show(alpha);
    }

    private void Show(float alpha)
    {
        _alpha = alpha;
        _sprite?.Alpha = alpha;
        _group?.Alpha = alpha;
    }
}
