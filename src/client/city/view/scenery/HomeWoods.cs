using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The groves around a town's walls.</summary>
internal sealed class HomeWoods(SceneObject town)
{
    // Cells from the wall that a grove takes for each time it has grown, and how often those that would hide the city may grow: until the camera
    // leaves it for the map.
    private const float RoomToGrow = 2.4f;
    private const float GrowthInFront = 1.9f;

    // What grows more often than that within a frame does so behind clouds: nobody is to see the others come.
    private const float Leap = 0.5f;

    // Half the width of a grove, and how often it is seen whether others have come to stand there.
    private const float GroveReach = 1.8f;
    private const double SecondsBetweenLooks = 0.15;

    private readonly List<(Grove Grove, Color Tint, Color Own)> _groves = [];
    private float _growth = Grove.GrowthAt(CameraManager.Instance.DistanceFromViewPoint);
    private double _nextLook;

    /// <summary>A grove so many cells from the wall. Its `tint` pales as it grows, and its `own` colour stays; for `rank` see `Grove`.</summary>
    public void Add(WorldSprite trees, Color tint, Color own, float rank, float fromWall, bool isBehind, bool isInFront)
    {
        var mostGrowth =
            isBehind ? float.PositiveInfinity
            : isInFront ? MathF.Min(fromWall / RoomToGrow, GrowthInFront)
            : fromWall / RoomToGrow;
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
    /// Called in each frame. Around the map's picture of the city groves are as large as those of the map, however near the camera comes: smaller
    /// ones would stand in its fields.
    /// </summary>
    public void Update(bool isOnMap)
    {
        var growth = isOnMap ? Grove.MostGrowth : Grove.GrowthAt(CameraManager.Instance.DistanceFromViewPoint);
        var (zooms, leaps) = (growth != _growth, MathF.Abs(growth - _growth) > Leap);
        var hasChanged = zooms;
        _growth = growth;
        foreach (var (grove, _, _) in _groves)
        {
            if (leaps)
                grove.Settle(growth);
            // In the city's own view all of them stand.
            if (zooms && growth == 1)
                grove.Forget();
            hasChanged |= grove.MakeWay(growth, (float)GameClock.Delta);
        }
        if (hasChanged)
            Paint();
        if (growth == 1 || GameClock.RealTime < _nextLook)
            return;
        _nextLook = GameClock.RealTime + SecondsBetweenLooks;
        LookWhoIsThere();
    }

    // On the map camps and armies stand before the city.
    private void LookWhoIsThere()
    {
        var own = MathUtil.SwizzleXY(town.Position);
        var others = DecoUpdater.Instance.Taken.FindAll(ground => Vector2.DistanceSquared(ground.Place, own) > 1);
        foreach (var (grove, _, _) in _groves)
        {
            var place = grove.Place;
            grove.Look(_growth, others.Exists(ground => ground.Touches(place, GroveReach * _growth)));
        }
    }
}
