using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Fades a mark over a building away while the player's eyes are needed elsewhere in the city, and while the main screen's buttons or
/// another mark cover it. The marks of possible upgrades stay while something is selected.
/// </summary>
public sealed class CalmMarker : Component
{
    private const float FadeSeconds = 0.15f;
    private const float LookSeconds = 0.3f;

    private WorldSprite? _sprite;
    private AlphaGroup? _group;
    private Building? _building;
    private float _alpha,
        _untilLook;
    private bool _givesWay;

    private bool IsWanted
    {
        get
        {
            if (_givesWay)
                return false;
            if (ConstructionManager.Instance.Tiler is not { } tiler)
                return true;
            var isInTheWay = _building is null ? tiler.HoldsAttention : tiler.IsChangingAge;
            return !isInTheWay && !tiler.IsCelebrating;
        }
    }

    protected override void OnActivated()
    {
        _building = FindAbove<Building>();
        _untilLook = 0;
        _givesWay = false;
        Show(IsWanted ? 1 : 0);
    }

    protected override void OnFrame()
    {
        _untilLook -= TimeUtil.DeltaTime;
        if (_untilLook <= 0)
        {
            _untilLook = LookSeconds;
            _building?.PlaceUpgradeMark();
            _givesWay = IsCovered();
        }
        var step = TimeUtil.DeltaTime / FadeSeconds;
        var alpha = Math.Clamp(_alpha + (IsWanted ? step : -step), 0, 1);
        if (alpha != _alpha)
            Show(alpha);
    }

    private bool IsCovered()
    {
        if (_sprite is not null)
            return Lens.Main is { } lens && IsCoveredAt(lens.ToScreen(_sprite.Owner.Position));
        if (Owner.Rect?.OnScreen is not { } area)
            return false;
        var (aside, up) = (new Vector2(area.Width / 2, 0), new Vector2(0, area.Height / 2));
        return IsCoveredAt(area.Centre)
            || IsUnderMainScreen(area.Centre - aside)
            || IsUnderMainScreen(area.Centre + aside)
            || IsUnderMainScreen(area.Centre + up);
    }

    private bool IsCoveredAt(Vector2 point)
    {
        var cover = Hits.First(point)?.Object;
        if (cover?.FindAbove<UIFloatingBase>() is { } floating)
            return floating != FindAbove<UIFloatingBase>();
        return cover?.FindAbove<UIHUD>() is not null;
    }

    private static bool IsUnderMainScreen(Vector2 point) => Hits.First(point)?.Object.FindAbove<UIHUD>() is not null;

    private void Show(float alpha)
    {
        _alpha = alpha;
        _sprite?.Alpha = alpha;
        _group?.Alpha = alpha;
    }
}
