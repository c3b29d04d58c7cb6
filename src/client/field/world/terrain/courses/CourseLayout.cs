using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Where a map's rivers, roads and old streams run, with what grows beside them and what leads over them. `Courses` draws it. It asks nothing
/// but what it is given, so that any thread can make it.
/// </summary>
internal sealed class CourseLayout
{
    private const int PoolOrder = -196;
    private const int LaneOrder = -195;
    private const int BankOrder = -194;
    private const int WaterOrder = -193;
    private const int DeepOrder = -190;
    private const int RoadOrder = -189;
    private const int BridgeOrder = -176;

    // How much of their brown they keep by night.
    private const float RoadWarmth = 0.6f;
    private const float LaneWarmth = 0.7f;

    // The rims of a road are what lies beside it.
    private static readonly (GroundKind Ground, string Picture)[] RoadPictures =
    [
        (GroundKind.Grass, "ground/road"),
        (GroundKind.Sand, "ground/road-sand"),
        (GroundKind.Snow, "ground/road-snow"),
    ];

    // Points over which one of them fades.
    private const int RoadFade = 3;

    // Points of a road between two lanes that leave it, at least; the units of their steps, how many they are, and the width of their picture.
    private const int LaneSpacing = 17;
    private const int LaneSteps = 14;
    private const float LaneStep = 8;
    private const float LaneBreadth = 3;

    // In widths of the course: its picture, and how far it swings near by and from afar.
    private const float RiverPicture = 1.85f;
    private const float RoadPicture = 2;
    private const float RoadSwing = 2;
    private const float RiverFarSwing = 1;
    private const float RoadFarSwing = 3.4f;

    // Units that a river swings; the width of one whose bends are as long as those of a road, and how far its sandbanks lie towards their
    // inside, in its widths.
    private const float RiverSwing = 6;
    private const float RiverBend = 8.5f;
    private const float SiltShare = 0.2f;

    // In parts of its width: how much narrower deep water is where a river is shallow, and how far it keeps to one bank. Points of a way from
    // one of its bends to the next.
    private const float Shallowness = 0.42f;
    private const float DeepSwing = 0.1f;
    private const float DeepBend = 13;

    // Points of a river's way from one ford to the next, and how far from one its water is shallow.
    private const int FordSpacing = 160;
    private const int FordReach = 5;

    // In widths of the river, for a road that runs across the screen and one that runs up it; and the drawing's width for each unit of it.
    private const float BridgeLength = 1.6f;
    private const float SteepBridgeLength = 1.72f;
    private const float BridgePicture = 1.5f;
    private const float SteepBridgePicture = 1.22f;

    // Where a way leads over ice: how long its planks are in widths of the stream's picture, at the most where it crosses aslant.
    private const float PlankLength = 1.15f;
    private const float LongestPlanks = 1.5f;

    // Units from one point of a way to the next where it bends most.
    private const float LongestStep = Way.Spacing * 2;

    // In lengths of the bridge from its middle, how far the road keeps to its line.
    private const float BridgeRamp = 1.8f;

    // A road is not seen below a bridge: there it runs over this part of the drawing.
    private const float BridgeSpan = 0.42f;

    // Within so many units of a bridge a road may run beside its bed.
    private const float DetourReach = 80;

    // So near to the sea, in units, a river keeps to its bed.
    private const float MouthReach = 110;

    // Units along the river in which its banks come, and from the shore: where its deep water begins to fade, and where it is gone.
    private const float BankFade = 16;
    private const float DeepFrom = 85;
    private const float DeepUntil = -12;

    // Points of a river's way in which its deep water is lost in the river that it flows into.
    private const float DeepEnd = 3;

    // How much more is seen of a trace from one of its points to the next, and how narrow a trodden one is where it is lost.
    private const float StreamFade = 1;
    private const float TrackFade = 1 / 5f;
    private const float TrackEnd = 0.45f;

    // The sea's height below which no trace runs. Points of the shortest stream.
    private const float TraceHeight = 55;
    private const int ShortestStream = 12;

    // In widths of a stream's picture: the pool in which it ends, and how near another stream takes it up. So many points of its way bend
    // towards that.
    private const float PoolWidth = 3.3f;
    private const float JoinReach = 2;
    private const int JoinPoints = 8;

    // In parts of a pool's width: half its water, across and up. Units that the stream runs out into it.
    private static readonly Vector2 PoolWater = new(0.36f, 0.15f);
    private const float PoolInflow = 3;

    // A road so near to a pass leads through it, and is straight so far before its gate, in units.
    private const float PassReach = 40;
    private const float GateReach = 15;

    // All gates look along the cells; in units, where their arches are from the middles of their passes, and how far a lane leads through one.
    private static readonly Vector2 GateDirection = new(0.894f, 0.447f);
    private static readonly Vector2 GatePlace = new(3.4f, -0.5f);
    private const float GatewayReach = 74;

    // The gatehouse's own wall runs so; in units, half of what it covers of a way through it.
    private static readonly Vector2 WallDirection = new(0.894f, -0.447f);
    private const float GateDepth = 2.6f;

    // Units of the river to each side of a bridge in which a march uses it.
    private const float BridgeNearness = 40;

    // The drawing "bridge-along" runs in this direction, and mirrored in the other one.
    private static readonly Vector2 BridgeDirection = new(0.772f, 0.635f);

    private readonly MapInfo _map;
    private readonly BareGround _ground;
    private readonly List<Estuary> _estuaries;
    private readonly List<Vector2> _passes;
    private readonly Verges _verges;
    private readonly List<Way> _streams = [];

    public CourseLayout(MapInfo map, BareGround ground, List<Estuary> estuaries, List<Vector2> passes, LandDrawings drawings)
    {
        (_map, _ground, _estuaries, _passes) = (map, ground, estuaries, passes);
        _verges = new Verges(map, ground, passes, drawings);
        var crossings = FindCrossings(map).ToList();
        var meetings = crossings.ConvertAll(static crossing => crossing.Place);
        _verges.Bridges.AddRange(meetings);
        foreach (var river in map.Rivers)
        {
            meetings.AddRange(river.Points[0], river.Points[^1]);
            meetings.AddRange(Way.Along(river, 1).Places.Where(place => map.Coast.HeightAt(place) < MouthReach));
        }
        foreach (var river in map.Rivers)
            AddRiver(river, meetings);
        // Ways come last: they lead over the streams.
        foreach (var trace in map.Traces.OrderBy(static trace => trace.IsTrodden))
            AddTrace(map.Coast, trace);
        meetings.AddRange(passes);
        foreach (var road in map.Roads)
            AddRoad(map.Coast, road, meetings, crossings.FindAll(crossing => crossing.Road == road));
        foreach (var pass in passes)
            AddGate(pass);
    }

    /// <summary>A picture that is laid along a way.</summary>
    public sealed record Strip(Way Way, string Picture, int Order, float Warmth = 0, bool IsMoonlit = false);

    /// <summary>A drawing that stands or lies at a place. It's turned by so many degrees.</summary>
    public sealed record Piece(string Drawing, int Order, Vector2 Place, float Width, bool IsMirrored = false, float Turn = 0);

    /// <summary>Rivers and old streams.</summary>
    public List<Strip> WaterStrips { get; } = [];
    public List<Strip> RoadStrips { get; } = [];
    public List<Strip> LaneStrips { get; } = [];

    /// <summary>Bridges, planks and pools.</summary>
    public List<Piece> Pieces { get; } = [];
    public List<Waters.Crossing> Fords { get; } = [];

    /// <summary>Where light drifts down the rivers, and how wide it is.</summary>
    public List<(Vector2[] Way, float Width)> Currents { get; } = [];

    /// <summary>What grows beside all of them, in pieces that lie near one another.</summary>
    public List<List<StrewnDrawings.Mark>> Plants => _verges.Pieces;

    /// <summary>See `TerrainManager`, which keeps them.</summary>
    public List<Vector2> BankTrees => _verges.Trees;
    public List<Way> RiverWays { get; } = [];
    public List<Way> WaterWays { get; } = [];
    public List<Way> RoadWays { get; } = [];
    public List<Vector2> Detours { get; } = [];
    public List<Bridge> Bridges { get; } = [];

    private void AddRiver(Course river, List<Vector2> meetings)
    {
        var way = Way.Along(river, river.Width * RiverPicture);
        way.Wind(RiverSwing, river.Width * RiverFarSwing, river.Width / RiverBend, meetings);
        RiverWays.Add(way);
        var fords = FindFords(way, meetings);
        _verges.PlantBanks(river, way);
        foreach (var ford in fords)
            AddFord(way, ford, river.Width);
        var inland = FromShore(river, way);
        Currents.Add(([.. way.Places.Where((_, i) => inland[i] > 0)], river.Width * 0.5f));
        AddLayer("ground/river-bank", BankOrder, Estuary.Length + BankFade, Estuary.Length, way.Silted(river.Width * SiltShare));
        // Each band of water lies over the outer ones of all rivers, so that two of them meet as one.
        var bands = (ReadOnlySpan<string>)["ground/river-shallows", "ground/river-rim", "ground/river-light"];
        for (var i = 0; i < bands.Length; i++)
            AddLayer(bands[i], WaterOrder + i, Estuary.Length + BankFade, Estuary.Length, way);
        WaterWays.Add(way.Rounded());
        // Its deep water keeps now to one bank and now to the other, and runs out into the sea and spreads.
        var sides = Enumerable.Range(0, inland.Length).Select(way.Across).ToArray();
        for (var i = 0; i < inland.Length; i++)
        {
            var sea = Math.Clamp(1 - inland[i] / Estuary.Length, 0, 2);
            var ford = fords.Count == 0 ? 1 : Math.Clamp((fords.Min(one => Math.Abs(one - i)) - 1f) / FordReach, 0.12f, 1);
            var place = new Vector2(i / DeepBend, inland.Length);
            way.Places[i] += sides[i] * Noise.Swing(place, 1, 71) * way.Widths[i] * DeepSwing * Math.Clamp(1 - sea, 0, 1);
            way.Widths[i] *= (1 + 1.1f * sea * sea) * (sea > 0 ? 1 : ford * (1 - Shallowness * Noise.At(place * 1.3f, 72)));
        }
        AddLayer("ground/river-deep", DeepOrder, DeepFrom, DeepUntil, way, DeepEnd);

        void AddLayer(string picture, int order, float fadesFrom, float goneAt, Way bed, float end = 0)
        {
            for (var i = 0; i < inland.Length; i++)
            {
                var seen = (inland[i] - goneAt) / (fadesFrom - goneAt);
                if (end > 0)
                    seen = MathF.Min(seen, Math.Min(i, inland.Length - 1 - i) / end);
                bed.Strengths[i] = Math.Clamp(seen, 0, 1);
            }
            WaterStrips.Add(new(bed.Rounded(), picture, order, IsMoonlit: true));
        }
    }

    // Away from bridges, other rivers and the sea.
    private List<int> FindFords(Way river, List<Vector2> meetings)
    {
        var fords = new List<int>();
        for (var i = FordSpacing / 2; i < river.Places.Length - FordSpacing / 2; i++)
        {
            var place = river.Places[i];
            if (
                (fords.Count > 0 && i - fords[^1] < FordSpacing)
                || meetings.Exists(one => Vector2.Distance(one, place) < DetourReach * 2)
                || _map.IsRocky(place, PassReach)
            )
                continue;
            fords.Add(i);
        }
        return fords;
    }

    // Flat stones in the water, and a lane on both banks.
    private void AddFord(Way river, int point, float width)
    {
        var across = river.Across(point);
        Fords.Add(new(river.Places[point], across, river.Widths[point]));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            AddLane(river.Places[point] + across * (side * width * 0.55f), across * side);
    }

    // For each point of a river's way, the units along it from the nearest shore; below 0 at sea. Where it has no estuary, its banks end at the
    // shore.
    private float[] FromShore(Course river, Way way)
    {
        var inland = Array.ConvertAll(way.Places, place => _map.Coast.HeightAt(place) + Estuary.Length);
        foreach (var estuary in _estuaries.Where(one => one.River == river))
        {
            var mouth = Enumerable.Range(0, inland.Length).MinBy(i => Vector2.Distance(way.Places[i], estuary.Mouth));
            var isUpwards = mouth < inland.Length / 2;
            for (var i = 0; i < inland.Length; i++)
                inland[i] = MathF.Min(inland[i], (isUpwards ? i - mouth : mouth - i) * Way.Spacing);
        }
        return inland;
    }

    private void AddTrace(Coast coast, Trace trace)
    {
        var way = Way.Along(trace, trace.Width * RoadPicture);
        way.Wind(RiverSwing, trace.Width * RiverFarSwing, MathF.Max(trace.Width / RiverBend, 1), []);
        ShowTrace(coast, trace, way);
        if (trace.IsTrodden)
            LayPlanks(way);
        else
        {
            _verges.PlantStream(trace, way);
            _streams.Add(way);
        }
        (trace.IsTrodden ? LaneStrips : WaterStrips).Add(new(way.Rounded(), trace.Picture, LaneOrder));
    }

    // It ends where other ground begins and at the sea: a stream in a pool, unless it flows into another one, and a way narrow and faint.
    private void ShowTrace(Coast coast, Trace trace, Way way)
    {
        var fade = trace.IsTrodden ? TrackFade : StreamFade;
        for (var first = 0; first < way.Places.Length; first++)
        {
            way.Strengths[first] = 0;
            if (!IsThere(first))
                continue;
            var last = first;
            while (last + 1 < way.Places.Length && IsThere(last + 1))
                last++;
            var isLong = trace.IsTrodden || last - first >= ShortestStream;
            for (var i = first; i <= last; i++)
            {
                way.Strengths[i] = isLong ? MathF.Min(MathF.Min(i - first, last - i) * fade, 1) : 0;
                if (trace.IsTrodden)
                    way.Widths[i] *= TrackEnd + (1 - TrackEnd) * way.Strengths[i];
            }
            if (isLong && !trace.IsTrodden)
            {
                End(way, first, 1, trace.Ground);
                End(way, last, -1, trace.Ground);
            }
            first = last;
        }

        bool IsThere(int i) => _ground.KindAt(way.Places[i]) == trace.Ground && coast.HeightAt(way.Places[i]) > TraceHeight;
    }

    // `inwards` leads from that point to the others of the stream.
    private void End(Way stream, int end, int inwards, GroundKind ground)
    {
        var place = stream.Places[end];
        var (joined, nearest) = (place, stream.Widths[end] * JoinReach);
        foreach (var other in _streams)
        foreach (var point in other.Places)
            if (Vector2.Distance(point, place) < nearest)
                (joined, nearest) = (point, Vector2.Distance(point, place));
        if (joined != place)
        {
            for (var i = 0; i < JoinPoints; i++)
                stream.Places[end + i * inwards] += (joined - place) * (1 - i / (float)JoinPoints);
            return;
        }
        var width = stream.Widths[end] * PoolWidth;
        var outwards = Geometry.Direction(place - stream.Places[end + 2 * inwards]);
        place += outwards * (width / (outwards / PoolWater).Length() - PoolInflow);
        Pieces.Add(new(ground == GroundKind.Snow ? "map/frozen-pool" : "map/brook-pool", PoolOrder, place, width));
        _verges.PlantPool(place, width);
    }

    private static bool LeadsThrough(Way road, Vector2 pass) =>
        Array.Exists(road.Places, place => Vector2.Distance(place, pass) < PassReach);

    // Straight through their gates.
    private void LeadThroughPasses(Way road)
    {
        foreach (var pass in _passes)
            if (LeadsThrough(road, pass))
                road.Lead(pass + GatePlace, GateDirection, GateReach);
    }

    // Where no road comes by, a lane leads through it, unless that would lie on snow or sand.
    private void AddGate(Vector2 pass)
    {
        var road = RoadWays.Find(road => LeadsThrough(road, pass)) ?? (_ground.KindAt(pass) == GroundKind.Grass ? AddGateway(pass) : null);
        // Marches find their way through gates first: no bridge is worth a way over the mountains.
        Bridges.Insert(0, new(pass + GatePlace, GateDirection * GateDepth, WallDirection * BridgeNearness, IsGate: true, road));
    }

    // It is lost in the grass on both sides.
    private Way AddGateway(Vector2 pass)
    {
        Vector2[] bed =
        [
            pass - GateDirection * GatewayReach + new Vector2(0, -GateReach),
            pass - GateDirection * GateReach,
            pass + GatePlace,
            pass + GateDirection * GateReach,
            pass + GateDirection * GatewayReach + new Vector2(0, GateReach),
        ];
        var lane = Way.Through(bed, LaneBreadth * 1.6f, Way.Spacing);
        lane.Lead(pass + GatePlace, GateDirection, GateReach / 2);
        for (var i = 0; i < lane.Places.Length; i++)
            lane.Strengths[i] = Math.Clamp(MathF.Min(i, lane.Places.Length - 1 - i) / 6f, 0, 1);
        LaneStrips.Add(new(lane.Rounded(), "ground/footpath", LaneOrder, LaneWarmth));
        return lane;
    }

    private void AddRoad(Coast coast, Course road, List<Vector2> meetings, List<Crossing> crossings)
    {
        var way = Way.Along(road, road.Width * RoadPicture);
        way.Wind(road.Width * RoadSwing, road.Width * RoadFarSwing, 1, meetings, isEven: true);
        foreach (var crossing in crossings)
            AddBridge(way, crossing);
        LeadThroughPasses(way);
        // Beyond the map it is lost in the grass.
        for (var i = 0; i < way.Places.Length; i++)
            way.Strengths[i] = crossings.Exists(one =>
                Vector2.Distance(one.Place, way.Places[i]) < one.River.Width * BridgeLength * BridgeSpan
            )
                ? 0
                : Math.Clamp(1 - coast.Beyond(way.Places[i]) / 20, 0, 1);
        RoadWays.Add(way);
        Detours.AddRange(way.Places.Where(place => crossings.Exists(one => Vector2.Distance(one.Place, place) < DetourReach)));
        LayPlanks(way);
        _verges.PlantRoadside(road, way);
        foreach (var (ground, picture) in RoadPictures)
            AddRoadOn(ground, picture, way.Rounded());
        AddLanes(way);
    }

    // As far as it leads over such ground, and a little beyond: where one picture fades, the next one is whole.
    private void AddRoadOn(GroundKind ground, string picture, Way way)
    {
        var isThere = Array.ConvertAll(way.Places, place => _ground.KindAt(place) == ground);
        for (var i = 0; i < isThere.Length; i++)
        {
            var away = 0;
            while (away < RoadFade * 2 && !isThere[Math.Max(i - away, 0)] && !isThere[Math.Min(i + away, isThere.Length - 1)])
                away++;
            way.Strengths[i] *= Math.Clamp(2 - away / (float)RoadFade, 0, 1);
        }
        RoadStrips.Add(new(way, picture, RoadOrder, RoadWarmth));
    }

    // Narrow ways leave a road on both sides and are lost in the grass.
    private void AddLanes(Way road)
    {
        for (var i = LaneSpacing; i < road.Places.Length - LaneSpacing; i += LaneSpacing + (int)(Noise.At(i, 1, 7) * LaneSpacing))
        {
            var start = road.Places[i];
            var side = Noise.At(i, 2, 7) < 0.5f ? -1 : 1;
            var heading = road.Across(i) * side + (road.Places[i + 1] - road.Places[i - 1]) * (Noise.At(i, 3, 7) - 0.5f) * 0.2f;
            AddLane(start, heading);
        }
    }

    private void AddLane(Vector2 start, Vector2 heading)
    {
        List<Vector2> bed = [start];
        for (var steps = 0; steps < LaneSteps; steps++)
        {
            var next = bed[^1] + Geometry.Direction(heading) * LaneStep;
            if (_map.Coast.HeightAt(next) < 60 || _map.IsRocky(next, 20) || IsWet(next) || _ground.KindAt(next) != GroundKind.Grass)
                break;
            bed.Add(next);
            heading = Vector2.Transform(heading, Matrix3x2.CreateRotation(Noise.Swing(next, 31, 8) * 0.55f));
        }
        if (bed.Count < LaneSteps / 2)
            return;
        var lane = Way.Through([.. bed], LaneBreadth, LaneStep / 2);
        for (var n = 0; n < lane.Places.Length; n++)
            lane.Strengths[n] = Math.Clamp((lane.Places.Length - 1 - n) / 8f, 0, 1);
        LaneStrips.Add(new(lane, "ground/footpath", LaneOrder, LaneWarmth));
    }

    private bool IsWet(Vector2 place) => _map.Rivers.Exists(river => river.Bed.Floods(place, 14));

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
                    if (Geometry.Meet(way[i - 1], way[i], water[j - 1], water[j]) is { } place)
                        yield return new(road, river, place, way[i] - way[i - 1], water[j] - water[j - 1]);
            }
        }
    }

    // One drawing for roads that run across the screen, one for those that run up it. The road bends to meet it.
    private void AddBridge(Way road, Crossing crossing)
    {
        var isAcross = MathF.Abs(crossing.Along.X) > MathF.Abs(crossing.Along.Y);
        var isMirrored = !isAcross && CrossesLess(BridgeDirection, crossing.Stream);
        var length = crossing.River.Width * (isAcross ? BridgeLength : SteepBridgeLength);
        var steep = BridgeDirection * new Vector2(isMirrored ? -1 : 1, 1);
        var along = isAcross ? Vector2.UnitX : steep;
        road.Lead(crossing.Place, along, length * BridgeRamp);
        Bridges.Add(new(crossing.Place, along * (length / 2), Geometry.Direction(crossing.Stream) * BridgeNearness, Road: road));
        var (drawing, width) = isAcross ? ("map/bridge-across", BridgePicture) : ("map/bridge-along", SteepBridgePicture);
        Pieces.Add(new(drawing, BridgeOrder, crossing.Place, length * width, isMirrored));
    }

    // Wherever the way leads over ice.
    private void LayPlanks(Way way)
    {
        for (var i = 1; i < way.Places.Length; i++)
        {
            if (_ground.KindAt(way.Places[i]) != GroundKind.Snow)
                continue;
            foreach (var stream in _streams)
                for (var j = 1; j < stream.Places.Length; j++)
                {
                    // From far away none of its next points can come near at once.
                    var steps = (int)(Vector2.Distance(way.Places[i], stream.Places[j]) / LongestStep);
                    if (steps > 2)
                        j += steps - 2;
                    else if (
                        stream.Strengths[j] > 0.5f
                        && Geometry.Meet(way.Places[i - 1], way.Places[i], stream.Places[j - 1], stream.Places[j]) is { } place
                    )
                        AddPlanks(place, way.Places[i] - way.Places[i - 1], stream.Across(j), stream.Widths[j]);
                }
        }
    }

    private void AddPlanks(Vector2 place, Vector2 along, Vector2 across, float width)
    {
        var steepness = MathF.Abs(Vector2.Dot(Geometry.Direction(along), across));
        var length = width * MathF.Min(PlankLength / MathF.Max(steepness, 0.1f), LongestPlanks);
        var turn = float.RadiansToDegrees(MathF.Atan2(along.Y, along.X));
        Pieces.Add(new("map/planks", BridgeOrder, place, length, Turn: turn));
    }

    // A way to the upper right meets the stream at a smaller angle than one to the upper left.
    private static bool CrossesLess(Vector2 way, Vector2 stream) =>
        MathF.Abs(Vector2.Cross(way, stream)) < MathF.Abs(Vector2.Cross(way * new Vector2(-1, 1), stream));

    private sealed record Crossing(Course Road, Course River, Vector2 Place, Vector2 Along, Vector2 Stream);
}
