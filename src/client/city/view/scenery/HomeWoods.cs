using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The groves around a town's walls: they grow as the camera rises, and make way for whoever comes.</summary>
internal sealed class HomeWoods(SceneObject town)
{
    // From this distance of the camera on, groves grow as it rises, up to the size of those on the map, and fewer of them are left: all the
    // way trees are as large and stand as close on the screen.
    private const float GrowsFrom = 150,
        Growing = 1.25f,
        MostGrowth = 3.9f;

    // Cells from the wall that a grove takes for each time it has grown, and how often those that would hide the city may grow: until the camera
    // leaves it for the map.
    private const float RoomToGrow = 2.4f,
        GrowthInFront = 1.9f;

    // What grows more often than that within a frame does so behind clouds: nobody is to see the others come.
    private const float Leap = 0.5f;

    // Half the width of a grove, and how often it is seen whether others have come to stand there.
    private const float GroveReach = 1.8f;
    private const double SecondsBetweenLooks = 0.15;

    private readonly List<Grove> _groves = [];
    private float _growth = GrowthAt(CameraManager.Instance.DistanceFromViewPoint);
    private double _nextLook;

    /// <param name="Rank">From 0 to 1: those with a lower one are there longer as the camera rises.</param>
    /// <param name="MostGrowth">When it would grow more often it goes.</param>
    private sealed record Grove(WorldSprite Trees, Color Tint, Color Own, float Rank, float MostGrowth)
    {
        public bool IsTaken;
        public double TroddenAt;

        /// <summary>How clearly it is seen, from 0 to 1.</summary>
        public float Presence;

        public bool IsWantedAt(float growth) => !IsTaken && growth < MostGrowth && Stands(Rank, growth);
    }

    /// <summary>
    /// A grove so many cells from the wall. Its `tint` pales as it grows, and its `own` colour stays; for `rank` see `Stands`.
    /// </summary>
    public void Add(WorldSprite trees, Color tint, Color own, float rank, float fromWall, bool isBehind, bool isInFront)
    {
        var mostGrowth = isBehind ? MostGrowth + 1 : MathF.Min(fromWall / RoomToGrow, isInFront ? GrowthInFront : MostGrowth + 1);
        var grove = new Grove(trees, tint, own, rank, mostGrowth);
        grove.Presence = grove.IsWantedAt(_growth) ? 1 : 0;
        _groves.Add(grove);
    }

    public void Paint()
    {
        var pale = Math.Clamp(_growth - 1, 0, 1);
        foreach (var grove in _groves)
        {
            grove.Trees.Owner.Active = grove.Presence > 0;
            if (grove.Presence == 0)
                continue;
            var size = GrownSizeOf(grove);
            grove.Trees.Color = (grove.Own * Color.Mix(grove.Tint, Color.White, pale)).WithAlpha(grove.Presence);
            grove.Trees.Owner.LocalScale = new Vector3(size, size, 1);
        }
    }

    private float GrownSizeOf(Grove grove) => MathF.Min(_growth, grove.MostGrowth);

    /// <summary>Whether a grove is among those that are left when all have grown so often.</summary>
    public static bool Stands(float rank, float growth) => rank * growth * growth < 1;

    /// <summary>How many times their own size groves are drawn, by the camera's distance.</summary>
    public static float GrowthAt(float distance) => Math.Clamp(MathF.Pow(distance / GrowsFrom, Growing), 1, MostGrowth);

    /// <summary>
    /// Called in each frame. Around the map's picture of the city groves are as large as those of the map, however near the camera comes: smaller
    /// ones would stand in its fields.
    /// </summary>
    public void Update(bool isOnMap)
    {
        var growth = isOnMap ? MostGrowth : GrowthAt(CameraManager.Instance.DistanceFromViewPoint);
        if (growth != _growth)
        {
            var leaps = MathF.Abs(growth - _growth) > Leap;
            _growth = growth;
            if (leaps)
                Settle();
            // In the city's own view all of them stand.
            if (growth == 1)
                foreach (var grove in _groves)
                {
                    (grove.IsTaken, grove.TroddenAt) = (false, 0);
                    if (WoodParter.IsCreated)
                        WoodParter.Instance.Forget(grove.Trees);
                }
            Paint();
        }
        MakeWay((float)GameClock.Delta);
        if (growth == 1 || GameClock.RealTime < _nextLook)
            return;
        _nextLook = GameClock.RealTime + SecondsBetweenLooks;
        LookWhoIsThere();
    }

    // On the map camps and armies stand before the city.
    private void LookWhoIsThere()
    {
        var own = MathUtil.SwizzleXY(town.Position);
        var taken = DecoUpdater.Instance.Taken;
        foreach (var grove in _groves)
        {
            var isTaken = WoodParter.IsInTheWay(grove.Trees, GrownSizeOf(grove), ref grove.TroddenAt);
            var place = MathUtil.SwizzleXY(grove.Trees.Owner.Position);
            foreach (var ground in taken)
                isTaken |= Vector2.DistanceSquared(ground.Place, own) > 1 && ground.Touches(place, GroveReach * _growth);
            grove.IsTaken = isTaken;
        }
    }

    private void Settle()
    {
        foreach (var grove in _groves)
            grove.Presence = grove.IsWantedAt(_growth) ? 1 : 0;
    }

    private void MakeWay(float seconds)
    {
        var hasChanged = false;
        foreach (var grove in _groves)
        {
            var pace = grove.TroddenAt > 0 && Stands(grove.Rank, _growth) ? 1 : GivingWay.ZoomPace;
            var presence = GivingWay.Step(grove.Presence, grove.IsWantedAt(_growth), seconds * pace);
            hasChanged |= presence != grove.Presence;
            grove.Presence = presence;
        }
        if (hasChanged)
            Paint();
    }
}
