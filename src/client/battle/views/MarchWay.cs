using System.Numerics;

namespace Verdanth;

/// <summary>
/// The way on which a march is drawn. It follows the path from the server, but leads in calm curves around obstacles. `MarchLanes` finds
/// these curves, and `MarchPace` remembers how far the army is drawn behind its position on the server.
/// </summary>
public sealed class MarchWay
{
    // The greatest distance from one point of the way to the next, in map units.
    private const float Stride = 4;

    // How far ahead of an army its way is searched, as a number of the way's points.
    private const int MostAhead = 110;

    // When an army has just come into view, its way is searched from this many points behind it.
    private const int MostBehind = 40;

    internal const int MostSeen = MostAhead + MostBehind;

    // The points just before an army that a new search leaves as they are, so that the army does not turn on the spot.
    private const int KeptPoints = 2;

    // How many times in a row the path's corners are rounded. Each time makes them smoother.
    private const int RoundingPasses = 24;

    // To lead over a bridge, the way leaves the path for this many of its points, half of them before the bridge.
    private const int BridgePoints = 80;

    // To lead through the gate of a pass, the way leaves the path for this many of its points, half of them before the gate.
    private const int PassPoints = 50;

    // The value of `PassPoints` for a way that would otherwise leave the path, or come back to it, between the pass's rocks.
    private const int NarrowPassPoints = 24;

    // How far before and behind a bridge the way already leads in the bridge's direction, in map units.
    private const float BridgeRamp = 16;

    // How far before and behind the gate of a pass the way already leads straight through the gate, in map units.
    private const float GateRamp = 8;

    // All rocks of a pass are within this distance of its gate, in map units.
    private const float RocksReach = 60;

    // The way over a bridge is at most this many times as long as the part of the path that it replaces.
    private const float MostDetour = 1.35f;

    // The least cosine of the angle between a bridge and the path. A path at a larger angle to the bridge does not use it.
    private const float LeastBridgeCosine = 0.3f;

    // An army that sets out beside its path comes onto the path in a curve. The curve is at least this long, in map units, if there is room
    // for it.
    private const float ShortestCurve = 26;

    // The length of the curve onto the path, as a multiple of the army's distance from the path when it sets out.
    private const float Curve = 2.4f;

    // The curve onto the path begins at the path's closest point to the army. That point is searched up to this far along the path from the
    // army's position on the server, in map units.
    private const float PathSearchReach = 48;

    // If an army comes out of a gate and has at most this far to go to its fight, it marches straight to its stand, in map units.
    private const float MostShortWay = 60;

    // An army that marches straight to its stand is drawn at most this many times as fast as the server moves it.
    private const float MostPace = 1.3f;

    // An army that marches straight to its stand may arrive before its last figures have left the gate. So only this part of its length
    // must have room outside.
    private const float ShortColumnPart = 0.65f;

    // The drawn way begins and ends outside the cities and camps at the path's ends, so it is shorter than the path. To arrive on time, the
    // army marches more slowly near both ends. The slow part is this many times as long as the part that is left out.
    private const float SlowLength = 4;

    // At each end, at most this part of the path is left out where a city or camp covers it.
    private const float MostOutside = 0.8f;

    // How fast the drawn way moves to a newly found one, in map units a second for each map unit that is left.
    private const float Ease = 2.6f;

    // How fast the drawn way moves to a newly found one after a zoom, in map units a second for each map unit that is left.
    private const float ZoomEase = 7;

    // The drawn way becomes shorter or longer at each end by at most this many map units a second.
    private const float MostEndSpeed = 3;

    // A newly found way is ignored if it differs from the present one by less than this, in map units.
    private const float LeastChange = 0.6f;

    // The drawn way stops changing when it is nearer than this to the way last found, in map units.
    private const float Reached = 0.04f;

    private readonly List<Vector2> _path = [];
    private MarchPace _pace = new();
    private MarchLanes _lanes = new([], [], 0);

    // The path from the server with rounded corners, as points at equal distances.
    private Vector2[] _pathsLine = [];

    // The path's points as in `_pathsLine`, but with a curve at the beginning if the army has set out beside the path.
    private Vector2[] _line = [];

    // The direction to the right at each point of `_line`.
    private Vector2[] _right = [];

    // The way as it is drawn now.
    private Vector2[] _points = [];

    // The drawn way, raised where it leads over a bridge. Empty without bridges.
    private Vector2[] _risen = [];

    // Where the way should be at each point: how far to the right of `_line`, in map units.
    private float[] _wanted = [];

    // Where the way is drawn by now at each point: how far to the right of `_line`, in map units.
    private float[] _drawn = [];

    // Where a new search has found the way at each point: how far to the right of `_line`, in map units.
    private float[] _found = [];

    // From one point of the way to the next, in map units.
    private float _stride;

    // The bridges and gates on the way, and how far along the path each begins and ends, in map units.
    private readonly List<(Bridge Bridge, float Begins, float Ends)> _bridges = [];

    // By how much the way should be shorter than the path at its start (x) and its end (y), in map units.
    private Vector2 _outside;

    // By how much the drawn way is shorter than the path by now, at its start (x) and its end (y), in map units.
    private Vector2 _drawnOutside;

    // Where the army has set out, if that is not where its path begins; otherwise null.
    private Vector2? _from;

    // How far along the path the point is that was closest to the army when it set out, in map units. The curve onto the path begins there.
    private float _startsAt;

    // The length of the curve by which the army comes onto its path, in map units.
    private float _curve;

    // Where the army will stand in the fight to which it marches; null without one.
    private Vector2? _stand;

    // Whether no way has been found yet on the present path.
    private bool _isNew;

    // Whether the drawn way changes fast, after a zoom or for a new path.
    private bool _shifts;

    // Whether the army has just set out, and may still turn in any direction.
    private bool _setsOut;

    /// <summary>The way as it is drawn, from where the army has set out. On a bridge it rises with the bridge's arch.</summary>
    public ReadOnlySpan<Vector2> Points =>
        (HasBridges ? _risen : _points).AsSpan(_from is null ? 0 : Math.Min((int)(_startsAt / _stride), _points.Length - 2));

    /// <summary>Where the army has set out.</summary>
    public Vector2 Start => _from ?? _path[0];

    /// <summary>The direction in which the server's path begins.</summary>
    public Vector2 Heading => _path[1] - _path[0];

    /// <summary>Whether the way is already drawn as it was found.</summary>
    public bool IsSettled { get; private set; }

    /// <summary>Whether the army has come out of a gate shortly before its fight, and marches straight to its stand.</summary>
    public bool IsShort { get; private set; }

    /// <summary>The length of the server's path, in map units.</summary>
    public float Length { get; private set; }

    /// <summary>Whether the way follows this path already.</summary>
    public bool Leads(IReadOnlyList<Vector2> path) => _path.SequenceEqual(path);

    /// <summary>Begins a new way along a path from the server, over those of the `bridges` that are close to it.</summary>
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
        for (var round = 0; round < RoundingPasses; round++)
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

    // Finds the direction to the right at each point of `_line`.
    private void FindRight()
    {
        for (var i = 0; i < _line.Length; i++)
        {
            var ahead = Geometry.Direction(_line[Math.Min(i + 1, _line.Length - 1)] - _line[Math.Max(i - 1, 0)]);
            _right[i] = new Vector2(ahead.Y, -ahead.X);
        }
    }

    // Leads the path in `_line` over a bridge if the bridge is near and the path need not turn back.
    private void LeadOver(Bridge bridge)
    {
        var (middle, end, bank, isGate, _) = bridge;
        var ramp = isGate ? GateRamp : BridgeRamp;
        var crossing = 1;
        while (crossing < _line.Length && Geometry.Meet(_line[crossing - 1], _line[crossing], middle - bank, middle + bank) is null)
            crossing++;
        if (crossing == _line.Length)
            return;
        var around = isGate ? PassPoints : BridgePoints;
        var first = Math.Clamp(crossing - around / 2, 0, Math.Max(0, _line.Length - 1 - around));
        var last = Math.Min(first + around, _line.Length - 1);
        if (isGate && !(IsBehindRocks(first) && IsBehindRocks(last)))
            (first, last) = (Math.Max(first, crossing - NarrowPassPoints / 2), Math.Min(last, crossing + NarrowPassPoints / 2));
        // The parts of the path that lead over other bridges must not change.
        foreach (var (_, begins, ends) in _bridges)
            if (ends < crossing * _stride)
                first = Math.Max(first, (int)((ends + BridgeRamp) / _stride));
            else
                last = Math.Min(last, (int)((begins - BridgeRamp) / _stride));
        var (from, to) = (_line[first], _line[last]);
        var (reach, along) = (end.Length(), Geometry.Direction(end));
        if (Vector2.Dot(to - from, along) < 0)
            along = -along;
        var (before, behind) = (Vector2.Dot(middle - from, along), Vector2.Dot(to - middle, along));
        if (MathF.Min(before, behind) < reach || before + behind < LeastBridgeCosine * Vector2.Distance(from, to))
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

        bool IsBehindRocks(int point) => MathF.Abs(bridge.Measure(_line[point]).Along) > RocksReach;
    }

    // Puts the path in `_line` back onto a bridge, after the rounding has cut the corners at the bridge's ends.
    private void KeepOn(Bridge bridge, float begins, float ends)
    {
        var (reach, along) = (bridge.End.Length(), Geometry.Direction(bridge.End));
        var last = Math.Min((int)((ends + BridgeRamp) / _stride), _line.Length - 2);
        for (var i = Math.Max(1, (int)((begins - BridgeRamp) / _stride)); i <= last; i++)
        {
            var offset = _line[i] - bridge.Middle;
            var pull = Engine.Ease.InOutSine.Apply(Math.Clamp(1 - (offset.Length() - reach) / BridgeRamp, 0, 1));
            _line[i] = Vector2.Lerp(_line[i], bridge.Middle + along * Vector2.Dot(offset, along), pull);
        }
    }

    /// <summary>Whether the way leads over a bridge or through the gate of a pass.</summary>
    public bool HasBridges => _bridges.Count > 0;

    /// <summary>
    /// Returns the bridge or gate that an army is on or near; null for none. `along` is how far the server has moved the army along its
    /// path, and `reach` is how far before and behind the army's middle a bridge still counts.
    /// </summary>
    public Bridge? FindBridge(float along, float reach)
    {
        var shown = Show(along, _pace.Lag);
        foreach (var (bridge, begins, ends) in _bridges)
            if (begins - shown < reach && shown - ends < reach)
                return bridge;
        return null;
    }

    /// <summary>Adds a ford, where the path crosses a river. The way keeps to the path there if it can.</summary>
    public void AddFord(Vector2 place) => _lanes.AddFord(place);

    /// <summary>Adds a road. The army marches on it where it runs beside the army's path.</summary>
    public void AddRoad(Way road) => _lanes.AddRoad(road);

    /// <summary>
    /// Lets the army set out from `place`, even if the server has already moved it on. The way leads from there onto the path, and the army
    /// starts slowly. If `comesOut` is true, the army comes out of a gate, and marches straight to its fight if that is close.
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
            if (away >= nearest || MathF.Abs(i * _stride - along) > PathSearchReach)
                continue;
            (nearest, _startsAt) = (away, i * _stride);
        }
        if (nearest == float.PositiveInfinity)
            return;
        _outside.X = _drawnOutside.X = 0;
        var shown = Show(along, 0);
        // The curve onto the path is shorter near the goal, where there is no room for a long one.
        _curve = MathF.Min(MathF.Max(ShortestCurve, Curve * nearest), MathF.Max(Length - _startsAt, nearest));
        _from = place;
        // An army beside a bridge first goes to where the bridge begins.
        foreach (var (_, begins, ends) in _bridges)
            if (_startsAt < ends && _startsAt + _curve > begins)
            {
                _startsAt = Math.Clamp(begins - BridgeRamp, 0, _startsAt);
                _curve = MathF.Max(begins - _startsAt, _stride);
            }
        ChangeLanes(place - PointAt(_startsAt));
        Draw();
        var missing = place - PointAt(_startsAt);
        for (var i = 0; i < _line.Length; i++)
            _line[i] += missing * PartOfStart(i);
        _setsOut = true;
        _pace.SetOut(shown - _startsAt, Length - _drawnOutside.Y - _startsAt);
        Draw();
    }

    // Leads the army straight to its stand if its fight is close, since there is no room for a curve onto the path. Returns false if the
    // army has to follow its path.
    private bool TakeShortWay(float along, Vector2 place)
    {
        var left = Length - along;
        if (_stand is not { } stand || HasBridges || left is < Stride or > MostShortWay)
            return false;
        (_from, _startsAt, _setsOut, IsShort) = (place, along, true, true);
        var pace = MathF.Min(Vector2.Distance(place, stand) / left, MostPace) * Geometry.Direction(stand - place);
        for (var i = 0; i < _line.Length; i++)
            _line[i] = place + pace * (i * _stride - along);
        FindRight();
        Array.Clear(_wanted);
        Array.Clear(_drawn);
        _outside.X = _drawnOutside.X = 0;
        _pace.SetOut(0, Length - along);
        Draw();
        return true;
    }

    // Moves the beginning of the drawn way to the army. `beside` is the way from the path to the army. A new search then leads the army
    // past all obstacles.
    private void ChangeLanes(Vector2 beside)
    {
        for (var i = 0; i < _drawn.Length; i++)
        {
            var lane = _drawn[i] + Vector2.Dot(beside, _right[i]) * PartOfStart(i);
            _wanted[i] = _drawn[i] = Math.Clamp(lane, -MarchLanes.Farthest, MarchLanes.Farthest);
        }
    }

    // Returns how far a point of the way is still from the path: 1 where the army has set out, 0 where it has come onto the path.
    private float PartOfStart(int point) => 1 - Engine.Ease.InOutSine.Apply(Math.Clamp((point * _stride - _startsAt) / _curve, 0, 1));

    /// <summary>
    /// Lets the way begin where the path begins, and not where the army has set out. This is for an army that nobody has seen set out.
    /// </summary>
    public void ForgetStart()
    {
        (_from, _setsOut, IsShort) = (null, false, false);
        _pathsLine.CopyTo(_line, 0);
        FindRight();
        _pace.ForgetStart();
    }

    /// <summary>Keeps the army where it is while the server moves it on by `units`: the army has not set out yet.</summary>
    public void Wait(float units) => _pace.Wait(units);

    /// <summary>Returns how far along the path the position `place` is, in map units.</summary>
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

    /// <summary>Returns where the army is drawn when the server has moved it to `along` on the path.</summary>
    public Vector2 PlaceAt(float along) => PointAt(Show(along, _pace.Lag));

    /// <summary>
    /// Lets the army follow the server's position, which has moved on by `units` and has `left` map units still before it.
    /// </summary>
    public void GoOn(float units, float left) => _pace.GoOn(units, MathF.Max(left, Stride));

    // Returns how far along the way the army is drawn when the server has moved it to `along`. The drawn way leaves out a part of the path
    // at both ends. So the army is drawn a little ahead of its position on the server at first, and a little behind it near the end.
    private float Show(float along, float lag)
    {
        var (lead, rest) = (_drawnOutside.X, _drawnOutside.Y);
        // Other armies also ask where this one will be after its arrival.
        along = Math.Clamp(along, 0, Length);
        along += SlowDown(along, lead) - SlowDown(Length - along, rest);
        // If too much of the path is left out, the army stands where the drawn way ends.
        along = Math.Clamp(along, MathF.Min(lead, Length - rest), Length - rest);
        // The army never goes back behind where it has set out.
        return MathF.Max(along - lag, _from is null ? MathF.Min(along, lead) : _startsAt);
    }

    // Returns how far the army is drawn from its position on the server, in map units. `away` is how far that position is from an end of
    // the path, and `outside` how much of the path is left out there. On a short path the army is slow all the way, or it would stand still
    // for a while.
    private float SlowDown(float away, float outside)
    {
        var length = MathF.Min(SlowLength * outside, Length);
        return away < length ? outside * MathF.Pow(1 - away / length, Math.Clamp(length / (2 * outside), 1, 2)) : 0;
    }

    private Vector2 PointAt(float along)
    {
        var part = Math.Clamp(along / MathF.Max(_stride, Geometry.SamePoint), 0, _points.Length - 1);
        var before = Math.Min((int)part, _points.Length - 2);
        return Vector2.Lerp(_points[before], _points[before + 1], part - before);
    }

    /// <summary>
    /// Returns how much of the way must be left out at its start, or at its end, so that no part of the army stands on the place there, in
    /// map units. `middle` is the place's middle, and `reach` half its width and depth.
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
                Vector2.Dot(way, ahead) / ((reach * ahead).Length() + _lanes.Half.Y * (IsShort ? ShortColumnPart : 1))
            );
            if (away.LengthSquared() >= 1)
                return walked;
        }
        return Length * MostOutside;
    }

    /// <summary>Shortens the way by `start` at its beginning and by `end` at its end, in map units.</summary>
    public void KeepOutside(float start, float end)
    {
        _outside = new Vector2(_from is null ? start : 0, MathF.Min(end, Length * MostOutside));
        IsSettled &= Vector2.Distance(_outside, _drawnOutside) < LeastChange;
    }

    /// <summary>Returns the direction in which the army is drawn marching when the server has moved it to `along` on the path.</summary>
    public Vector2 AheadAt(float along) => DirectionAt(Show(along, _pace.Lag));

    private Vector2 DirectionAt(float along) => Geometry.Direction(PointAt(along + 1.5f * _stride) - PointAt(along - 1.5f * _stride));

    /// <summary>
    /// Begins a search for a way around obstacles, from where the army is drawn when the server has moved it to `along`. `half` is half the
    /// width and length of the army's ground. If `shifts` is true, e.g. after a zoom has changed the size of troops, the army itself may
    /// move to the side, too. An army that has set out beside its path never does.
    /// </summary>
    public void Look(float along, Vector2 half, bool shifts)
    {
        _shifts = _from is null && (shifts || _isNew);
        var now = (int)(Show(along, _pace.Lag) / MathF.Max(_stride, Geometry.SamePoint));
        var first = Math.Clamp(
            _setsOut ? now
                : _shifts ? now - MostBehind
                : now + KeptPoints,
            0,
            _line.Length - 1
        );
        _lanes.Look(first, Math.Min(_line.Length - 1, now + MostAhead), half);
    }

    /// <summary>
    /// Sets where the army will stand in its fight, beside the path's end; null without a fight. The way ends at this stand if
    /// `isBeforeTents` is true. Otherwise the stand is among the enemy's tents, and the way ends where the path ends.
    /// </summary>
    public void HaltAt(Vector2? stand, bool isBeforeTents = true)
    {
        _stand = stand;
        _lanes.HaltAt(isBeforeTents && !IsShort ? stand : null);
    }

    /// <summary>
    /// How much of the path is left beyond the point where the army halts, in map units; null when it halts at the path's end.
    /// </summary>
    public float? Rest =>
        IsShort ? 0
        : _lanes.HaltsAlong is { } halt ? MathF.Max(0, Length - halt)
        : null;

    /// <summary>Adds an obstacle at `place`. `reach` is half its width and depth.</summary>
    public void Avoid(Vector2 place, Vector2 reach, float cost) => _lanes.Avoid(place, reach, cost);

    /// <summary>
    /// Adds another army as a moving obstacle. That army is at `othersAlong` on its way when this one is at `along` on its path, and it is
    /// `pace` times as fast.
    /// </summary>
    public void Avoid(float along, MarchWay other, float othersAlong, float pace, Vector2 reach, float cost) =>
        _lanes.Avoid(along, other, othersAlong, pace, reach, cost);

    /// <summary>Finds a way past all obstacles that were added since `Look`.</summary>
    public void Find()
    {
        if (!_isNew && _lanes.IsFree(_wanted))
            return;
        Array.Copy(_wanted, _found, _found.Length);
        _lanes.Find(_found, _shifts ? null : _drawn[_lanes.First], keeps: !_isNew && !_setsOut);
        Take();
    }

    /// <summary>
    /// Returns whether the way leads over open land. If not, remembers which part is closed, and the next search avoids it.
    /// </summary>
    public bool IsOpen(Func<Vector2, bool> isOpen) => _lanes.AreOpen(_wanted, isOpen);

    private void Take()
    {
        var change = 0f;
        for (var i = 0; i < _found.Length; i++)
            change = MathF.Max(change, MathF.Abs(_found[i] - _wanted[i]));
        if (!_isNew && change < LeastChange)
            return;
        (_wanted, _found) = (_found, _wanted);
        IsSettled = false;
        _isNew = false;
    }

    /// <summary>
    /// Draws the way at once as it was found, without a gradual change. If the army has already been seen, it stays as far behind its
    /// position on the server as it is.
    /// </summary>
    public void Settle(bool hasBeenSeen = false)
    {
        Array.Copy(_wanted, _drawn, _drawn.Length);
        _drawnOutside = _outside;
        _setsOut = false;
        // An army that has been seen, or has set out beside its path, must not jump to the server's position.
        if (_from is null && !hasBeenSeen)
            _pace.Settle();
        IsSettled = true;
        Draw();
    }

    /// <summary>Moves the drawn way towards the found one. Returns false when it is there already.</summary>
    public bool Move(float seconds)
    {
        if (IsSettled)
            return false;
        var (part, missing) = (MathF.Min(1, (_shifts ? ZoomEase : Ease) * seconds), 0f);
        for (var i = 0; i < _drawn.Length; i++)
        {
            _drawn[i] += (_wanted[i] - _drawn[i]) * part;
            missing = MathF.Max(missing, MathF.Abs(_wanted[i] - _drawn[i]));
        }
        var step = new Vector2(_shifts ? float.PositiveInfinity : MostEndSpeed * seconds);
        _drawnOutside += Vector2.Clamp((_outside - _drawnOutside) * part, -step, step);
        IsSettled = MathF.Max(missing, Vector2.Distance(_outside, _drawnOutside)) < Reached;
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

    // Replaces each value by a blend of itself and the values before and after it. The first and the last value stay.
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
