using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// The way on which a march is drawn: its record's path, and in calm curves around all that stands there. From each of its points lanes lie to
/// both sides; the way takes the one in which it steps on nothing, stays near to the path and walks as straight as it can.
/// </summary>
public sealed class MarchWay
{
    // Units of the map: from one point to the next, and from one lane to its neighbour. From point to point it comes two lanes aside at most.
    private const float Stride = 4,
        LaneWidth = 2;

    private const int LanesAside = 32,
        Lanes = 2 * LanesAside + 1,
        MostLanes = 2;

    // Points that it looks ahead, and of those behind a march that has just come into view.
    private const int MostAhead = 110,
        MostBehind = 40;

    // Points that stay as they are when somebody on his way looks anew: he does not turn on the spot.
    private const int Kept = 2;

    // What a point costs for each lane beside the path, and beside its end; for each that it has changed since the last look; and a change of the
    // lane from point to point.
    private const float BesidePath = 1,
        BesideGoal = 12,
        Fickleness = 1,
        Turn = 14,
        OffLand = 3000;

    // Around what it passes it also keeps out of a rim, which costs so much of it, if it can.
    private const float Rim = 1.3f,
        RimPart = 0.012f;

    // Units before and behind somebody on his way in which the lane is left to him: both pass each other quickly.
    private const float Notice = 16;

    // Somebody on his way around others comes at most so many times as far on the map as along his path.
    private const float MostStretch = 2;

    // How often corners are rounded: of the path, and of the lanes that were found.
    private const int PathsRounds = 24,
        LanesRounds = 10;

    // Of his pace: how much slower he walks to fall behind, and how much faster to catch up; faster still for each unit that he is behind, and as fast
    // as he must to arrive with his record.
    private const float SlowDown = 0.7f,
        CatchUp = 0.3f,
        MostCatchUp = 0.5f,
        MostHurry = 1.6f,
        CatchUpByLag = 1 / 60f;

    // Units of the map: whoever sets out gets going while his record comes so far. He comes onto his path within so many, or so many times as many as
    // he is beside it, and looks for it within so many before and behind his record.
    private const float GetsGoing = 9,
        ShortestCurve = 26,
        Curve = 2.4f,
        PathsReach = 48;

    // Of the way that he leaves free, so many times as much he walks more slowly; and of a whole way, how much that is at most.
    private const float SlowPart = 4,
        MostOutside = 0.8f;

    // Lanes change by so much of what is missing a second, and after a zoom. A smaller difference than this in units is none.
    private const float Ease = 2.6f,
        ShiftsEase = 7,
        SameLane = 0.6f,
        Settled = 0.04f;

    // Room for a point's lanes: any processor's vectors fill it.
    private const int Row = 80;

    // Of each point's lanes, one point after another.
    private static readonly float[] Costs = new float[(MostAhead + MostBehind + 2) * Row];

    // To the right of the line, in units.
    private static readonly float[] PlacesOfLanes = [.. Enumerable.Range(0, Row).Select(static lane => (lane - LanesAside) * LaneWidth)];

    private readonly List<Vector2> _path = [];
    private Vector2[] _line = [],
        _right = [],
        _points = [];

    // Of each point the first and the last lane that lie in open land, as far as anybody has found out.
    private (int First, int Last)[] _land = [];

    // To the right of the line, in units: as found, and as drawn by now.
    private float[] _wanted = [],
        _drawn = [],
        _found = [];
    private float _stride;

    // Units of the way that are wanted free at its start and its end, and are by now.
    private Vector2 _outside,
        _drawnOutside;

    // So many units he is behind his record, and is to be.
    private float _lag,
        _wantedLag;
    private Vector2 _half;

    // Where he has set out, if that is not where his path begins; and how far along the path and in how many units the way from there comes onto it.
    private Vector2? _from;
    private float _startsAt,
        _curve;

    // Of the units in which he gets going.
    private float _gone = GetsGoing;
    private int _first,
        _last;
    private bool _isNew,
        _shifts;

    // He has just set out, and may turn anywhere.
    private bool _setsOut;

    /// <summary>As it is drawn, from where he has set out.</summary>
    public ReadOnlySpan<Vector2> Points => _points.AsSpan(_from is null ? 0 : Math.Min((int)(_startsAt / _stride), _points.Length - 2));

    /// <summary>Where he has set out.</summary>
    public Vector2 Start => _from ?? _path[0];

    /// <summary>It is drawn as it was found.</summary>
    public bool IsSettled { get; private set; }

    /// <summary>Units of the map, along the record's path.</summary>
    public float Length { get; private set; }

    /// <summary>It has this path already.</summary>
    public bool Leads(IReadOnlyList<Vector2> path) => _path.SequenceEqual(path);

    /// <summary>Takes the record's path.</summary>
    public void Begin(IReadOnlyList<Vector2> path)
    {
        _path.Clear();
        _path.AddRange(path);
        Length = 0;
        for (var i = 1; i < path.Count; i++)
            Length += Vector2.Distance(path[i - 1], path[i]);
        var count = Math.Max(2, 1 + (int)MathF.Ceiling(Length / Stride));
        _stride = Length / (count - 1);
        (_line, _right, _points) = (new Vector2[count], new Vector2[count], new Vector2[count]);
        (_wanted, _drawn, _found) = (new float[count], new float[count], new float[count]);
        _land = new (int, int)[count];
        Array.Fill(_land, (0, Lanes - 1));
        for (var i = 0; i < count; i++)
            _line[i] = PlaceOnPath(i * _stride);
        for (var round = 0; round < PathsRounds; round++)
            Round(_line.AsSpan(), static (one, two, three) => (one + 2 * two + three) / 4);
        for (var i = 0; i < count; i++)
        {
            var ahead = Geometry.Direction(_line[Math.Min(i + 1, count - 1)] - _line[Math.Max(i - 1, 0)]);
            _right[i] = new Vector2(ahead.Y, -ahead.X);
        }
        _isNew = true;
        _outside = _drawnOutside = Vector2.Zero;
        _lag = _wantedLag = 0;
        ForgetStart();
        Draw();
    }

    /// <summary>
    /// He sets out from there, however far his record has come by now: his way leads from his feet onto the path, and he gets going in a moment.
    /// </summary>
    public void SetOut(float along, Vector2 place)
    {
        _from = null;
        Draw();
        var nearest = float.PositiveInfinity;
        for (var i = 0; i < _points.Length; i++)
        {
            var away = Vector2.Distance(_points[i], place);
            if (away >= nearest || MathF.Abs(i * _stride - along) > PathsReach)
                continue;
            (nearest, _startsAt) = (away, i * _stride);
        }
        if (nearest == float.PositiveInfinity)
            return;
        (_from, _curve) = (place, MathF.Max(ShortestCurve, Curve * nearest));
        ChangeLanes(place - PointAt(_startsAt));
        _setsOut = true;
        _outside.X = _drawnOutside.X = 0;
        _lag = Show(along, 0) - _startsAt;
        _gone = 0;
        Draw();
    }

    // From there he finds his way past all that stands beside the path, too.
    private void ChangeLanes(Vector2 beside)
    {
        for (var i = 0; i < _drawn.Length; i++)
        {
            var lane = _drawn[i] + Vector2.Dot(beside, _right[i]) * PartOfStart(i);
            _wanted[i] = _drawn[i] = Math.Clamp(lane, -LanesAside * LaneWidth, LanesAside * LaneWidth);
        }
    }

    // From 1 where he has set out to 0 where he is on his path.
    private float PartOfStart(int point) => 1 - Engine.Ease.InOutSine.Apply(Math.Clamp((point * _stride - _startsAt) / _curve, 0, 1));

    /// <summary>Nobody has seen him set out: he is where his record is, and his way begins where the path does.</summary>
    public void ForgetStart() => (_from, _gone, _setsOut) = (null, GetsGoing, false);

    /// <summary>His record has gone on by so many units, and he has not set out yet.</summary>
    public void Wait(float units) => _lag += units;

    /// <summary>How far along the path a place on it is.</summary>
    public float Measure(Vector2 place)
    {
        var (found, nearest, walked) = (0f, float.MaxValue, 0f);
        for (var i = 1; i < _path.Count; i++)
        {
            var (from, piece) = (_path[i - 1], _path[i] - _path[i - 1]);
            var length = piece.Length();
            var along = length > 0 ? Math.Clamp(Vector2.Dot(place - from, piece) / length, 0, length) : 0;
            var away = Vector2.DistanceSquared(place, length > 0 ? from + piece * (along / length) : from);
            if (away < nearest)
                (found, nearest) = (walked + along, away);
            walked += length;
        }
        return found;
    }

    /// <summary>Where one sees who has come so far along the path.</summary>
    public Vector2 PlaceAt(float along) => PlaceAt(along, _lag);

    /// <summary>The same, if he were so far behind.</summary>
    public Vector2 PlaceAt(float along, float lag) => PointAt(Show(along, lag));

    /// <summary>He lets others go first, and falls so far behind.</summary>
    public void FallBehind(float lag) => _wantedLag = lag;

    /// <summary>
    /// His record has gone on by so many units, and has so many before it: he walks more slowly until he is as far behind as he is to be, and later
    /// faster. Who goes nowhere stays as he is.
    /// </summary>
    public void GoOn(float units, float left)
    {
        if (units <= 0)
            return;
        _gone = MathF.Min(GetsGoing, _gone + units);
        var pace = _gone / GetsGoing;
        var hurry = MathF.Min(_lag / MathF.Max(left, Stride), MostHurry);
        var catchUp = MathF.Max(Math.Clamp(_lag * CatchUpByLag, CatchUp, MostCatchUp), hurry);
        _lag = Math.Clamp(_wantedLag, _lag - units * pace * catchUp, _lag + units * pace * SlowDown) + units * (1 - pace);
    }

    // He begins a little ahead, and walks the slower for a while; and so he does before the end.
    private float Show(float along, float lag)
    {
        var (lead, rest) = (_drawnOutside.X, _drawnOutside.Y);
        var (from, to) = (along / (SlowPart * lead), (Length - along) / (SlowPart * rest));
        if (lead > 0 && from < 1)
            along += lead * (1 - from) * (1 - from);
        if (rest > 0 && to < 1)
            along -= rest * (1 - to) * (1 - to);
        // On a short way he waits there.
        along = Math.Clamp(along, MathF.Min(lead, Length - rest), Length - rest);
        return MathF.Max(along - lag, MathF.Min(along, lead));
    }

    private Vector2 PointAt(float along)
    {
        var part = Math.Clamp(along / MathF.Max(_stride, Geometry.SamePoint), 0, _points.Length - 1);
        var before = Math.Min((int)part, _points.Length - 2);
        return Vector2.Lerp(_points[before], _points[before + 1], part - before);
    }

    /// <summary>How much of the way he must leave free at its start or its end, so that the whole of his ground is outside of a place there.</summary>
    public float FindWayOut(Vector2 middle, Vector2 reach, bool isEnd)
    {
        for (var walked = 0f; walked < Length * MostOutside; walked += _stride)
        {
            var along = isEnd ? Length - walked : walked;
            var (way, ahead) = (middle - PointAt(along), DirectionAt(along));
            var right = new Vector2(ahead.Y, -ahead.X);
            var away = new Vector2(
                Vector2.Dot(way, right) / ((reach * right).Length() + _half.X),
                Vector2.Dot(way, ahead) / ((reach * ahead).Length() + _half.Y)
            );
            if (away.LengthSquared() >= 1)
                return walked;
        }
        return Length * MostOutside;
    }

    /// <summary>So much of the way stays free before him at its start, and at its end.</summary>
    public void KeepOutside(float start, float end)
    {
        _outside = new Vector2(_from is null ? start : 0, MathF.Min(end, Length * MostOutside));
        IsSettled &= Vector2.Distance(_outside, _drawnOutside) < SameLane;
    }

    /// <summary>Where he looks there.</summary>
    public Vector2 AheadAt(float along) => DirectionAt(Show(along, _lag));

    private Vector2 DirectionAt(float along) => Geometry.Direction(PointAt(along + 1.5f * _stride) - PointAt(along - 1.5f * _stride));

    /// <summary>
    /// Begins to look around from a place along the path, for somebody whose ground is half as wide and as long as `half` says. After a zoom,
    /// which changes all sizes, he also `shifts` where he is now, unless he has set out from a place of his own.
    /// </summary>
    public void Look(float along, Vector2 half, bool shifts)
    {
        (_half, _shifts) = (half, _from is null && (shifts || _isNew));
        var now = (int)(Show(along, _lag) / MathF.Max(_stride, Geometry.SamePoint));
        _first = Math.Clamp(
            _setsOut ? now
                : _shifts ? now - MostBehind
                : now + Kept,
            0,
            _line.Length - 1
        );
        _last = Math.Min(_line.Length - 1, now + MostAhead);
        for (var i = _first; i <= _last; i++)
        {
            var costs = CostsAt(i);
            costs.Clear();
            costs[.._land[i].First].Fill(OffLand);
            costs[(_land[i].Last + 1)..].Fill(OffLand);
        }
    }

    // Of each lane.
    private Span<float> CostsAt(int point) => Costs.AsSpan((point - _first) * Row, Row);

    private static Span<Vector<float>> ByVectors(Span<float> row) => MemoryMarshal.Cast<float, Vector<float>>(row);

    /// <summary>Something stands there; half as wide and as deep as `reach` says.</summary>
    public void Avoid(Vector2 place, Vector2 reach, float cost)
    {
        var farthest = FarthestFrom(reach);
        for (var i = _first; i <= _last; i++)
        {
            // As many points as it is too far away are too far away, too.
            var missing = Vector2.Distance(place, _line[i]) - farthest;
            if (missing > 0)
                i = (int)MathF.Min(i + missing / _stride, _last);
            else
                AvoidAt(i, place, reach, 0, cost);
        }
    }

    private float FarthestFrom(Vector2 reach) => LanesAside * LaneWidth + Rim * (MathF.Max(reach.X, reach.Y) + _half.Length());

    /// <summary>
    /// Somebody else has come so far on his way when this march has come so far along its path, and goes on `pace` times as fast.
    /// </summary>
    public void Avoid(float along, MarchWay other, float othersAlong, float pace, Vector2 reach, float cost)
    {
        var farthest = FarthestFrom(reach);
        var nearer = _stride * (1 + pace * MostStretch);
        for (var i = Math.Max(_first, (int)MathF.Ceiling(along / MathF.Max(_stride, Geometry.SamePoint))); i <= _last; i++)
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
        var along = MathF.Max(0, MathF.Abs(Vector2.Dot(way, ahead)) - notice) / ((reach * ahead).Length() + _half.Y);
        if (along >= Rim)
            return;
        var wide = (reach * right).Length() + _half.X;
        var aside = Vector2.Dot(way, right);
        var room = wide * MathF.Sqrt(Rim * Rim - along * along);
        var first = Math.Max(0, (int)MathF.Ceiling((aside - room) / LaneWidth) + LanesAside);
        var last = Math.Min(Lanes - 1, (int)MathF.Floor((aside + room) / LaneWidth) + LanesAside);
        // Several lanes at a time.
        var costs = ByVectors(CostsAt(point));
        var lanes = ByVectors(PlacesOfLanes);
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

    /// <summary>Finds its way past all that it was told of.</summary>
    public void Find()
    {
        if (!_isNew && IsFree())
            return;
        var count = _last - _first + 1;
        var isEnd = _last == _line.Length - 1;
        for (var i = count - 1; i >= 0; i--)
        {
            var before = _wanted[_first + i] / LaneWidth;
            var aside = isEnd && i == count - 1 ? BesideGoal : BesidePath;
            var costs = CostsAt(_first + i);
            for (var lane = 0; lane < Lanes; lane++)
            {
                costs[lane] += aside * Math.Abs(lane - LanesAside);
                if (!_isNew && !_setsOut)
                    costs[lane] += Fickleness * MathF.Min(MathF.Abs(lane - LanesAside - before), LanesAside / 2);
            }
            if (i < count - 1)
                AddWayOn(costs, CostsAt(_first + i + 1));
        }
        Array.Copy(_wanted, _found, _found.Length);
        var at = _shifts ? FindBest() : LanesAside + _drawn[_first] / LaneWidth;
        for (var i = 0; i < count; i++)
        {
            if (i > 0)
                at = FindNext(CostsAt(_first + i), at);
            _found[_first + i] = (at - LanesAside) * LaneWidth;
        }
        for (var round = 0; round < LanesRounds; round++)
            Round(_found.AsSpan(_first, count), static (one, two, three) => (one + 2 * two + three) / 4);
        // Farther than it has looked nothing is known.
        for (var i = _last + 1; i < _found.Length; i++)
            _found[i] = _found[i - 1] * 0.9f;
        Take();
    }

    // It keeps to the path, and nothing is there.
    private bool IsFree()
    {
        for (var i = _first; i <= _last; i++)
            if (CostsAt(i)[LanesAside] != 0 || MathF.Abs(_wanted[i]) > Settled)
                return false;
        return true;
    }

    /// <summary>True when it leads over open land. Otherwise it keeps that in mind, and can be found anew.</summary>
    public bool IsOpen(Func<Vector2, bool> isOpen)
    {
        var wasOpen = true;
        for (var i = _first; i <= _last; i++)
        {
            // The record's path is always open.
            if (MathF.Abs(_wanted[i]) < 2 * LaneWidth || isOpen(_line[i] + _right[i] * _wanted[i]))
                continue;
            var lane = LanesAside + (int)(_wanted[i] / LaneWidth);
            var (first, last) = _land[i];
            _land[i] = lane < LanesAside ? (Math.Max(first, lane + 1), last) : (first, Math.Min(last, lane - 1));
            wasOpen = false;
        }
        return wasOpen;
    }

    private void Take()
    {
        var change = 0f;
        for (var i = _first; i < _found.Length; i++)
            change = MathF.Max(change, MathF.Abs(_found[i] - _wanted[i]));
        if (!_isNew && change < SameLane)
            return;
        (_wanted, _found) = (_found, _wanted);
        IsSettled = false;
        _isNew = false;
    }

    /// <summary>It is drawn as it was found, without a move to there.</summary>
    public void Settle()
    {
        Array.Copy(_wanted, _drawn, _drawn.Length);
        _drawnOutside = _outside;
        _setsOut = false;
        // Who has set out is as far behind as he is.
        if (_from is null)
            _lag = _wantedLag;
        IsSettled = true;
        Draw();
    }

    /// <summary>It moves to where it was found. False when it is there already.</summary>
    public bool Move(float seconds)
    {
        if (IsSettled)
            return false;
        var (part, missing) = (MathF.Min(1, (_shifts ? ShiftsEase : Ease) * seconds), 0f);
        for (var i = 0; i < _drawn.Length; i++)
        {
            _drawn[i] += (_wanted[i] - _drawn[i]) * part;
            missing = MathF.Max(missing, MathF.Abs(_wanted[i] - _drawn[i]));
        }
        _drawnOutside += (_outside - _drawnOutside) * part;
        IsSettled = MathF.Max(missing, Vector2.Distance(_outside, _drawnOutside)) < Settled;
        Draw();
        return true;
    }

    private void Draw()
    {
        for (var i = 0; i < _points.Length; i++)
            _points[i] = _line[i] + _right[i] * _drawn[i];
        if (_from is not { } from)
            return;
        var beside = from - PointAt(_startsAt);
        for (var i = 0; i < _points.Length && i * _stride < _startsAt + _curve; i++)
            _points[i] += beside * PartOfStart(i);
    }

    private Vector2 PlaceOnPath(float along)
    {
        for (var i = 1; i < _path.Count; i++)
        {
            var length = Vector2.Distance(_path[i - 1], _path[i]);
            if (along <= length && length > 0)
                return Vector2.Lerp(_path[i - 1], _path[i], along / length);
            along -= length;
        }
        return _path[^1];
    }

    // The ends stay.
    private static void Round<T>(Span<T> values, Func<T, T, T, T> blend)
    {
        if (values.Length < 3)
            return;
        var before = values[0];
        for (var i = 1; i < values.Length - 1; i++)
        {
            var value = values[i];
            values[i] = blend(before, value, values[i + 1]);
            before = value;
        }
    }

    // From each lane of a point the cheapest way on, by what that costs from the next point on.
    private static void AddWayOn(Span<float> costs, ReadOnlySpan<float> next)
    {
        for (var lane = 0; lane < Lanes; lane++)
        {
            var least = next[lane];
            for (var aside = 1; aside <= MostLanes; aside++)
            {
                var turn = Turn * aside * aside;
                if (lane >= aside)
                    least = MathF.Min(least, next[lane - aside] + turn);
                if (lane + aside < Lanes)
                    least = MathF.Min(least, next[lane + aside] + turn);
            }
            costs[lane] += least;
        }
    }

    private static int FindNext(ReadOnlySpan<float> costs, float from)
    {
        var (best, least) = (0, float.PositiveInfinity);
        var last = Math.Min(Lanes - 1, from + MostLanes);
        for (var lane = Math.Max(0, (int)MathF.Ceiling(from - MostLanes)); lane <= last; lane++)
        {
            var cost = costs[lane] + Turn * (lane - from) * (lane - from);
            if (cost < least)
                (best, least) = (lane, cost);
        }
        return best;
    }

    private int FindBest()
    {
        var costs = CostsAt(_first);
        var best = LanesAside;
        for (var lane = 0; lane < Lanes; lane++)
            if (costs[lane] < costs[best])
                best = lane;
        return best;
    }
}
