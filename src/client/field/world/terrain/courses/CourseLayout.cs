using System.Numerics;

namespace Verdanth;

/// <summary>
/// Works out where a map's rivers, roads, small streams and tracks run, what grows beside them and what leads over them. `Courses` draws
/// all of it. Any thread may create an instance, since the constructor uses nothing but its arguments. Lengths are in map units where
/// nothing else is said.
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

    // How much of their brown colour roads and lanes keep by night, from 0 to 1.
    private const float RoadWarmth = 0.6f;
    private const float LaneWarmth = 0.7f;

    // The texture of a road for each kind of ground.
    private static readonly (GroundKind Ground, string Picture)[] RoadPictures =
    [
        (GroundKind.Grass, "ground/road"),
        (GroundKind.Sand, "ground/road-sand"),
        (GroundKind.Snow, "ground/road-snow"),
    ];

    // Where the kind of ground changes, one texture of the road fades into the next. This is the length of the change, in points of the
    // road's rounded line.
    private const int RoadFadePoints = 3;

    // Narrow lanes branch off a road. This is the least distance between two of them, in points of the road's line.
    private const int LeastPointsBetweenLanes = 17;

    private const int LaneStepCount = 14;
    private const float LaneStepLength = 8;
    private const float LanePictureWidth = 3;

    // These values are multiplied by the width of the river or road. `PictureWidth` is the width at which it is drawn. `Swing` is how far
    // the drawn line winds to each side. `FarSwing` is how much farther it winds when the camera is far away.
    private const float RiverPictureWidth = 1.85f;
    private const float RoadPictureWidth = 2;
    private const float RoadSwing = 2;
    private const float RiverFarSwing = 1;
    private const float RoadFarSwing = 3.4f;

    // How far a river winds to each side of its line in the map data.
    private const float RiverSwing = 6;

    // A river of this width has bends as long as those of a road. Wider rivers have longer ones.
    private const float UsualRiverWidth = 8.5f;

    // How far a river's sandbanks are moved towards the inside of its bends, as a fraction of its width.
    private const float SandbankShift = 0.2f;

    // A strip of deep water is drawn along the middle of a river. In some parts of the river the strip is narrower, by up to this fraction
    // of its usual width.
    private const float DeepNarrowing = 0.42f;

    // How far the strip of deep water winds towards each bank, as a fraction of the width at which the river is drawn.
    private const float DeepSwing = 0.1f;

    // The distance between two bends of the strip of deep water, in points of the river's line.
    private const float DeepBendPoints = 13;

    private const int PointsBetweenFords = 160;

    // The water is shallow upstream and downstream of a ford. This is the length of each shallow part, in points of the river's line.
    private const int ShallowPoints = 5;

    // The length of a bridge, in widths of the river. A steep bridge carries a road that runs up the screen rather than across it.
    private const float BridgeLength = 1.6f;
    private const float SteepBridgeLength = 1.72f;

    // The width of the image of a bridge, as a multiple of the bridge's length.
    private const float BridgePictureWidth = 1.5f;
    private const float SteepBridgePictureWidth = 1.22f;

    // Where a road or track crosses a frozen stream, planks lie on the ice. Their length is a multiple of the width at which the stream is
    // drawn: `PlankLength` where the road crosses at a right angle, and up to `LongestPlanks` where it crosses at a slant.
    private const float PlankLength = 1.15f;
    private const float LongestPlanks = 1.5f;

    // The greatest distance between two neighbouring points of the line along which a river or road is drawn.
    private const float LongestStep = Way.Spacing * 2;

    // A road is straight up to this distance from the middle of a bridge, in lengths of the bridge.
    private const float StraightAtBridge = 1.8f;

    // A road is not drawn within this distance of the middle of a bridge, in lengths of the bridge.
    private const float HiddenByBridge = 0.42f;

    // Within this distance of a bridge, a road may be drawn beside its line in the map data, so that it meets the bridge.
    private const float DetourReach = 80;

    // A river doesn't wind where the sea is nearer than this, so that it meets its mouth.
    private const float MouthReach = 110;

    // Inland of a river's mouth, the river's own banks fade in over this length.
    private const float BankFadeLength = 16;

    // A river's deep water begins to fade at the distance `DeepFadesFrom` from the shore, and is gone at `DeepGoneAt`. Distances below 0
    // are at sea.
    private const float DeepFadesFrom = 85;
    private const float DeepGoneAt = -12;

    // At the ends of a river its deep water fades over this many points, since the river may flow into another one.
    private const float DeepEndPoints = 3;

    // Small streams and tracks fade in from both ends: their visibility grows by this much from one point to the next, up to 1.
    private const float StreamFadePerPoint = 1;
    private const float TrackFadePerPoint = 1 / 5f;

    // The width of a track at its ends, as a fraction of its usual width.
    private const float TrackEndWidth = 0.45f;

    // Small streams and tracks are not drawn where the sea is nearer than this.
    private const float LeastTraceHeight = 55;

    // Streams with fewer points than this are left out.
    private const int ShortestStreamPoints = 12;

    // The width of the pool in which a stream ends, as a multiple of the width at which the stream is drawn.
    private const float PoolWidth = 3.3f;

    // A stream whose end is this near to another stream flows into that stream. Otherwise it ends in a pool. The distance is a multiple of
    // the width at which the stream is drawn.
    private const float JoinReach = 2;

    // How many points of a stream are bent towards the stream that it flows into.
    private const int JoinPoints = 8;

    // The water of a pool is an ellipse: half its width and half its height, as fractions of the width of the pool's drawing.
    private static readonly Vector2 PoolRadii = new(0.36f, 0.15f);

    // How far a stream runs into the pool's water.
    private const float StreamOverlap = 3;

    // A road that comes this near to a mountain pass leads through the gate of the pass.
    private const float PassReach = 40;

    // A road is straight up to this distance from the gate of a mountain pass.
    private const float StraightAtGate = 15;

    // The direction of the way through the gate of every mountain pass.
    private static readonly Vector2 GateDirection = new(0.894f, 0.447f);

    // The offset from the middle of a pass to the arch of its gate.
    private static readonly Vector2 GateOffset = new(3.4f, -0.5f);

    // Where no road leads through the gate of a mountain pass, a lane does. This is its length on each side of the gate.
    private const float GateLaneReach = 74;

    // The direction of the wall beside the gate of a mountain pass.
    private static readonly Vector2 WallDirection = new(0.894f, -0.447f);

    // Half of the length of the way through the gate of a mountain pass.
    private const float GateDepth = 2.6f;

    // If a march would cross the river or the ridge within this distance of a bridge or gate, it is led over that bridge or through that
    // gate.
    private const float BridgeReach = 40;

    // The direction of the bridge in the drawing "map/bridge-along". The mirrored drawing leads to the upper left.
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
        // Adds the streams before the tracks, since planks are laid where a track crosses a stream.
        foreach (var trace in map.Traces.OrderBy(static trace => trace.IsTrodden))
            AddTrace(map.Coast, trace);
        meetings.AddRange(passes);
        foreach (var road in map.Roads)
            AddRoad(map.Coast, road, meetings, crossings.FindAll(crossing => crossing.Road == road));
        foreach (var pass in passes)
            AddGate(pass);
    }

    /// <summary>A texture that is repeated along a river, road or stream.</summary>
    public sealed record Strip(Way Way, string Picture, int Order, float Warmth = 0, bool IsMoonlit = false);

    /// <summary>A single image on the ground, such as a bridge. `Turn` is its rotation in degrees.</summary>
    public sealed record Piece(string Drawing, int Order, Vector2 Place, float Width, bool IsMirrored = false, float Turn = 0);

    /// <summary>Rivers and small streams.</summary>
    public List<Strip> WaterStrips { get; } = [];
    public List<Strip> RoadStrips { get; } = [];
    public List<Strip> LaneStrips { get; } = [];

    /// <summary>Bridges, planks and pools.</summary>
    public List<Piece> Pieces { get; } = [];
    public List<Waters.Crossing> Fords { get; } = [];

    /// <summary>The lines along which streaks of light drift down the rivers, and the width of the streaks.</summary>
    public List<(Vector2[] Way, float Width)> Currents { get; } = [];

    /// <summary>The plants, stones and boats beside rivers, roads and streams. Each list holds those that stand near one another.</summary>
    public List<List<StrewnDrawings.Mark>> Plants => _verges.Pieces;

    /// <summary>The positions of all tall trees beside rivers, roads and streams.</summary>
    public List<Vector2> BankTrees => _verges.Trees;
    public List<Way> RiverWays { get; } = [];
    public List<Way> WaterWays { get; } = [];
    public List<Way> RoadWays { get; } = [];
    public List<Vector2> Detours { get; } = [];
    public List<Bridge> Bridges { get; } = [];

    private void AddRiver(Course river, List<Vector2> meetings)
    {
        var way = Way.Along(river, river.Width * RiverPictureWidth);
        way.Wind(RiverSwing, river.Width * RiverFarSwing, river.Width / UsualRiverWidth, meetings);
        RiverWays.Add(way);
        var fords = FindFords(way, meetings);
        _verges.PlantBanks(river, way);
        foreach (var ford in fords)
            AddFord(way, ford, river.Width);
        var inland = FromShore(river, way);
        Currents.Add(([.. way.Places.Where((_, i) => inland[i] > 0)], river.Width * 0.5f));
        AddLayer("ground/river-bank", BankOrder, Estuary.Length + BankFadeLength, Estuary.Length, way.Silted(river.Width * SandbankShift));
        // A river is drawn as several layers of water, one over the other. Each layer is drawn for all rivers before the next one, so that
        // no edge is seen where two rivers meet.
        var bands = (ReadOnlySpan<string>)["ground/river-shallows", "ground/river-rim", "ground/river-light"];
        for (var i = 0; i < bands.Length; i++)
            AddLayer(bands[i], WaterOrder + i, Estuary.Length + BankFadeLength, Estuary.Length, way);
        WaterWays.Add(way.Rounded());
        // Leads the deep water to one bank and then to the other, and widens it where the river flows into the sea.
        var sides = Enumerable.Range(0, inland.Length).Select(way.Across).ToArray();
        for (var i = 0; i < inland.Length; i++)
        {
            var sea = Math.Clamp(1 - inland[i] / Estuary.Length, 0, 2);
            var ford = fords.Count == 0 ? 1 : Math.Clamp((fords.Min(one => Math.Abs(one - i)) - 1f) / ShallowPoints, 0.12f, 1);
            var place = new Vector2(i / DeepBendPoints, inland.Length);
            way.Places[i] += sides[i] * Noise.Swing(place, 1, 71) * way.Widths[i] * DeepSwing * Math.Clamp(1 - sea, 0, 1);
            way.Widths[i] *= (1 + 1.1f * sea * sea) * (sea > 0 ? 1 : ford * (1 - DeepNarrowing * Noise.At(place * 1.3f, 72)));
        }
        AddLayer("ground/river-deep", DeepOrder, DeepFadesFrom, DeepGoneAt, way, DeepEndPoints);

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

    // Returns the points of a river's line that get a ford: away from bridges, other rivers, the sea and mountains.
    private List<int> FindFords(Way river, List<Vector2> meetings)
    {
        var fords = new List<int>();
        for (var i = PointsBetweenFords / 2; i < river.Places.Length - PointsBetweenFords / 2; i++)
        {
            var place = river.Places[i];
            if (
                (fords.Count > 0 && i - fords[^1] < PointsBetweenFords)
                || meetings.Exists(one => Vector2.Distance(one, place) < DetourReach * 2)
                || _map.IsRocky(place, PassReach)
            )
                continue;
            fords.Add(i);
        }
        return fords;
    }

    // Adds a ford, with a lane on both banks.
    private void AddFord(Way river, int point, float width)
    {
        var across = river.Across(point);
        Fords.Add(new(river.Places[point], across, river.Widths[point]));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            AddLane(river.Places[point] + across * (side * width * 0.55f), across * side);
    }

    // Returns, for each point of a river's line, its distance inland from the river's mouth; below 0 at sea. Nearer to the mouth than
    // `Estuary.Length`, the estuary's banks are drawn in place of the river's own. For a river without an estuary this length is added to
    // all distances, so that its own banks are drawn up to the shore.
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
        var way = Way.Along(trace, trace.Width * RoadPictureWidth);
        way.Wind(RiverSwing, trace.Width * RiverFarSwing, MathF.Max(trace.Width / UsualRiverWidth, 1), []);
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

    // Shows a small stream or a track only on the kind of ground that `Trace.Ground` names, and away from the sea. A track ends narrow and
    // faint, a stream in a pool or in another stream.
    private void ShowTrace(Coast coast, Trace trace, Way way)
    {
        var fade = trace.IsTrodden ? TrackFadePerPoint : StreamFadePerPoint;
        for (var first = 0; first < way.Places.Length; first++)
        {
            way.Strengths[first] = 0;
            if (!IsShownAt(first))
                continue;
            var last = first;
            while (last + 1 < way.Places.Length && IsShownAt(last + 1))
                last++;
            var isLong = trace.IsTrodden || last - first >= ShortestStreamPoints;
            for (var i = first; i <= last; i++)
            {
                way.Strengths[i] = isLong ? MathF.Min(MathF.Min(i - first, last - i) * fade, 1) : 0;
                if (trace.IsTrodden)
                    way.Widths[i] *= TrackEndWidth + (1 - TrackEndWidth) * way.Strengths[i];
            }
            if (isLong && !trace.IsTrodden)
            {
                EndStream(way, first, 1, trace.Ground);
                EndStream(way, last, -1, trace.Ground);
            }
            first = last;
        }

        bool IsShownAt(int i) => _ground.KindAt(way.Places[i]) == trace.Ground && coast.HeightAt(way.Places[i]) > LeastTraceHeight;
    }

    // Ends a stream at the point `end`, in a pool or in another stream. `inwards` is 1 or -1: the step to the stream's next point.
    private void EndStream(Way stream, int end, int inwards, GroundKind ground)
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
        place += outwards * (width / (outwards / PoolRadii).Length() - StreamOverlap);
        Pieces.Add(new(ground == GroundKind.Snow ? "map/frozen-pool" : "map/brook-pool", PoolOrder, place, width));
        _verges.PlantPool(place, width);
    }

    private static bool LeadsThrough(Way road, Vector2 pass) =>
        Array.Exists(road.Places, place => Vector2.Distance(place, pass) < PassReach);

    // Leads a road straight through the gate of each mountain pass that it comes near.
    private void LeadThroughPasses(Way road)
    {
        foreach (var pass in _passes)
            if (LeadsThrough(road, pass))
                road.Lead(pass + GateOffset, GateDirection, StraightAtGate);
    }

    // Adds the gate of a mountain pass. Where no road leads through the pass, a lane does, unless it would lie on snow or sand.
    private void AddGate(Vector2 pass)
    {
        var road = RoadWays.Find(road => LeadsThrough(road, pass)) ?? (_ground.KindAt(pass) == GroundKind.Grass ? AddGateLane(pass) : null);
        // Gates come first in the list: a march is led over bridges and through gates in this order, and a later one cannot change the part
        // of the way that an earlier one needs. Otherwise a bridge could keep a march from a gate, and the march would cross the mountains.
        Bridges.Insert(0, new(pass + GateOffset, GateDirection * GateDepth, WallDirection * BridgeReach, IsGate: true, road));
    }

    // Adds a lane through a gate, which fades away in the grass on both sides.
    private Way AddGateLane(Vector2 pass)
    {
        Vector2[] bed =
        [
            pass - GateDirection * GateLaneReach + new Vector2(0, -StraightAtGate),
            pass - GateDirection * StraightAtGate,
            pass + GateOffset,
            pass + GateDirection * StraightAtGate,
            pass + GateDirection * GateLaneReach + new Vector2(0, StraightAtGate),
        ];
        var lane = Way.Through(bed, LanePictureWidth * 1.6f, Way.Spacing);
        lane.Lead(pass + GateOffset, GateDirection, StraightAtGate / 2);
        for (var i = 0; i < lane.Places.Length; i++)
            lane.Strengths[i] = Math.Clamp(MathF.Min(i, lane.Places.Length - 1 - i) / 6f, 0, 1);
        LaneStrips.Add(new(lane.Rounded(), "ground/footpath", LaneOrder, LaneWarmth));
        return lane;
    }

    private void AddRoad(Coast coast, Course road, List<Vector2> meetings, List<Crossing> crossings)
    {
        var way = Way.Along(road, road.Width * RoadPictureWidth);
        way.Wind(road.Width * RoadSwing, road.Width * RoadFarSwing, 1, meetings, isEven: true);
        foreach (var crossing in crossings)
            AddBridge(way, crossing);
        LeadThroughPasses(way);
        // Roads are left out below bridges, and fade away in the grass beyond the map's edge.
        for (var i = 0; i < way.Places.Length; i++)
            way.Strengths[i] = crossings.Exists(one =>
                Vector2.Distance(one.Place, way.Places[i]) < one.River.Width * BridgeLength * HiddenByBridge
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

    // Adds the road's texture for one kind of ground. It is drawn where the road leads over such ground, and fades a little beyond. There
    // the texture for the next kind of ground is fully visible.
    private void AddRoadOn(GroundKind ground, string picture, Way way)
    {
        var isThere = Array.ConvertAll(way.Places, place => _ground.KindAt(place) == ground);
        for (var i = 0; i < isThere.Length; i++)
        {
            var away = 0;
            while (away < RoadFadePoints * 2 && !isThere[Math.Max(i - away, 0)] && !isThere[Math.Min(i + away, isThere.Length - 1)])
                away++;
            way.Strengths[i] *= Math.Clamp(2 - away / (float)RoadFadePoints, 0, 1);
        }
        RoadStrips.Add(new(way, picture, RoadOrder, RoadWarmth));
    }

    // Adds narrow lanes that leave a road on both sides and end in the grass.
    private void AddLanes(Way road)
    {
        for (
            var i = LeastPointsBetweenLanes;
            i < road.Places.Length - LeastPointsBetweenLanes;
            i += LeastPointsBetweenLanes + (int)(Noise.At(i, 1, 7) * LeastPointsBetweenLanes)
        )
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
        for (var steps = 0; steps < LaneStepCount; steps++)
        {
            var next = bed[^1] + Geometry.Direction(heading) * LaneStepLength;
            if (_map.Coast.HeightAt(next) < 60 || _map.IsRocky(next, 20) || IsWet(next) || _ground.KindAt(next) != GroundKind.Grass)
                break;
            bed.Add(next);
            heading = Vector2.Transform(heading, Matrix3x2.CreateRotation(Noise.Swing(next, 31, 8) * 0.55f));
        }
        if (bed.Count < LaneStepCount / 2)
            return;
        var lane = Way.Through([.. bed], LanePictureWidth, LaneStepLength / 2);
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

    // Adds a bridge, and bends the road to meet it. There is one drawing for roads across the screen and one for roads up the screen.
    private void AddBridge(Way road, Crossing crossing)
    {
        var isAcross = MathF.Abs(crossing.Along.X) > MathF.Abs(crossing.Along.Y);
        var isMirrored = !isAcross && CrossesLess(BridgeDirection, crossing.Stream);
        var length = crossing.River.Width * (isAcross ? BridgeLength : SteepBridgeLength);
        var steep = BridgeDirection * new Vector2(isMirrored ? -1 : 1, 1);
        var along = isAcross ? Vector2.UnitX : steep;
        road.Lead(crossing.Place, along, length * StraightAtBridge);
        Bridges.Add(new(crossing.Place, along * (length / 2), Geometry.Direction(crossing.Stream) * BridgeReach, Road: road));
        var (drawing, width) = isAcross ? ("map/bridge-across", BridgePictureWidth) : ("map/bridge-along", SteepBridgePictureWidth);
        Pieces.Add(new(drawing, BridgeOrder, crossing.Place, length * width, isMirrored));
    }

    // Adds planks wherever a road or track crosses a frozen stream.
    private void LayPlanks(Way way)
    {
        for (var i = 1; i < way.Places.Length; i++)
        {
            if (_ground.KindAt(way.Places[i]) != GroundKind.Snow)
                continue;
            foreach (var stream in _streams)
                for (var j = 1; j < stream.Places.Length; j++)
                {
                    // Skips points of the stream that are too far away to meet the road or track here.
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

    // Whether `way`, which leads to the upper right, meets the stream at a smaller angle than a road to the upper left would.
    private static bool CrossesLess(Vector2 way, Vector2 stream) =>
        MathF.Abs(Vector2.Cross(way, stream)) < MathF.Abs(Vector2.Cross(way * new Vector2(-1, 1), stream));

    private sealed record Crossing(Course Road, Course River, Vector2 Place, Vector2 Along, Vector2 Stream);
}
