using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Fades a mark over a building away while the player's eyes are needed elsewhere in the city, and while the main screen's buttons or
/// another mark cover it. The mark of a possible upgrade also gives way to whatever else its building bears, and to a lower building of the same kind.
/// </summary>
public sealed class CalmMarker : Component
{
    private const float FadeSeconds = 0.15f,
        LookSeconds = 0.3f;

    private WorldSprite? _sprite;
    private AlphaGroup? _group;
    private Building? _building;
    private float _alpha,
        _untilLook;
    private bool _givesWay;

    private bool IsWanted => !_givesWay && ConstructionManager.Instance?.Tiler?.HoldsAttention != true;

    protected override void OnActivated()
    {
        _building = FindAbove<Building>();
        _untilLook = 0;
        _givesWay = IsOutranked();
        Show(IsWanted ? 1 : 0);
    }

    protected override void OnFrame()
    {
        _untilLook -= TimeUtil.DeltaTime;
        if (_untilLook <= 0)
        {
            _untilLook = LookSeconds;
            _givesWay = IsOutranked() || IsCovered();
        }
        var step = TimeUtil.DeltaTime / FadeSeconds;
        var alpha = Math.Clamp(_alpha + (IsWanted ? step : -step), 0, 1);
        if (alpha != _alpha)
            Show(alpha);
    }

    private bool IsOutranked()
    {
        if (_building is null || BuildingBalloonManager.Instance is not { } balloons)
            return false;
        if (balloons.GetControl(_building.ObjectId)?.IsShown == true || balloons.GetPromotion(_building) is not null)
            return true;
        return !_building.IsNextOfItsKind();
    }

    private bool IsCovered()
    {
        Vector2? place = _sprite is null ? Owner.Rect?.OnScreen.Centre : Lens.Main?.ToScreen(_sprite.Owner.Position);
        if (place is not { } point || Hits.First(point)?.Object is not { } cover)
            return false;
        if (cover.FindAbove<UIFloatingBase>() is { } floating)
            return floating != FindAbove<UIFloatingBase>();
        return cover.FindAbove<UIHUD>() is not null;
    }

    private void Show(float alpha)
    {
        _alpha = alpha;
        _sprite?.Alpha = alpha;
        _group?.Alpha = alpha;
    }
}
