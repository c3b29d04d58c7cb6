using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Draws the rivers and roads of the map that is shown, with what grows beside them and bridges where they meet. From far out they are wider
/// than they are, or nobody would see them.
/// </summary>
public sealed class Courses : Component
{
    private const int RoadOrder = -195,
        BankOrder = -193,
        WaterOrder = -192,
        ShimmerOrder = -189,
        BridgeOrder = -176,
        VergeOrder = -177;

    // Beyond this distance the width grows with the distance's power.
    private const float GrowsFrom = 2000,
        Growth = 0.5f;

    // Nearer than this roads and their plants grow smaller, down to a part of their size: beside a city they are lanes.
    private const float LanesFrom = 400,
        LaneWidth = 0.4f;

    // In widths of the course: its picture, and how far it swings near by and from afar.
    private const float RiverPicture = 1.85f,
        RoadPicture = 1.8f,
        RiverSwing = 0.45f,
        RoadSwing = 1.25f,
        RiverFarSwing = 1,
        RoadFarSwing = 3.4f;

    // In widths of the river, for a road that runs across the screen and one that runs up it.
    private const float BridgeLength = 1.75f,
        SteepBridgeLength = 1.95f;

    // The drawing "bridge-along" runs in this direction, and mirrored in the other one.
    private static readonly Vector2 BridgeDirection = new(0.707f, 0.707f);

    private readonly List<GroundStrip> _waters = [],
        _roads = [];
    private readonly List<SceneObject> _bridges = [];
    private Verges _verges = null!;

    [Required]
    private Shimmer _shimmer = null!;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        _verges = new Verges(new SceneObject("verges", Owner), VergeOrder, map);
        var crossings = FindCrossings(map).ToList();
        var meetings = crossings.ConvertAll(static crossing => crossing.Place);
        foreach (var river in map.Rivers)
            meetings.AddRange([river.Points[0], river.Points[^1]]);
        foreach (var river in map.Rivers)
            AddRiver(map.Coast, river, meetings);
        meetings.AddRange(Ridges.FindPasses());
        foreach (var road in map.Roads)
            AddRoad(map.Coast, road, meetings, crossings.FindAll(crossing => crossing.Road == road));
        CameraManager.Instance.OnZoomChanged.Listen(Life, change => Widen(change.Distance));
        Widen(CameraManager.Instance.DistanceFromViewPoint);
    }

    private void AddRiver(Coast coast, Course river, List<Vector2> meetings)
    {
        var way = Way.Along(river, river.Width * RiverPicture);
        way.Wind(river.Width * RiverSwing, river.Width * RiverFarSwing, meetings);
        var heights = Array.ConvertAll(way.Places, coast.HeightAt);
        _verges.PlantBanks(river, way);
        _shimmer.Add([.. way.Places.Where((_, i) => heights[i] > 0)], river.Width * 0.5f, ShimmerOrder);

        // At its mouth it spreads and grows shallow. Its banks end on the beach, and its water in the surf.
        for (var i = 0; i < heights.Length; i++)
            way.Widths[i] *= 1 + 0.9f * MathF.Pow(Math.Clamp(1 - heights[i] / 45, 0, 1.2f), 2);
        AddLayer("ground/river-bank", BankOrder, 20, 8);
        AddLayer("ground/river-shallows", WaterOrder, -2, -16);
        AddLayer("ground/river-deep", WaterOrder + 1, 42, 6);

        void AddLayer(string picture, int order, float fadesFrom, float goneAt)
        {
            for (var i = 0; i < heights.Length; i++)
                way.Strengths[i] = Math.Clamp((heights[i] - goneAt) / (fadesFrom - goneAt), 0, 1);
            _waters.Add(new GroundStrip(Owner, way, picture, order));
        }
    }

    private void AddRoad(Coast coast, Course road, List<Vector2> meetings, List<Crossing> crossings)
    {
        var way = Way.Along(road, road.Width * RoadPicture);
        way.Wind(road.Width * RoadSwing, road.Width * RoadFarSwing, meetings);
        foreach (var crossing in crossings)
            AddBridge(way, crossing);
        // Many feet make it broad in one place and leave it narrow in the next. Beyond the map it is lost in the grass.
        for (var i = 0; i < way.Places.Length; i++)
            way.Widths[i] *= 0.72f + 0.56f * Noise.At(way.Places[i] / 17, 9);
        for (var i = 0; i < way.Places.Length; i++)
            way.Strengths[i] = Math.Clamp(1 - coast.Beyond(way.Places[i]) / 20, 0, 1);
        _verges.PlantRoadside(road, way);
        _roads.Add(new GroundStrip(Owner, way, "ground/road", RoadOrder));
        _roads[^1].KeepWarm();
    }

    private static IEnumerable<Crossing> FindCrossings(MapInfo map)
    {
        foreach (var road in map.Roads)
        foreach (var river in map.Rivers)
        {
            var (way, water) = (road.Bed.Points, river.Bed.Points);
            for (var i = 1; i < way.Length; i++)
            {
                if (!river.Bed.Floods(way[i], Vector2.Distance(way[i - 1], way[i])))
                    continue;
                for (var j = 1; j < water.Length; j++)
                    if (Meet(way[i - 1], way[i], water[j - 1], water[j]) is { } place)
                        yield return new(road, river, place, Geometry.Direction(way[i] - way[i - 1]));
            }
        }
    }

    private static Vector2? Meet(Vector2 from, Vector2 to, Vector2 otherFrom, Vector2 otherTo)
    {
        var turn = Vector2.Cross(to - from, otherTo - otherFrom);
        var part = Vector2.Cross(otherFrom - from, otherTo - otherFrom) / turn;
        var otherPart = Vector2.Cross(otherFrom - from, to - from) / turn;
        return part is >= 0 and < 1 && otherPart is >= 0 and < 1 ? Vector2.Lerp(from, to, part) : null;
    }

    // One drawing for roads that run across the screen, one for those that run up it. The road bends to meet it.
    private void AddBridge(Way road, Crossing crossing)
    {
        var isAcross = MathF.Abs(crossing.Along.X) > MathF.Abs(crossing.Along.Y);
        var side = crossing.Along.X * crossing.Along.Y < 0 ? -1 : 1;
        var length = crossing.River.Width * (isAcross ? BridgeLength : SteepBridgeLength);
        road.Lead(crossing.Place, isAcross ? Vector2.UnitX : BridgeDirection * new Vector2(side, 1), length * 0.8f);
        var bridge = SceneObject.Detached("bridge").Add(new WorldSprite { SortingOrder = BridgeOrder });
        bridge.Sprite = FieldSprites.Get(isAcross ? "map/bridge-across" : "map/bridge-along");
        bridge.Size = new Vector2(length * 1.1f, 0);
        bridge.Mirror = !isAcross && side < 0;
        bridge.Owner.Place(Owner);
        bridge.Owner.Position = new Vector3(crossing.Place, 0);
        _bridges.Add(bridge.Owner);
    }

    private void Widen(float distance)
    {
        var factor = MathF.Pow(MathF.Max(distance / GrowsFrom, 1), Growth);
        var lane = Math.Clamp(distance / LanesFrom, LaneWidth, 1);
        _verges.Scale(CameraManager.Instance.IsFilterView ? 0 : lane);
        foreach (var strip in _waters)
            strip.Widen(factor);
        foreach (var strip in _roads)
            strip.Widen(factor * lane);
        foreach (var bridge in _bridges)
            bridge.LocalScale = new Vector3(factor, factor, 1);
    }

    private sealed record Crossing(Course Road, Course River, Vector2 Place, Vector2 Along);
}
