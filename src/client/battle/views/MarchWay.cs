using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The way on which a march is drawn: its record's path, and in calm curves around all that stands there, which its `MarchLanes` find. How
/// fast he goes there is his `MarchPace`.
/// </summary>
public sealed class MarchWay
{
    // Units of the map, from one point to the next.
    private const float Stride = 4;

    // Points that it looks ahead, and of those behind a march that has just come into view.
    private const int MostAhead = 110;
    private const int MostBehind = 40;

    internal const int MostSeen = MostAhead + MostBehind;

    // Points that stay as they are when somebody on his way looks anew: he does not turn on the spot.
    private const int Kept = 2;

    // How often the path's corners are rounded.
    private const int PathsRounds = 24;

    // Points around a bridge in which the way comes onto its line and leaves it, so many units from its ends. That part becomes at most so many
    // times as long. A pass leaves less room between its rocks, unless the way is so far behind them by then.
    private const int AroundBridge = 80;
    private const int AroundPass = 50;
    private const int AroundGate = 24;
    private const float Ramp = 16;
    private const float GatesRamp = 8;
    private const float BehindRocks = 60;
    private const float MostDetour = 1.35f;

    // The cosine of the angle between a bridge and a way that would rather cross beside it.
    private const float LeastAhead = 0.3f;

    // Units of the map: whoever sets out comes onto his path within so many, or so many times as many as he is beside it, and looks for it
    // within so many before and behind his record.
    private const float ShortestCurve = 26;
    private const float Curve = 2.4f;
    private const float PathsReach = 48;

    // Units of the map: a way to a fight that is no longer leads straight to where he will stand. He walks there so many times as fast as his record at
    // most, and so much of his column's length has come out by then.
    private const float ShortWay = 60;
    private const float MostPace = 1.3f;
    private const float ShortColumn = 0.65f;

    // Of the way that he leaves free, so many times as much he walks more slowly; and of a whole way, how much that is at most.
    private const float SlowPart = 4;
    private const float MostOutside = 0.8f;

    // Lanes change by so much of what is missing a second, and after a zoom; and what he leaves free, by so many units a second at most. A smaller
    // difference than this in units is none.
    private const float Ease = 2.6f;
    private const float ShiftsEase = 7;
    private const float MostStep = 3;
    private const float SameLane = 0.6f;
    private const float Settled = 0.04f;

    private readonly List<Vector2> _path = [];
    private MarchPace _pace = new();
    private MarchLanes _lanes = new([], [], 0);

    // As the record's path leads, and from where he has set out.
    private Vector2[] _pathsLine = [],
        _line = [],
        _right = [],
        _points = [],
        _risen = [];

    // To the right of the line, in units: as found, and as drawn by now.
    private float[] _wanted = [],
        _drawn = [],
        _found = [];
    private float _stride;

    // The bridges over which it leads, and how far along the path they begin and end.
    private readonly List<(Bridge Bridge, float Begins, float Ends)> _bridges = [];

    // Units of the way that are wanted free at its start and its end, and are by now.
    private Vector2 _outside,
        _drawnOutside;

    // Where he has set out, if that is not where his path begins; and how far along the path and in how many units the way from there comes
    // onto it.
    private Vector2? _from;
    private float _startsAt,
        _curve;

    // Where he will stand in the fight to which he goes.
    private Vector2? _stand;

    private bool _isNew,
        _shifts;

    // He has just set out, and may turn anywhere.
    private bool _setsOut;

    /// <summary>As it is drawn, from where he has set out. Over a bridge it rises with its arch.</summary>
    public ReadOnlySpan<Vector2> Points =>
        (HasBridges ? _risen : _points).AsSpan(_from is null ? 0 : Math.Min((int)(_startsAt / _stride), _points.Length - 2));

    /// <summary>Where he has set out.</summary>
    public Vector2 Start => _from ?? _path[0];

    /// <summary>Where the record's path leads at first.</summary>
    public Vector2 Heading => _path[1] - _path[0];

    /// <summary>It is drawn as it was found.</summary>
    public bool IsSettled { get; private set; }

    /// <summary>He has come out of a gate shortly before his fight, and goes straight to where he will stand.</summary>
    public bool IsShort { get; private set; }

    /// <summary>Units of the map, along the record's path.</summary>
    public float Length { get; private set; }

    /// <summary>It has this path already.</summary>
    public bool Leads(IReadOnlyList<Vector2> path) => _path.SequenceEqual(path);

    /// <summary>Takes the record's path, and leads over those bridges that are close to it.</summary>
    public void Begin(IReadOnlyList<Vector2> path, IReadOnlyList<Bridge> bridges)
    {
        _path.Clear();
        _path.AddRange(path);
        Length = LengthOf(_path);
        var count = Math.Max(2, 1 + (int)MathF.Ceiling(Length / Stride));
        _stride = Length / (count - 1);
        (_line, _right, _points) = (new Vector2[count], new Vector2[count], new Vector2[count]);
        (_wanted, _drawn, _found) = (new float[count], new float[count], new float[count]);
        for (var i = 0; i < count; i++)
            _line[i] = PlaceOn(_path, i * _stride);
        _bridges.Clear();
        foreach (var bridge in bridges)
            LeadOver(bridge);
        for (var round = 0; round < PathsRounds; round++)
            Round(_line.AsSpan(), static (one, two, three) => (one + 2 * two + three) / 4);
        foreach (var (bridge, begins, ends) in _bridges)
            if (!bridge.IsGate)
                KeepOn(bridge, begins, ends);
        _risen = HasBridges ? new Vector2[count] : [];
        _lanes = new MarchLanes(_line, _right, _stride);
        foreach (var (_, begins, ends) in _bridges)
        {
            AddFord(_line[(int)(begins / _stride)]);
            AddFord(_line[(int)((begins + ends) / 2 / _stride)]);
            AddFord(_line[(int)(ends / _stride)]);
        }
        _pathsLine = [.. _line];
        _stand = null;
        _pace = new MarchPace();
        _isNew = true;
        _outside = _drawnOutside = Vector2.Zero;
        ForgetStart();
        Draw();
    }

    // As the line leads now.
    private void FindRight()
    {
        for (var i = 0; i < _line.Length; i++)
        {
            var ahead = Geometry.Direction(_line[Math.Min(i + 1, _line.Length - 1)] - _line[Math.Max(i - 1, 0)]);
            _right[i] = new Vector2(ahead.Y, -ahead.X);
        }
    }

    // Unless it does not come by, or would have to turn back.
    private void LeadOver(Bridge bridge)
    {
        var (middle, end, bank, isGate, _) = bridge;
        var ramp = isGate ? GatesRamp : Ramp;
        var crossing = 1;
        while (crossing < _line.Length && Geometry.Meet(_line[crossing - 1], _line[crossing], middle - bank, middle + bank) is null)
            crossing++;
        if (crossing == _line.Length)
            return;
        var around = isGate ? AroundPass : AroundBridge;
        var first = Math.Clamp(crossing - around / 2, 0, Math.Max(0, _line.Length - 1 - around));
        var last = Math.Min(first + around, _line.Length - 1);
        if (isGate && !(IsBehindRocks(first) && IsBehindRocks(last)))
            (first, last) = (Math.Max(first, crossing - AroundGate / 2), Math.Min(last, crossing + AroundGate / 2));
        // The way over another one stays.
        foreach (var (_, begins, ends) in _bridges)
            if (ends < crossing * _stride)
                first = Math.Max(first, (int)((ends + Ramp) / _stride));
            else
                last = Math.Min(last, (int)((begins - Ramp) / _stride));
        var (from, to) = (_line[first], _line[last]);
        var (reach, along) = (end.Length(), Geometry.Direction(end));
        if (Vector2.Dot(to - from, along) < 0)
            along = -along;
        var (before, behind) = (Vector2.Dot(middle - from, along), Vector2.Dot(to - middle, along));
        if (MathF.Min(before, behind) < reach || before + behind < LeastAhead * Vector2.Distance(from, to))
            return;
        List<Vector2> path = [.. bridge.FindWayTo(from, ramp), from];
        path.Reverse();
        var at = LengthOf(path) + Vector2.Distance(path[^1], middle);
        path.AddRange(bridge.FindWayTo(to, ramp));
        path.Add(to);
        var (length, steps) = (LengthOf(path), last - first);
        if (length > steps * _stride * MostDetour)
            return;
        for (var i = 1; i < steps; i++)
            _line[first + i] = PlaceOn(path, length * i / steps);
        var pace = steps * _stride / length;
        _bridges.Add((bridge, first * _stride + (at - reach) * pace, first * _stride + (at + reach) * pace));

        bool IsBehindRocks(int point) => MathF.Abs(bridge.Measure(_line[point]).Along) > BehindRocks;
    }

    // Rounding has cut the corners before and behind it.
    private void KeepOn(Bridge bridge, float begins, float ends)
    {
        var (reach, along) = (bridge.End.Length(), Geometry.Direction(bridge.End));
        var last = Math.Min((int)((ends + Ramp) / _stride), _line.Length - 2);
        for (var i = Math.Max(1, (int)((begins - Ramp) / _stride)); i <= last; i++)
        {
            var offset = _line[i] - bridge.Middle;
            var pull = Engine.Ease.InOutSine.Apply(Math.Clamp(1 - (offset.Length() - reach) / Ramp, 0, 1));
            _line[i] = Vector2.Lerp(_line[i], bridge.Middle + along * Vector2.Dot(offset, along), pull);
        }
    }

    /// <summary>It leads over some, or through a pass.</summary>
    public bool HasBridges => _bridges.Count > 0;

    /// <summary>Over which it leads, for who has come so far along the path and looks so far before and behind him.</summary>
    public Bridge? FindBridge(float along, float reach)
    {
        var shown = Show(along, _pace.Lag);
        foreach (var (bridge, begins, ends) in _bridges)
            if (begins - shown < reach && shown - ends < reach)
                return bridge;
        return null;
    }

    /// <summary>The path crosses a river there, and he keeps to it if he can.</summary>
    public void AddFord(Vector2 place) => _lanes.AddFord(place);

    /// <summary>Where it leads his way, he takes it.</summary>
    public void AddRoad(Way road) => _lanes.AddRoad(road);

    /// <summary>
    /// He sets out from there, however far his record has come by now: his way leads from his feet onto the path, and he gets going in a
    /// moment. Who `comesOut` has his column still behind him.
    /// </summary>
    public void SetOut(float along, Vector2 place, bool comesOut = false)
    {
        ForgetStart();
        Draw();
        if (comesOut && TakeShortWay(along, place))
            return;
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
        _outside.X = _drawnOutside.X = 0;
        var shown = Show(along, 0);
        // Shortly before his goal he has no room for a calm curve.
        _curve = MathF.Min(MathF.Max(ShortestCurve, Curve * nearest), MathF.Max(Length - _startsAt, nearest));
        _from = place;
        // Who stands beside a bridge goes to its beginning first.
        foreach (var (_, begins, ends) in _bridges)
            if (_startsAt < ends && _startsAt + _curve > begins)
            {
                _startsAt = Math.Clamp(begins - Ramp, 0, _startsAt);
                _curve = MathF.Max(begins - _startsAt, _stride);
            }
        ChangeLanes(place - PointAt(_startsAt));
        Draw();
        var missing = place - PointAt(_startsAt);
        for (var i = 0; i < _line.Length; i++)
            _line[i] += missing * PartOfStart(i);
        _setsOut = true;
        _pace.SetOut(shown - _startsAt);
        Draw();
    }

    // The path itself ends elsewhere, and he would have no room to leave it for his stand.
    private bool TakeShortWay(float along, Vector2 place)
    {
        var left = Length - along;
        if (_stand is not { } stand || HasBridges || left is < Stride or > ShortWay)
            return false;
        (_from, _startsAt, _setsOut, IsShort) = (place, along, true, true);
        var pace = MathF.Min(Vector2.Distance(place, stand) / left, MostPace) * Geometry.Direction(stand - place);
        for (var i = 0; i < _line.Length; i++)
            _line[i] = place + pace * (i * _stride - along);
        FindRight();
        Array.Clear(_wanted);
        Array.Clear(_drawn);
        _outside.X = _drawnOutside.X = 0;
        _pace.SetOut(0);
        Draw();
        return true;
    }

    // From there he finds his way past all that stands beside the path, too.
    private void ChangeLanes(Vector2 beside)
    {
        for (var i = 0; i < _drawn.Length; i++)
        {
            var lane = _drawn[i] + Vector2.Dot(beside, _right[i]) * PartOfStart(i);
            _wanted[i] = _drawn[i] = Math.Clamp(lane, -MarchLanes.Farthest, MarchLanes.Farthest);
        }
    }

    // From 1 where he has set out to 0 where he is on his path.
    private float PartOfStart(int point) => 1 - Engine.Ease.InOutSine.Apply(Math.Clamp((point * _stride - _startsAt) / _curve, 0, 1));

    /// <summary>Nobody has seen him set out: he is where his record is, and his way begins where the path does.</summary>
    public void ForgetStart()
    {
        (_from, _setsOut, IsShort) = (null, false, false);
        _pathsLine.CopyTo(_line, 0);
        FindRight();
        _pace.ForgetStart();
    }

    /// <summary>His record has gone on by so many units, and he has not set out yet.</summary>
    public void Wait(float units) => _pace.Wait(units);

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
    public Vector2 PlaceAt(float along) => PointAt(Show(along, _pace.Lag));

    /// <summary>His record has gone on by so many units, and has so many before it.</summary>
    public void GoOn(float units, float left) => _pace.GoOn(units, MathF.Max(left, Stride));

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
        // Nor does he go back from where he has set out.
        return MathF.Max(along - lag, _from is null ? MathF.Min(along, lead) : _startsAt);
    }

    private Vector2 PointAt(float along)
    {
        var part = Math.Clamp(along / MathF.Max(_stride, Geometry.SamePoint), 0, _points.Length - 1);
        var before = Math.Min((int)part, _points.Length - 2);
        return Vector2.Lerp(_points[before], _points[before + 1], part - before);
    }

    /// <summary>
    /// How much of the way he must leave free at its start or its end, so that the whole of his ground is outside of a place there.
    /// </summary>
    public float FindWayOut(Vector2 middle, Vector2 reach, bool isEnd)
    {
        for (var walked = 0f; walked < Length * MostOutside; walked += _stride)
        {
            var along = isEnd ? Length - walked : walked;
            var (way, ahead) = (middle - PointAt(along), DirectionAt(along));
            var right = new Vector2(ahead.Y, -ahead.X);
            var away = new Vector2(
                Vector2.Dot(way, right) / ((reach * right).Length() + _lanes.Half.X),
                Vector2.Dot(way, ahead) / ((reach * ahead).Length() + _lanes.Half.Y * (IsShort ? ShortColumn : 1))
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
    public Vector2 AheadAt(float along) => DirectionAt(Show(along, _pace.Lag));

    private Vector2 DirectionAt(float along) => Geometry.Direction(PointAt(along + 1.5f * _stride) - PointAt(along - 1.5f * _stride));

    /// <summary>
    /// Begins to look around from a place along the path, for somebody whose ground is half as wide and as long as `half` says. After a
    /// zoom, which changes all sizes, he also `shifts` where he is now, unless he has set out from a place of his own.
    /// </summary>
    public void Look(float along, Vector2 half, bool shifts)
    {
        _shifts = _from is null && (shifts || _isNew);
        var now = (int)(Show(along, _pace.Lag) / MathF.Max(_stride, Geometry.SamePoint));
        var first = Math.Clamp(
            _setsOut ? now
                : _shifts ? now - MostBehind
                : now + Kept,
            0,
            _line.Length - 1
        );
        _lanes.Look(first, Math.Min(_line.Length - 1, now + MostAhead), half);
    }

    /// <summary>He will fight there, beside the path's end, and halts there unless it is among the enemy's tents; null for no such place.</summary>
    public void HaltAt(Vector2? stand, bool isBeforeTents = true)
    {
        _stand = stand;
        _lanes.HaltAt(isBeforeTents && !IsShort ? stand : null);
    }

    /// <summary>Units of the way behind the place where he halts; null where that is its end.</summary>
    public float? Rest =>
        IsShort ? 0
        : _lanes.HaltsAlong is { } halt ? MathF.Max(0, Length - halt)
        : null;

    /// <summary>Something stands there; half as wide and as deep as `reach` says.</summary>
    public void Avoid(Vector2 place, Vector2 reach, float cost) => _lanes.Avoid(place, reach, cost);

    /// <summary>
    /// Somebody else has come so far on his way when this march has come so far along its path, and goes on `pace` times as fast.
    /// </summary>
    public void Avoid(float along, MarchWay other, float othersAlong, float pace, Vector2 reach, float cost) =>
        _lanes.Avoid(along, other, othersAlong, pace, reach, cost);

    /// <summary>Finds its way past all that it was told of.</summary>
    public void Find()
    {
        if (!_isNew && _lanes.IsFree(_wanted))
            return;
        Array.Copy(_wanted, _found, _found.Length);
        _lanes.Find(_found, _shifts ? null : _drawn[_lanes.First], keeps: !_isNew && !_setsOut);
        Take();
    }

    /// <summary>True when it leads over open land. Otherwise it keeps that in mind, and can be found anew.</summary>
    public bool IsOpen(Func<Vector2, bool> isOpen) => _lanes.AreOpen(_wanted, isOpen);

    private void Take()
    {
        var change = 0f;
        for (var i = 0; i < _found.Length; i++)
            change = MathF.Max(change, MathF.Abs(_found[i] - _wanted[i]));
        if (!_isNew && change < SameLane)
            return;
        (_wanted, _found) = (_found, _wanted);
        IsSettled = false;
        _isNew = false;
    }

    /// <summary>
    /// It is drawn as it was found, without a move to there. Who has been seen walks on from where he is, however far behind that is.
    /// </summary>
    public void Settle(bool hasBeenSeen = false)
    {
        Array.Copy(_wanted, _drawn, _drawn.Length);
        _drawnOutside = _outside;
        _setsOut = false;
        // Who has set out is as far behind as he is.
        if (_from is null && !hasBeenSeen)
            _pace.Settle();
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
        var step = new Vector2(_shifts ? float.PositiveInfinity : MostStep * seconds);
        _drawnOutside += Vector2.Clamp((_outside - _drawnOutside) * part, -step, step);
        IsSettled = MathF.Max(missing, Vector2.Distance(_outside, _drawnOutside)) < Settled;
        Draw();
        return true;
    }

    private void Draw()
    {
        for (var i = 0; i < _points.Length; i++)
            _points[i] = _line[i] + _right[i] * _drawn[i];
        if (HasBridges)
            Rise();
    }

    private void Rise()
    {
        _points.CopyTo(_risen, 0);
        foreach (var (bridge, begins, ends) in _bridges)
            for (var i = (int)(begins / _stride); i <= ends / _stride && i < _risen.Length; i++)
                _risen[i].Y += bridge.RiseAt(bridge.Measure(_points[i]).Along);
    }

    private static float LengthOf(List<Vector2> path)
    {
        var length = 0f;
        for (var i = 1; i < path.Count; i++)
            length += Vector2.Distance(path[i - 1], path[i]);
        return length;
    }

    private static Vector2 PlaceOn(List<Vector2> path, float along)
    {
        for (var i = 1; i < path.Count; i++)
        {
            var length = Vector2.Distance(path[i - 1], path[i]);
            if (along <= length && length > 0)
                return Vector2.Lerp(path[i - 1], path[i], along / length);
            along -= length;
        }
        return path[^1];
    }

    // The ends stay.
    internal static void Round<T>(Span<T> values, Func<T, T, T, T> blend)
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
}
