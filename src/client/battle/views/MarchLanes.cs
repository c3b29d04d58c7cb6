using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Finds the way on which one march is drawn. Parallel lanes lie to both sides of the army's path from the server. The way changes from
/// lane to lane to avoid obstacles, but stays near the path and turns as little as possible. `line` is the path with rounded corners, as
/// points that are `stride` map units apart, and `right` is the direction to the right at each of them. When the army sets out beside
/// the path, `MarchWay` moves the first points to the army.
/// </summary>
internal sealed class MarchLanes
{
    // The distance from one lane to the next, in map units.
    private const float Width = 2;

    // The number of lanes to each side of the army's path.
    private const int SideLanes = 32;
    private const int Count = 2 * SideLanes + 1;

    // The most lanes by which an army moves to the side between one point of its way and the next.
    private const int MostChanges = 2;

    /// <summary>The distance from the army's path to the outermost lane, in map units.</summary>
    public const float Farthest = SideLanes * Width;

    // The army takes the way with the lowest sum of costs. At each point, every lane between the way and the army's path costs this.
    private const float LineDistanceCost = 1;

    // At a ford, every lane between the way and the army's path costs this instead, so that armies cross a river where their path does.
    private const float FordDistanceCost = 12;

    // At the end of the march, every lane between the way and the army's goal costs this. Otherwise an army that fights there would have to
    // run to its stand.
    private const float GoalDistanceCost = 1000;

    // At the start of the march, every lane between the way and the army's path costs this. Otherwise a new army would stand far from its
    // gate.
    private const float StartDistanceCost = 1000;

    // What it costs at each point for every lane by which a newly found way differs from the present one.
    private const float NewWayCost = 1;

    // What it costs to change to the next lane between two points. A change by two lanes costs four times as much.
    private const float TurnCost = 14;

    // The cost of a lane in the sea or among rocks.
    private const float OffLandCost = 10000;

    // The cost of marching beside a road instead of on it: this much per lane of distance, at each point of the army's path. Only roads
    // that lead the same way count.
    private const float RoadDistanceCost = 3;

    // The cost of marching beside a road grows with the distance from the road, up to this many lanes.
    private const float MostRoadLanes = 9;

    // A road leads in the same direction as the army's path if the cosine of the angle between both is greater than this.
    private const float RoadCosine = 0.8f;

    // Roads farther than this from the army's path do not count, in map units.
    private const float MostRoadDistance = 26;

    // Roads that are drawn fainter than this do not count, where 1 is full strength.
    private const float LeastRoadStrength = 0.4f;

    // An army leaves a road this many points before its goal.
    private const int RoadEndPoints = 16;

    // To each side of a ford, this many points of the army's path still belong to the ford.
    private const int FordPoints = 3;

    // A search for a way must not end within this many points of a ford. It ends this many points before the ford instead.
    private const int FordWayPoints = 30;

    // Around each obstacle lies a rim, which the army also avoids if it can. The rim reaches this many times as far from the obstacle's
    // middle as the obstacle itself.
    private const float Rim = 1.3f;

    // The cost of an obstacle's rim, as a fraction of the obstacle's own cost.
    private const float RimCostPart = 0.012f;

    // A marching army blocks its lane for others this far before and behind it, in map units. So another army leaves the lane in time.
    private const float Notice = 16;

    // An army that goes around obstacles is drawn moving faster than the server moves it. The search expects it to be at most this many
    // times as fast.
    private const float MostStretch = 2;

    // How many times in a row the corners of the found way are rounded. Each time makes them smoother.
    private const int RoundingPasses = 10;

    // The way on which an army is drawn counts as the army's path from the server if it is nearer to the path than this, in map units.
    private const float OnLine = 0.04f;

    // How many costs are stored for each point: one for each lane, and some unused ones. The number is a multiple of the length of any
    // processor's vectors.
    private const int RowLength = 80;

    // The costs of all lanes, one point after another.
    private static readonly float[] Costs = new float[(MarchWay.MostSeen + 2) * RowLength];

    // How far to the right of the army's path each lane is, in map units.
    private static readonly float[] LaneOffsets = [.. Enumerable.Range(0, RowLength).Select(static lane => (lane - SideLanes) * Width)];

    private readonly Vector2[] _line,
        _right;
    private readonly float _stride;

    // At each point, the leftmost and the rightmost lane on open land, as far as is known.
    private readonly (int First, int Last)[] _land;

    // At each point of the path, how far to the right a road is that runs beside the path, in map units; null without one.
    private readonly float?[] _roads;

    // Points at which the path crosses a river, on a bridge or without one, or leads through the gate of a pass.
    private readonly List<int> _fords = [];

    // The last point of the path for which a way is searched now.
    private int _last;

    // The point of the path beside which the army halts; null for the path's end.
    private int? _halt;

    // How far to the right of its path the army halts, as a number of lanes.
    private float _haltsAside;

    public MarchLanes(Vector2[] line, Vector2[] right, float stride)
    {
        (_line, _right, _stride) = (line, right, stride);
        _land = new (int, int)[line.Length];
        Array.Fill(_land, (0, Count - 1));
        _roads = new float?[line.Length];
    }

    /// <summary>Half the width and length of the army's ground, in map units.</summary>
    public Vector2 Half { get; private set; }

    /// <summary>The first point of the path for which a way is searched now.</summary>
    public int First { get; private set; }

    /// <summary>How far along its path the army halts, in map units; null for the path's end.</summary>
    public float? HaltsAlong { get; private set; }

    /// <summary>Lets the way end at `place`, beside the path; null for the path's end.</summary>
    public void HaltAt(Vector2? place)
    {
        (_halt, HaltsAlong) = (null, null);
        if (place is not { } stand)
            return;
        var nearest = FindNearest(stand);
        var (way, right) = (stand - _line[nearest], _right[nearest]);
        (_halt, _haltsAside) = (nearest, Vector2.Dot(way, right) / Width);
        HaltsAlong = nearest * _stride + Vector2.Dot(way, new Vector2(-right.Y, right.X));
    }

    /// <summary>
    /// Adds a ford, where the path crosses a river. The way keeps to the path there, so that the ford does not move while the army comes
    /// nearer.
    /// </summary>
    public void AddFord(Vector2 place) => _fords.Add(FindNearest(place));

    private int FindNearest(Vector2 place)
    {
        var nearest = 0;
        for (var i = 1; i < _line.Length; i++)
            if (Vector2.DistanceSquared(_line[i], place) < Vector2.DistanceSquared(_line[nearest], place))
                nearest = i;
        return nearest;
    }

    /// <summary>Adds a road. The army marches on it where it runs beside the army's path.</summary>
    public void AddRoad(Way road)
    {
        var (low, high) = (_line[0], _line[0]);
        foreach (var place in _line)
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        var around = Area.Between(low, high).Grown(MostRoadDistance);
        for (var i = 1; i < road.Places.Length - 1; i++)
            if (around.Contains(road.Places[i]) && road.Strengths[i] > LeastRoadStrength)
                AddRoad(road.Places[i], Geometry.Direction(road.Places[i + 1] - road.Places[i - 1]));
    }

    private void AddRoad(Vector2 place, Vector2 ahead)
    {
        for (var i = 0; i < _line.Length - RoadEndPoints; i++)
        {
            var (way, right) = (place - _line[i], _right[i]);
            var missing = way.Length() - MostRoadDistance - Way.Spacing;
            if (missing > 0)
            {
                i = (int)MathF.Min(i + missing / MathF.Max(_stride, Geometry.SamePoint), _line.Length);
                continue;
            }
            var (along, aside) = (Vector2.Dot(way, new Vector2(-right.Y, right.X)), Vector2.Dot(way, right));
            var leadsThere =
                MathF.Abs(along) <= Way.Spacing / 2 && MathF.Abs(Vector2.Dot(ahead, right)) < MathF.Sqrt(1 - RoadCosine * RoadCosine);
            if (leadsThere && MathF.Abs(aside) < MathF.Min(MostRoadDistance, MathF.Abs(_roads[i] ?? MostRoadDistance)))
                _roads[i] = aside;
        }
    }

    private bool IsAtFord(int point)
    {
        foreach (var ford in _fords)
            if (Math.Abs(point - ford) <= FordPoints)
                return true;
        return false;
    }

    /// <summary>
    /// Begins a search for a way between two points of the path. `half` is half the width and length of the army's ground.
    /// </summary>
    public void Look(int first, int last, Vector2 half)
    {
        // A search must not end near a ford. Obstacles there are left to a later search, which reaches the other bank, too.
        foreach (var ford in _fords)
            if (last < _line.Length - 1 && Math.Abs(last - ford) < FordWayPoints)
                last = Math.Max(first, ford - FordWayPoints);
        (First, _last, Half) = (first, last, half);
        for (var i = First; i <= _last; i++)
        {
            var costs = CostsAt(i);
            costs.Clear();
            costs[.._land[i].First].Fill(OffLandCost);
            costs[(_land[i].Last + 1)..].Fill(OffLandCost);
            if (_roads[i] is { } road)
                for (var lane = 0; lane < Count; lane++)
                    costs[lane] += RoadDistanceCost * MathF.Min(MathF.Abs(lane - SideLanes - road / Width), MostRoadLanes);
        }
    }

    // Returns the cost of each lane at a point.
    private Span<float> CostsAt(int point) => Costs.AsSpan((point - First) * RowLength, RowLength);

    private static Span<Vector<float>> ByVectors(Span<float> row) => MemoryMarshal.Cast<float, Vector<float>>(row);

    /// <summary>Adds an obstacle at `place`. `reach` is half its width and depth.</summary>
    public void Avoid(Vector2 place, Vector2 reach, float cost)
    {
        var farthest = FarthestFrom(reach);
        for (var i = First; i <= _last; i++)
        {
            // Skips the next points of the path, which are certainly too far from the obstacle, too.
            var missing = Vector2.Distance(place, _line[i]) - farthest;
            if (missing > 0)
                i = (int)MathF.Min(i + missing / _stride, _last);
            else
                AvoidAt(i, place, reach, 0, cost);
        }
    }

    private float FarthestFrom(Vector2 reach) => Farthest + Rim * (MathF.Max(reach.X, reach.Y) + Half.Length());

    /// <summary>
    /// Adds another army as a moving obstacle. That army is at `othersAlong` on its way when this one is at `along` on its path, and it is
    /// `pace` times as fast.
    /// </summary>
    public void Avoid(float along, MarchWay other, float othersAlong, float pace, Vector2 reach, float cost)
    {
        // A damaged message may give an army a speed below 0, or none that is a number. The loop below would then never end.
        if (!(pace >= 0))
            return;
        var farthest = FarthestFrom(reach);
        var nearer = _stride * (1 + pace * MostStretch);
        for (var i = Math.Max(First, (int)MathF.Ceiling(along / MathF.Max(_stride, Geometry.SamePoint))); i <= _last; i++)
        {
            var place = other.PlaceAt(othersAlong + (i * _stride - along) * pace);
            var missing = Vector2.Distance(place, _line[i]) - farthest;
            if (missing > 0)
                i = (int)MathF.Min(i + missing / nearer, _last);
            else
                AvoidAt(i, place, reach, Notice, cost);
        }
    }

    private void AvoidAt(int point, Vector2 place, Vector2 reach, float notice, float cost)
    {
        var (way, right) = (place - _line[point], _right[point]);
        var ahead = new Vector2(-right.Y, right.X);
        var along = MathF.Max(0, MathF.Abs(Vector2.Dot(way, ahead)) - notice) / ((reach * ahead).Length() + Half.Y);
        if (along >= Rim)
            return;
        var wide = (reach * right).Length() + Half.X;
        var aside = Vector2.Dot(way, right);
        var room = wide * MathF.Sqrt(Rim * Rim - along * along);
        var first = Math.Max(0, (int)MathF.Ceiling((aside - room) / Width) + SideLanes);
        var last = Math.Min(Count - 1, (int)MathF.Floor((aside + room) / Width) + SideLanes);
        // Calculates the costs of several lanes at a time, with the processor's vectors.
        var costs = ByVectors(CostsAt(point));
        var lanes = ByVectors(LaneOffsets);
        for (var i = first / Vector<float>.Count; i <= last / Vector<float>.Count; i++)
        {
            var beside = (lanes[i] - new Vector<float>(aside)) / wide;
            var away = Vector.SquareRoot(new Vector<float>(along * along) + beside * beside);
            // The cost grows towards the obstacle's middle. So the way keeps to the middle between two obstacles that leave no room.
            var within = (new Vector<float>(1.5f) - away) * cost;
            var inRim = Vector.Max(Vector<float>.Zero, (new Vector<float>(Rim) - away) * (cost * RimCostPart) / (Rim - 1));
            costs[i] += Vector.ConditionalSelect(Vector.LessThan(away, Vector<float>.One), within, inRim);
        }
    }

    /// <summary>Whether the way in `lanes` can stay on the army's path, as nothing is in its way.</summary>
    public bool IsFree(float[] lanes)
    {
        if (_halt is not null)
            return false;
        for (var i = First; i <= _last; i++)
            if (CostsAt(i)[SideLanes] != 0 || MathF.Abs(lanes[i]) > OnLine)
                return false;
        return true;
    }

    /// <summary>
    /// Finds the cheapest way past all obstacles, and writes into `lanes` how far to the right of the path the way is at each point, in map
    /// units. The way begins `from` map units to the right of the path, or where it is cheapest if `from` is null. If `keeps` is true, the
    /// present way changes only if another one is clearly cheaper.
    /// </summary>
    public void Find(float[] lanes, float? from, bool keeps)
    {
        var count = _last - First + 1;
        var isEnd = _last == _line.Length - 1;
        for (var i = count - 1; i >= 0; i--)
        {
            var before = lanes[First + i] / Width;
            var halts = First + i >= _halt;
            var goal = halts ? _haltsAside : 0;
            var aside =
                halts || isEnd && i == count - 1 ? GoalDistanceCost
                : First + i == 0 ? StartDistanceCost
                : IsAtFord(First + i) ? FordDistanceCost
                : LineDistanceCost;
            var costs = CostsAt(First + i);
            for (var lane = 0; lane < Count; lane++)
            {
                costs[lane] += aside * MathF.Abs(lane - SideLanes - goal);
                if (keeps)
                    costs[lane] += NewWayCost * MathF.Min(MathF.Abs(lane - SideLanes - before), SideLanes / 2);
            }
            if (i < count - 1)
                AddWayOn(costs, CostsAt(First + i + 1));
        }
        var at = from is { } beside ? SideLanes + beside / Width : FindBest();
        for (var i = 0; i < count; i++)
        {
            if (i > 0)
                at = FindNext(CostsAt(First + i), at);
            lanes[First + i] = (at - SideLanes) * Width;
        }
        for (var round = 0; round < RoundingPasses; round++)
            MarchWay.Round(lanes.AsSpan(First, count), static (one, two, three) => (one + 2 * two + three) / 4);
        // Beyond the last point that was searched, the way goes back to the path.
        for (var i = _last + 1; i < lanes.Length; i++)
            lanes[i] = lanes[i - 1] * 0.9f;
    }

    /// <summary>
    /// Returns whether the way in `lanes` leads over open land. If not, remembers which lanes are closed, and the next search avoids them.
    /// </summary>
    public bool AreOpen(float[] lanes, Func<Vector2, bool> isOpen)
    {
        var wereOpen = true;
        for (var i = First; i <= _last; i++)
        {
            // The path itself is always open, as it comes from the server.
            if (MathF.Abs(lanes[i]) < 2 * Width || isOpen(_line[i] + _right[i] * lanes[i]))
                continue;
            var lane = SideLanes + (int)(lanes[i] / Width);
            var (first, last) = _land[i];
            _land[i] = lane < SideLanes ? (Math.Max(first, lane + 1), last) : (first, Math.Min(last, lane - 1));
            wereOpen = false;
        }
        return wereOpen;
    }

    // Adds to the cost of each lane at one point the cost of the cheapest way from there to the end of the search. `next` has the sums for
    // the next point, which are already complete.
    private static void AddWayOn(Span<float> costs, ReadOnlySpan<float> next)
    {
        for (var lane = 0; lane < Count; lane++)
        {
            var least = next[lane];
            for (var aside = 1; aside <= MostChanges; aside++)
            {
                var turn = TurnCost * aside * aside;
                if (lane >= aside)
                    least = MathF.Min(least, next[lane - aside] + turn);
                if (lane + aside < Count)
                    least = MathF.Min(least, next[lane + aside] + turn);
            }
            costs[lane] += least;
        }
    }

    private static int FindNext(ReadOnlySpan<float> costs, float from)
    {
        var (best, least) = (0, float.PositiveInfinity);
        var last = Math.Min(Count - 1, from + MostChanges);
        for (var lane = Math.Max(0, (int)MathF.Ceiling(from - MostChanges)); lane <= last; lane++)
        {
            var cost = costs[lane] + TurnCost * (lane - from) * (lane - from);
            if (cost < least)
                (best, least) = (lane, cost);
        }
        return best;
    }

    private int FindBest()
    {
        var costs = CostsAt(First);
        var best = SideLanes;
        for (var lane = 0; lane < Count; lane++)
            if (costs[lane] < costs[best])
                best = lane;
        return best;
    }
}
