using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Draws the rivers and roads of the map that is shown, with reeds on the banks and bridges where they meet. From far out they are wider
/// than they are, or nobody would see them.
/// </summary>
public sealed class Courses : Component
{
    private const int RoadOrder = -196,
        RiverOrder = -193,
        ShimmerOrder = -189,
        BridgeOrder = -178,
        BankOrder = -177;

    // Beyond this distance the width grows with the distance's power, and only in steps that can be seen.
    private const float GrowsFrom = 2000,
        Growth = 0.47f,
        SeenGrowth = 0.04f;

    // Nearer than this roads grow narrower, down to a part of their width: beside a city they are lanes.
    private const float LanesFrom = 400,
        LaneWidth = 0.5f;

    // In widths of the course: its picture, a bridge's length, how far the water swings, and where the bank's plants stand.
    private const float RiverPicture = 1.8f,
        RoadPicture = 1.5f,
        BridgeLength = 1.4f,
        Swing = 0.2f,
        Bank = 0.66f;

    private const int BankPiece = 16;

    // How far beyond the map's edge rivers and roads are whole, and how far the water then runs into the sea.
    private const float Mouth = Coast.LeastReach - 8,
        Plume = 34;

    // From below.
    private static readonly string[] RiverLayers = ["ground/river-bank", "ground/river-shallows", "ground/river-deep"];
    private static readonly string[] BankThings =
    [
        "map/reeds",
        "map/reeds",
        "map/reeds",
        "map/rocks-forest-2",
        "map/rocks-forest-1",
        "map/reeds",
    ];

    private readonly List<GroundStrip> _rivers = [],
        _roads = [];
    private readonly List<SceneObject> _bridges = [];
    private SceneObject _banks = null!;
    private float _factor = 1,
        _lane = 1;

    [Required]
    private Shimmer _shimmer = null!;

    protected override void OnCreated()
    {
        if (TerrainManager.Instance.MapInfo is not { } map)
            return;
        var coast = new Coast(map);
        _banks = new SceneObject("banks", Owner);
        var plants = new StrewnDrawings(_banks, BankOrder);
        foreach (var road in map.Roads)
            _roads.Add(new GroundStrip(Owner, Until(road.Bed.Points, coast, Mouth), "ground/road", road.Width * RoadPicture, RoadOrder));
        foreach (var river in map.Rivers)
        {
            var water = Meander(river);
            AddWater(Until(water, coast, Mouth), river.Width * RiverPicture, coast);
            var inland = Until(water, coast, 0);
            _shimmer.Add(inland, river.Width * 0.6f, ShimmerOrder);
            PlantBanks(plants, map, river, inland);
            foreach (var road in map.Roads)
                AddBridges(road, river, water);
        }
        plants.Scale(1, 1);
        CameraManager.Instance.OnZoomChanged.Listen(Life, change => Widen(change.Distance));
        Widen(CameraManager.Instance.DistanceFromViewPoint);
    }

    private void AddWater(Vector2[] way, float width, Coast coast)
    {
        foreach (var (layer, picture) in RiverLayers.Index())
            _rivers.Add(new GroundStrip(Owner, way, picture, width, RiverOrder + layer));
        foreach (var (before, end) in (ReadOnlySpan<(Vector2, Vector2)>)[(way[1], way[0]), (way[^2], way[^1])])
        {
            if (coast.Beyond(end) == 0)
                continue;
            var onwards = Geometry.Direction(end - before);
            foreach (var (layer, length) in (ReadOnlySpan<(int, float)>)[(1, Plume / 2), (2, Plume)])
            {
                _rivers.Add(new GroundStrip(Owner, [end - onwards, end + onwards * length], RiverLayers[layer], width, RiverOrder + layer));
                _rivers[^1].FadeOut();
            }
        }
    }

    private static Vector2[] Until(Vector2[] way, Coast coast, float beyond) => Array.FindAll(way, point => coast.Beyond(point) <= beyond);

    /// <summary>The water's way: it swings from side to side within the bed.</summary>
    private static Vector2[] Meander(Course river)
    {
        var bed = river.Bed.Points;
        var water = new Vector2[bed.Length * 2 - 1];
        for (var i = 0; i < water.Length; i++)
        {
            var middle = (bed[i / 2] + bed[(i + 1) / 2]) / 2;
            var swing = MathF.Sin(i * 0.41f) + 0.5f * MathF.Sin(i * 0.17f + 1);
            water[i] = middle + Across(bed, i / 2) * swing * Swing * river.Width;
        }
        return water;
    }

    private static Vector2 Across(Vector2[] way, int index)
    {
        var along = Geometry.Direction(way[Math.Min(index + 1, way.Length - 1)] - way[Math.Max(index - 1, 0)]);
        return new Vector2(-along.Y, along.X);
    }

    private static void PlantBanks(StrewnDrawings plants, MapInfo map, Course river, Vector2[] water)
    {
        // The same banks for everybody.
        var chance = new Random(water.Length);
        var others = map.Rivers.Concat(map.Roads).Where(other => other != river).ToList();
        foreach (var piece in Enumerable.Range(0, water.Length).Chunk(BankPiece))
        {
            var marks = new List<StrewnDrawings.Mark>();
            foreach (var index in piece)
            {
                var side = chance.Next(2) * 2 - 1;
                var place = water[index] + Across(water, index) * side * river.Width * (Bank - chance.NextSingle() * 0.14f);
                var drawing = FieldSprites.Get(BankThings[chance.Next(BankThings.Length)]);
                if (drawing is not null && !others.Exists(other => other.Bed.Floods(place, 4)))
                    marks.Add(new(place, drawing, 3.4f + chance.NextSingle() * 1.6f, 0));
            }
            plants.Add(marks);
        }
    }

    private void AddBridges(Course road, Course river, Vector2[] water)
    {
        var way = road.Bed.Points;
        for (var i = 1; i < way.Length; i++)
        {
            if (!river.Bed.Floods(way[i], Vector2.Distance(way[i - 1], way[i])))
                continue;
            for (var j = 1; j < water.Length; j++)
                if (Crossing(way[i - 1], way[i], water[j - 1], water[j]) is { } place)
                    AddBridge(place, way[i] - way[i - 1], river.Width * BridgeLength);
        }
    }

    private static Vector2? Crossing(Vector2 from, Vector2 to, Vector2 otherFrom, Vector2 otherTo)
    {
        var turn = Vector2.Cross(to - from, otherTo - otherFrom);
        var part = Vector2.Cross(otherFrom - from, otherTo - otherFrom) / turn;
        var otherPart = Vector2.Cross(otherFrom - from, to - from) / turn;
        return part is >= 0 and < 1 && otherPart is >= 0 and < 1 ? Vector2.Lerp(from, to, part) : null;
    }

    // One drawing for roads that run across the screen, one for those that run up it; each is turned the rest of the way.
    private void AddBridge(Vector2 place, Vector2 along, float length)
    {
        var isAcross = MathF.Abs(along.X) > MathF.Abs(along.Y);
        var bridge = SceneObject.Detached("bridge").Add(new WorldSprite { SortingOrder = BridgeOrder });
        bridge.Sprite = FieldSprites.Get(isAcross ? "map/bridge-across" : "map/bridge-along");
        bridge.Size = isAcross ? new Vector2(length * 1.2f, 0) : new Vector2(0, length);
        var slope = isAcross ? along.Y / along.X : -along.X / along.Y;
        bridge.Owner.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan(slope)));
        bridge.Owner.Place(Owner);
        bridge.Owner.Position = new Vector3(place, 0);
        _bridges.Add(bridge.Owner);
    }

    private void Widen(float distance)
    {
        var factor = MathF.Pow(MathF.Max(distance / GrowsFrom, 1), Growth);
        _banks.Active = factor == 1;
        Widen(_rivers, ref _factor, factor);
        Widen(_roads, ref _lane, distance < LanesFrom ? MathF.Max(distance / LanesFrom, LaneWidth) : factor);
        foreach (var bridge in _bridges)
            bridge.LocalScale = new Vector3(_factor, _factor, 1);
    }

    private static void Widen(List<GroundStrip> strips, ref float shown, float factor)
    {
        if (factor == shown || MathF.Abs(factor / shown - 1) < SeenGrowth && factor is not (1 or LaneWidth))
            return;
        shown = factor;
        foreach (var strip in strips)
            strip.Widen(factor);
    }
}
