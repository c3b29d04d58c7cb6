using System.Numerics;

namespace Verdanth;

/// <summary>
/// Fades out a mark or a balloon over a building while something else in the city needs the player's attention, and while the main screen's
/// buttons or another mark cover it. The marks of possible upgrades stay while something is selected, but not over a building that is
/// transparent then.
/// </summary>
public sealed class CalmMarker : Component
{
    private const float FadeSeconds = 0.15f;
    private const float SecondsBetweenChecks = 0.3f;

    // Filled anew for each point of the screen at which the marker looks for what covers it.
    private static readonly List<Hit> Found = [];

    private WorldSprite? _sprite;
    private AlphaGroup? _group;
    private Building? _building;
    private float _alpha,
        _untilCheck;
    private bool _isCovered;

    private bool IsWanted
    {
        get
        {
            if (_isCovered || _building?.Visual.OrNull() is { Solidity: < 1 })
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
        _untilCheck = 0;
        _isCovered = false;
        // Begins invisible, and then fades in. Otherwise the mark would flash up when something that hides it is selected just then.
        Show(0);
    }

    protected override void OnFrame()
    {
        _untilCheck -= TimeUtil.DeltaTime;
        if (_untilCheck <= 0)
        {
            _untilCheck = SecondsBetweenChecks;
            _building?.PlaceUpgradeMark();
            _isCovered = IsCovered();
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
        Hits.All(point, Found);
        foreach (var hit in Found)
        {
            if (hit.Object.FindAbove<UIFloatingBase>() is { } floating)
                return floating != FindAbove<UIFloatingBase>();
            if (hit.Object.FindAbove<UIHUD>() is not null)
                return true;
        }
        return false;
    }

    // Looks at all hits, not only the first: while the camera flies, the layer that blocks the player's input lies above everything.
    private static bool IsUnderMainScreen(Vector2 point)
    {
        Hits.All(point, Found);
        return Found.Exists(static hit => hit.Object.FindAbove<UIHUD>() is not null);
    }

    private void Show(float alpha)
    {
        _alpha = alpha;
        _sprite?.Alpha = alpha;
        _group?.Alpha = alpha;
    }
}
