using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// From each point of a march's line lanes lie to both sides. He takes the one in which he steps on nothing, stays near to the line and
/// walks as straight as he can. The points have one distance from each other, and know what is to their right.
/// </summary>
internal sealed class MarchLanes
{
    // Units of the map from one lane to its neighbour. From point to point he comes two lanes aside at most.
    private const float Width = 2;
    private const int Aside = 32;
    private const int Count = 2 * Aside + 1;
    private const int MostChanges = 2;

    /// <summary>Units of the map from the line to the last lane.</summary>
    public const float Farthest = Aside * Width;

    // What a point costs for each lane beside the path, beside a ford, and beside the path's beginning and its end: an army that has just come into
    // being would else stand far from its gate, and one that fights would have to run to its stand. For each that it has changed since the last look; and
    // a change of the lane from point to point.
    private const float BesidePath = 1;
    private const float BesideFord = 12;
    private const float BesideGoal = 1000;
    private const float BesideStart = 1000;
    private const float Fickleness = 1;
    private const float Turn = 14;
    private const float OffLand = 10000;

    // Beside a road that leads his way a point costs this for each lane, up to so many; and from the second cosine on it does lead his way.
    private const float BesideRoad = 3;
    private const float MostBesideRoad = 9;
    private const float AlongRoad = 0.8f;

    // Units from the line to a road, and of its strength, from which on it counts.
    private const float RoadsReach = 26;
    private const float RoadsStrength = 0.4f;

    // He leaves a road so many points before his goal.
    private const int BeforeGoal = 16;

    // Points to each side of a ford that belong to it, and before and behind it on which he finds his way to it.
    private const int FordReach = 3;
    private const int BeforeFord = 30;

    // Around what he passes he also keeps out of a rim, which costs so much of it, if he can.
    private const float Rim = 1.3f;
    private const float RimPart = 0.012f;

    // Units before and behind somebody on his way in which the lane is left to him: both pass each other quickly.
    private const float Notice = 16;

    // Somebody on his way around others comes at most so many times as far on the map as along his path.
    private const float MostStretch = 2;

    // How often the corners of the lanes that were found are rounded.
    private const int Rounds = 10;

    // Units beside the line that are none.
    private const float Settled = 0.04f;

    // Room for a point's lanes: any processor's vectors fill it.
    private const int Row = 80;

    // Of each point's lanes, one point after another.
    private static readonly float[] Costs = new float[(MarchWay.MostSeen + 2) * Row];

    // To the right of the line, in units.
    private static readonly float[] Places = [.. Enumerable.Range(0, Row).Select(static lane => (lane - Aside) * Width)];

    private readonly Vector2[] _line,
        _right;
    private readonly float _stride;

    // Of each point the first and the last lane that lie in open land, as far as anybody has found out.
    private readonly (int First, int Last)[] _land;

    // Of each point, how far to the right a road is that leads the same way; none where there is no such road.
    private readonly float?[] _roads;

    // Points at which the path crosses a river.
    private readonly List<int> _fords = [];
    private int _last;

    // The point beside which he halts, and how many lanes from there.
    private int? _halt;
    private float _haltsAside;

    public MarchLanes(Vector2[] line, Vector2[] right, float stride)
    {
        (_line, _right, _stride) = (line, right, stride);
        _land = new (int, int)[line.Length];
        Array.Fill(_land, (0, Count - 1));
        _roads = new float?[line.Length];
    }

    /// <summary>Of the ground that he takes, half as wide and as long.</summary>
    public Vector2 Half { get; private set; }

    /// <summary>The point from which he looks around.</summary>
    public int First { get; private set; }

    /// <summary>Units along the line to where he halts; null for its end.</summary>
    public float? HaltsAlong { get; private set; }

    /// <summary>He halts there, beside the line, and leaves that lane no more; null for the line's end.</summary>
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

    /// <summary>The path crosses a river there: a ford lies on it, and does not move as he comes nearer.</summary>
    public void AddFord(Vector2 place) => _fords.Add(FindNearest(place));

    private int FindNearest(Vector2 place)
    {
        var nearest = 0;
        for (var i = 1; i < _line.Length; i++)
            if (Vector2.DistanceSquared(_line[i], place) < Vector2.DistanceSquared(_line[nearest], place))
                nearest = i;
        return nearest;
    }

    /// <summary>Where it leads his way, he takes it.</summary>
    public void AddRoad(Way road)
    {
        var (low, high) = (_line[0], _line[0]);
        foreach (var place in _line)
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        var around = Area.Between(low, high).Grown(RoadsReach);
        for (var i = 1; i < road.Places.Length - 1; i++)
            if (around.Contains(road.Places[i]) && road.Strengths[i] > RoadsStrength)
                AddRoad(road.Places[i], Geometry.Direction(road.Places[i + 1] - road.Places[i - 1]));
    }

    private void AddRoad(Vector2 place, Vector2 ahead)
    {
        for (var i = 0; i < _line.Length - BeforeGoal; i++)
        {
            var (way, right) = (place - _line[i], _right[i]);
            var missing = way.Length() - RoadsReach - Way.Spacing;
            if (missing > 0)
            {
                i = (int)MathF.Min(i + missing / MathF.Max(_stride, Geometry.SamePoint), _line.Length);
                continue;
            }
            var (along, aside) = (Vector2.Dot(way, new Vector2(-right.Y, right.X)), Vector2.Dot(way, right));
            var leadsThere =
                MathF.Abs(along) <= Way.Spacing / 2 && MathF.Abs(Vector2.Dot(ahead, right)) < MathF.Sqrt(1 - AlongRoad * AlongRoad);
            if (leadsThere && MathF.Abs(aside) < MathF.Min(RoadsReach, MathF.Abs(_roads[i] ?? RoadsReach)))
                _roads[i] = aside;
        }
    }

    private bool IsAtFord(int point)
    {
        foreach (var ford in _fords)
            if (Math.Abs(point - ford) <= FordReach)
                return true;
        return false;
    }

    /// <summary>Begins to look around, from one point to another one.</summary>
    public void Look(int first, int last, Vector2 half)
    {
        // What stands shortly before a river he goes around once he sees the other bank, too.
        foreach (var ford in _fords)
            if (last < _line.Length - 1 && Math.Abs(last - ford) < BeforeFord)
                last = Math.Max(first, ford - BeforeFord);
        (First, _last, Half) = (first, last, half);
        for (var i = First; i <= _last; i++)
        {
            var costs = CostsAt(i);
            costs.Clear();
            costs[.._land[i].First].Fill(OffLand);
            costs[(_land[i].Last + 1)..].Fill(OffLand);
            if (_roads[i] is { } road)
                for (var lane = 0; lane < Count; lane++)
                    costs[lane] += BesideRoad * MathF.Min(MathF.Abs(lane - Aside - road / Width), MostBesideRoad);
        }
    }

    // Of each lane.
    private Span<float> CostsAt(int point) => Costs.AsSpan((point - First) * Row, Row);

    private static Span<Vector<float>> ByVectors(Span<float> row) => MemoryMarshal.Cast<float, Vector<float>>(row);

    /// <summary>Something stands there; half as wide and as deep as `reach` says.</summary>
    public void Avoid(Vector2 place, Vector2 reach, float cost)
    {
        var farthest = FarthestFrom(reach);
        for (var i = First; i <= _last; i++)
        {
            // As many points as it is too far away are too far away, too.
            var missing = Vector2.Distance(place, _line[i]) - farthest;
            if (missing > 0)
                i = (int)MathF.Min(i + missing / _stride, _last);
            else
                AvoidAt(i, place, reach, 0, cost);
        }
    }

    private float FarthestFrom(Vector2 reach) => Farthest + Rim * (MathF.Max(reach.X, reach.Y) + Half.Length());

    /// <summary>
    /// Somebody else has come so far on his way when this march has come so far along its path, and goes on `pace` times as fast.
    /// </summary>
    public void Avoid(float along, MarchWay other, float othersAlong, float pace, Vector2 reach, float cost)
    {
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
        var first = Math.Max(0, (int)MathF.Ceiling((aside - room) / Width) + Aside);
        var last = Math.Min(Count - 1, (int)MathF.Floor((aside + room) / Width) + Aside);
        // Several lanes at a time.
        var costs = ByVectors(CostsAt(point));
        var lanes = ByVectors(Places);
        for (var i = first / Vector<float>.Count; i <= last / Vector<float>.Count; i++)
        {
            var beside = (lanes[i] - new Vector<float>(aside)) / wide;
            var away = Vector.SquareRoot(new Vector<float>(along * along) + beside * beside);
            // Where there is no room it keeps to the middle between both.
            var within = (new Vector<float>(1.5f) - away) * cost;
            var inRim = Vector.Max(Vector<float>.Zero, (new Vector<float>(Rim) - away) * (cost * RimPart) / (Rim - 1));
            costs[i] += Vector.ConditionalSelect(Vector.LessThan(away, Vector<float>.One), within, inRim);
        }
    }

    /// <summary>He keeps to the line, and nothing is there.</summary>
    public bool IsFree(float[] lanes)
    {
        if (_halt is not null)
            return false;
        for (var i = First; i <= _last; i++)
            if (CostsAt(i)[Aside] != 0 || MathF.Abs(lanes[i]) > Settled)
                return false;
        return true;
    }

    /// <summary>
    /// Finds the way past all that he was told of, in units to the right of the line. Without a lane from which he begins he takes the best
    /// one; who `keeps` his lanes changes them only for a reason.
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
                halts || isEnd && i == count - 1 ? BesideGoal
                : First + i == 0 ? BesideStart
                : IsAtFord(First + i) ? BesideFord
                : BesidePath;
            var costs = CostsAt(First + i);
            for (var lane = 0; lane < Count; lane++)
            {
                costs[lane] += aside * MathF.Abs(lane - Aside - goal);
                if (keeps)
                    costs[lane] += Fickleness * MathF.Min(MathF.Abs(lane - Aside - before), Aside / 2);
            }
            if (i < count - 1)
                AddWayOn(costs, CostsAt(First + i + 1));
        }
        var at = from is { } beside ? Aside + beside / Width : FindBest();
        for (var i = 0; i < count; i++)
        {
            if (i > 0)
                at = FindNext(CostsAt(First + i), at);
            lanes[First + i] = (at - Aside) * Width;
        }
        for (var round = 0; round < Rounds; round++)
            MarchWay.Round(lanes.AsSpan(First, count), static (one, two, three) => (one + 2 * two + three) / 4);
        // Farther than he has looked nothing is known.
        for (var i = _last + 1; i < lanes.Length; i++)
            lanes[i] = lanes[i - 1] * 0.9f;
    }

    /// <summary>True when these lead over open land. Otherwise it is kept in mind, and they can be found anew.</summary>
    public bool AreOpen(float[] lanes, Func<Vector2, bool> isOpen)
    {
        var wereOpen = true;
        for (var i = First; i <= _last; i++)
        {
            // The record's path is always open.
            if (MathF.Abs(lanes[i]) < 2 * Width || isOpen(_line[i] + _right[i] * lanes[i]))
                continue;
            var lane = Aside + (int)(lanes[i] / Width);
            var (first, last) = _land[i];
            _land[i] = lane < Aside ? (Math.Max(first, lane + 1), last) : (first, Math.Min(last, lane - 1));
            wereOpen = false;
        }
        return wereOpen;
    }

    // From each lane of a point the cheapest way on, by what that costs from the next point on.
    private static void AddWayOn(Span<float> costs, ReadOnlySpan<float> next)
    {
        for (var lane = 0; lane < Count; lane++)
        {
            var least = next[lane];
            for (var aside = 1; aside <= MostChanges; aside++)
            {
                var turn = Turn * aside * aside;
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
            var cost = costs[lane] + Turn * (lane - from) * (lane - from);
            if (cost < least)
                (best, least) = (lane, cost);
        }
        return best;
    }

    private int FindBest()
    {
        var costs = CostsAt(First);
        var best = Aside;
        for (var lane = 0; lane < Count; lane++)
            if (costs[lane] < costs[best])
                best = lane;
        return best;
    }
}
