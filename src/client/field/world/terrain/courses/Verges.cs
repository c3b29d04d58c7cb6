using System.Numerics;

namespace Verdanth;

/// <summary>
/// Places what stands beside rivers and roads: reeds, stones, bushes, trees, signposts, and boats on the water. All players see the same
/// things at the same positions. Lengths are in map units.
/// </summary>
internal sealed class Verges(MapInfo map, BareGround ground, List<Vector2> passes, LandDrawings drawings)
{
    // The plants and stones beside this many successive points of a river or road are drawn together, and only while the camera shows them.
    private const int PointsInPiece = 40;

    // Plants or stones of one kind stand close together. In the middle of such a cluster they are this many times as frequent as their
    // `Share` says.
    private const float MostCrowding = 4.4f;

    // Plants, stones and boats are moved at random, so that they don't stand in even steps. These are the ranges of that movement along the
    // river or road and across it, from one end to the other.
    private const float StrayingAlong = Way.Spacing * 2;
    private const float StrayingAcross = 1.8f;

    // The least distance between two plants or stones, so that no stone lies on a tree.
    private const float LeastDistance = 3.2f;

    // Nothing is placed within this distance of a mountain pass.
    private const float RoomAtPasses = 62;

    // Near a bridge a road may be drawn beside its line in the map data. Within this distance of the bridge only reeds, boats and the like
    // are placed, which stand in the water, so that nothing stands on the road.
    private const float RoomAtBridges = 30;

    // A `Thing` whose `Aside` is below this stands in the water or at its edge. `Aside` is the distance from the river's middle, as a
    // fraction of the width at which the river is drawn.
    private const float InWaterAside = 0.4f;

    // The width of a river in which a sandbank has its usual size.
    private const float SandbankRiverWidth = 13;

    // Where a river runs up the map, its sandbanks lie across it. There they are drawn at this part of their usual size.
    private const float UprightSandbankSize = 0.5f;

    // A `Thing` whose `Size` is at least this is a tall tree.
    private const float TallTreeSize = 8;

    // The number of positions around a pool at which a plant or stone may stand.
    private const int PoolPositions = 18;

    // The fraction of the positions around a pool that stays empty.
    private const float PoolGaps = 0.3f;

    private static readonly Thing[] OnBanks =
    [
        new("map/reeds", "map/reeds", "map/rocks-snow-1", Share: 0.5f, Aside: 0.29f, Size: 5.5f),
        new("map/skerry-2", "map/skerry-2", "map/skerry-2", Share: 0.07f, Aside: 0.15f, Size: 5),
        new("map/skerry-1", "map/skerry-1", "map/skerry-1", Share: 0.06f, Aside: 0.2f, Size: 4.6f),
        new("map/sandbank-1", "map/sandbank-1", "map/skerry-1", Share: 0.03f, Aside: 0.15f, Size: 7, IsSandbank: true),
        new("map/boat-1", "map/boat-1", null, Share: 0.06f, Aside: 0.08f, Size: 4.4f, Alone: 70),
        new("map/boat-2", "map/boat-2", null, Share: 0.035f, Aside: 0.05f, Size: 4.8f, Alone: 90),
        new("map/rocks-forest-3", "map/rocks-desert-3", "map/rocks-snow-3", Share: 0.12f, Aside: 0.34f, Size: 4),
        new("map/bushes", "map/bushes", null, Share: 0.2f, Aside: 0.47f, Size: 5),
        new("map/trees-meadow-3", "map/trees-desert-3", "map/trees-snow-3", Share: 0.13f, Aside: 0.68f, Size: 6),
        new("map/grass-2", null, null, Share: 0.24f, Aside: 0.56f, Size: 5.5f),
        new("map/flowers-1", null, null, Share: 0.16f, Aside: 0.72f, Size: 5.5f),
        new("map/oldtree", null, "map/trees-snow-2", Share: 0.05f, Aside: 0.95f, Size: 8, Alone: 80),
        new("map/orchard-1", null, null, Share: 0.05f, Aside: 1.15f, Size: 8, Alone: 110),
    ];

    private static readonly Thing[] AtRoads =
    [
        new("map/grass-1", null, null, Share: 0.2f, Aside: 0.58f, Size: 3.4f),
        new("map/flowers-2", null, null, Share: 0.1f, Aside: 0.85f, Size: 4.5f),
        new("map/bushes", "map/rocks-desert-1", null, Share: 0.07f, Aside: 0.75f, Size: 4),
        new("map/trees-meadow-1", "map/cactus", "map/trees-snow-1", Share: 0.07f, Aside: 0.95f, Size: 6),
        new("map/rocks-forest-2", "map/rocks-desert-2", "map/rocks-snow-2", Share: 0.04f, Aside: 0.6f, Size: 2.6f),
        new("map/signpost", "map/signpost", "map/signpost", Share: 0.012f, Aside: 0.62f, Size: 5),
    ];

    // What grows or lies beside a stream in the desert, and beside a frozen one.
    private static readonly Thing[] AtStreams =
    [
        new(null, "map/reeds", "map/rocks-snow-1", Share: 0.3f, Aside: 0.31f, Size: 4),
        new(null, "map/bushes", "map/thicket-snow-1", Share: 0.13f, Aside: 0.52f, Size: 4.6f, Alone: 13),
        new(null, "map/trees-desert-3", "map/trees-snow-2", Share: 0.16f, Aside: 0.66f, Size: 6.5f),
        new(null, "map/trees-desert-2", "map/trees-snow-3", Share: 0.1f, Aside: 1.05f, Size: 6.5f),
        new(null, "map/rocks-desert-2", "map/rocks-snow-2", Share: 0.06f, Aside: 0.48f, Size: 3.6f, Alone: 20),
        new(null, "map/grass-2", "map/thicket-snow-3", Share: 0.12f, Aside: 0.8f, Size: 4.6f, Alone: 17),
    ];

    public List<Vector2> Bridges { get; } = [];

    /// <summary>The positions of all tall trees.</summary>
    public List<Vector2> Trees { get; } = [];

    /// <summary>
    /// All plants, stones and boats that have been placed. Each list holds those that stand near one another, and is drawn only while the
    /// camera shows them.
    /// </summary>
    public List<List<StrewnDrawings.Mark>> Pieces { get; } = [];

    /// <summary>
    /// A kind of plant, stone or boat, with its drawing for each kind of ground. `Share` is the fraction of the points of a river or road
    /// that have one on each side. `Aside` is the distance from the middle of the river or road, as a fraction of the width at which the
    /// river or road is drawn. `Size` is the drawing's scale. No second one with the same drawing stands within `Alone` map units.
    /// </summary>
    private sealed record Thing(
        string? Green,
        string? Desert,
        string? Snow,
        float Share,
        float Aside,
        float Size,
        bool IsSandbank = false,
        float Alone = 0
    );

    public void PlantBanks(Course river, Way way) => Plant(river, way, OnBanks, 0);

    /// <summary>Places plants and stones beside a small stream, where the stream is visible.</summary>
    public void PlantStream(Trace stream, Way way) => Plant(stream, way, AtStreams, 0);

    /// <summary>Places plants and stones around the pool in which a small stream ends, with trees only behind the water.</summary>
    public void PlantPool(Vector2 middle, float width)
    {
        var marks = new List<StrewnDrawings.Mark>();
        for (var i = 0; i < PoolPositions; i++)
        {
            var (turn, luck) = (i * MathF.Tau / PoolPositions, Noise.At(middle + new Vector2(i * 7), 91));
            var thing = AtStreams[
                i % 3 == 0 ? 0
                : MathF.Sin(turn) > 0 ? 2 + i % 2
                : 4
            ];
            if (luck < PoolGaps)
                continue;
            var place = middle + new Vector2(MathF.Cos(turn), MathF.Sin(turn) * 0.5f) * width * (i % 3 == 0 ? 0.44f : 0.52f + luck * 0.1f);
            if (drawings.Get(DrawingOf(thing, place)) is { } drawing)
                marks.Add(new(place, drawing, thing.Size * (0.7f + luck * 0.5f), 0));
        }
        if (marks.Count > 0)
            Pieces.Add(marks);
    }

    /// <summary>Places plants, stones and signposts beside a road. When the road is drawn narrower, they move with its edge.</summary>
    public void PlantRoadside(Course road, Way way) => Plant(road, way, AtRoads, 1);

    private void Plant(Course course, Way way, Thing[] things, float drift)
    {
        // Places nothing when the game runs without a window: plants are only for pictures, and take long to place.
        if (!drawings.AreSeen)
            return;
        var chance = new Random(way.Places.Length);
        var others = map.Rivers.Concat(map.Roads).Concat(map.Traces).Where(other => other != course).ToList();
        foreach (var piece in Enumerable.Range(0, way.Places.Length).Chunk(PointsInPiece))
        {
            var marks = new List<StrewnDrawings.Mark>();
            foreach (var index in piece)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                for (var kind = 0; kind < things.Length; kind++)
                {
                    var thing = things[kind];
                    var luck = chance.NextSingle() / thing.Share;
                    if (luck > MostCrowding || way.Strengths[index] < 1)
                        continue;
                    // Plants or stones of one kind stand close together.
                    var crowding = Noise.At(new Vector2(index / 5f, side * 7), kind);
                    if (luck > crowding * crowding * crowding * MostCrowding)
                        continue;
                    var across = way.Across(index);
                    // Moved along the river or road at random, so that things don't stand in even steps.
                    var beside = way.Places[index] + new Vector2(across.Y, -across.X) * ((chance.NextSingle() - 0.5f) * StrayingAlong);
                    var place = beside + across * (side * way.Widths[index] * thing.Aside + (chance.NextSingle() - 0.5f) * StrayingAcross);
                    var size = thing.Size * (0.8f + chance.NextSingle() * 0.4f);
                    if (thing.IsSandbank)
                        size *= course.Width / SandbankRiverWidth * (MathF.Abs(way.Across(index).X) > 0.7f ? UprightSandbankSize : 1);
                    if (
                        IsFree(place, thing, others, marks)
                        && drawings.Get(DrawingOf(thing, place)) is { } drawing
                        && IsAlone(place, thing, drawing, marks)
                    )
                    {
                        marks.Add(new(place, drawing, size, 0, (place - beside) * drift));
                        if (thing.Size >= TallTreeSize)
                            Trees.Add(place);
                    }
                }
            Pieces.Add(marks);
        }
    }

    private bool IsFree(Vector2 place, Thing thing, List<Course> others, List<StrewnDrawings.Mark> marks) =>
        map.Coast.HeightAt(place) > 26
        && !others.Exists(other => other.Bed.Floods(place, 11))
        && !marks.Exists(mark => Vector2.Distance(mark.Place, place) < LeastDistance)
        && !passes.Exists(pass => Vector2.Distance(pass, place) < RoomAtPasses)
        && (thing.Aside < InWaterAside || !Bridges.Exists(bridge => Vector2.Distance(bridge, place) < RoomAtBridges));

    private static bool IsAlone(Vector2 place, Thing thing, Sprite drawing, List<StrewnDrawings.Mark> marks) =>
        !marks.Exists(mark => mark.Sprite == drawing && Vector2.Distance(mark.Place, place) < thing.Alone);

    private string? DrawingOf(Thing thing, Vector2 place) =>
        ground.KindAt(place) switch
        {
            GroundKind.Sand => thing.Desert,
            GroundKind.Snow => thing.Snow,
            _ => thing.Green,
        };
}
