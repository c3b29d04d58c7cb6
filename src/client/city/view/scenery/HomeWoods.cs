using System.Numerics;

namespace Verdanth;

/// <summary>The groves around a city's walls, drawn larger as the camera moves away.</summary>
internal sealed class HomeWoods(SceneObject town)
{
    // A grove that is drawn n times its size needs n times this many cells between it and the wall. Otherwise it is hidden, unless it
    // stands behind the city.
    private const float CellsPerGrowth = 2.4f;

    // A grove in front of the city is hidden when it would be drawn more than this many times its size, since it would cover the city. That
    // happens when the camera leaves the city for the map.
    private const float MostGrowthInFront = 1.9f;

    // If their scale changes by more than this in one frame, groves appear and disappear without fading: clouds hide the city then.
    private const float SuddenGrowth = 0.5f;

    // Half the width of a grove, in map units.
    private const float GroveRadius = 1.8f;

    // How often groves check whether something else has come to stand in their place.
    private const double SecondsBetweenLooks = 0.15;

    private readonly List<(Grove Grove, Color Tint, Color Own)> _groves = [];
    private float _growth = Grove.GrowthAt(CameraManager.Instance.DistanceFromViewPoint);
    private double _nextLook;

    /// <summary>
    /// Adds a grove, `fromWall` cells from the wall. Its colour is `own` times `tint`. As the camera rises, the tint pales, and the groves
    /// with the lowest `rank` (0 to 1) stay longest.
    /// </summary>
    public void Add(WorldSprite trees, Color tint, Color own, float rank, float fromWall, bool isBehind, bool isInFront)
    {
        var mostGrowth =
            isBehind ? float.PositiveInfinity
            : isInFront ? MathF.Min(fromWall / CellsPerGrowth, MostGrowthInFront)
            : fromWall / CellsPerGrowth;
        var grove = new Grove(trees, rank, 1, mostGrowth);
        grove.Settle(_growth);
        _groves.Add((grove, tint, own));
    }

    public void Paint()
    {
        var pale = Math.Clamp(_growth - 1, 0, 1);
        foreach (var (grove, tint, own) in _groves)
            grove.Show(_growth, own * Color.Mix(tint, Color.White, pale));
    }

    /// <summary>
    /// Scales the groves with the camera's distance; called in each frame. Around the map's picture of the city they are always largest.
    /// This hides those near the wall, which would stand on the picture's fields.
    /// </summary>
    public void Update(bool isOnMap)
    {
        var growth = isOnMap ? Grove.MostGrowth : Grove.GrowthAt(CameraManager.Instance.DistanceFromViewPoint);
        var (zooms, leaps) = (growth != _growth, MathF.Abs(growth - _growth) > SuddenGrowth);
        var hasChanged = zooms;
        _growth = growth;
        foreach (var (grove, _, _) in _groves)
        {
            if (leaps)
                grove.Settle(growth);
            // When the camera is near, groves need not make way for soldiers or camps: the hidden ones are shown again.
            if (zooms && growth == 1)
                grove.Forget();
            hasChanged |= grove.MakeWay(growth, (float)GameClock.Delta);
        }
        if (hasChanged)
            Paint();
        if (growth == 1 || GameClock.RealTime < _nextLook)
            return;
        _nextLook = GameClock.RealTime + SecondsBetweenLooks;
        MakeWayForOthers();
    }

    // Lets groves make way for camps and armies, which stand in front of the city on the map.
    private void MakeWayForOthers()
    {
        var own = MathUtil.SwizzleXY(town.Position);
        var others = DecoUpdater.Instance.Taken.FindAll(ground => Vector2.DistanceSquared(ground.Place, own) > 1);
        foreach (var (grove, _, _) in _groves)
        {
            var place = grove.Place;
            grove.Look(_growth, others.Exists(ground => ground.Touches(place, GroveRadius * _growth)));
        }
    }
}
