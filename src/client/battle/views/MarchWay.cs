using System.Numerics;

namespace Verdanth;

/// <summary>
/// The way of a marching column past all that stands: it steps on nothing, and otherwise keeps as near to its line and walks as straight as it
/// can. So it passes between two places, or around both, whichever is less. The ground ahead is divided into lanes beside its line, and into
/// steps.
/// </summary>
public sealed class MarchWay
{
    // Units of the formation. In a step it comes two lanes aside at most.
    private const float LaneWidth = 2,
        StepLength = 4;

    private const int LanesAside = 20,
        Lanes = 2 * LanesAside + 1,
        Steps = 28,
        MostLanes = 2;

    // What a step costs in the middle of something that stands, less towards its edge, and for each lane beside the line, more where that ends;
    // and to change the lane.
    private const float OnPlace = 1000,
        AtEdge = 0.2f,
        BesideLine = 1,
        BesideGoal = 20,
        Turn = 6;

    /// <summary>Units of the formation that it looks ahead.</summary>
    public const float Length = Steps * StepLength;

    /// <summary>Units of the formation: after so many it is where `Find` says.</summary>
    public const float Stretch = 2 * StepLength;

    // By steps from here: whether something stands there, and later what the rest of the way costs from there.
    private readonly float[,] _costs = new float[Steps + 2, Lanes];
    private MarchColumn _column;
    private float _unit,
        _end;

    /// <summary>Begins anew. `unit` is the size of one of the formation on the map, and `end` how far it goes on straight.</summary>
    public void Clear(in MarchColumn column, float unit, float end)
    {
        Array.Clear(_costs);
        (_column, _unit, _end) = (column, unit, end);
    }

    /// <summary>Something stands there; half as wide and as deep as `reach` says.</summary>
    public void Add(Vector2 place, Vector2 reach)
    {
        var way = place - _column.Middle;
        var (along, aside) = (Vector2.Dot(way, _column.Ahead), Vector2.Dot(way, _column.Right));
        var deep = (reach * _column.Ahead).Length() + _column.Half.Y;
        var wide = (reach * _column.Right).Length() + _column.Half.X;
        var (step, lane) = (StepLength * _unit, LaneWidth * _unit);
        var first = Math.Max(1, (int)MathF.Ceiling((along - deep) / step));
        var last = Math.Min(Steps, (int)MathF.Floor(MathF.Min(along + deep, _end) / step));
        for (var i = first; i <= last; i++)
        {
            var ahead = (i * step - along) / deep;
            for (var j = 0; j < Lanes; j++)
            {
                var beside = ((j - LanesAside) * lane - aside) / wide;
                var part = ahead * ahead + beside * beside;
                if (part < 1)
                    _costs[i, j] += OnPlace * (1 + AtEdge - part);
            }
        }
    }

    /// <summary>How far to the right of its line it walks next. `seen` is how far it is there now; null where it may begin anywhere.</summary>
    public float Find(float? seen)
    {
        for (var step = Steps; step > 0; step--)
        {
            var aside = step * StepLength * _unit < _end ? BesideLine : BesideGoal;
            for (var lane = 0; lane < Lanes; lane++)
                _costs[step, lane] += aside * Math.Abs(lane - LanesAside) + CostOf(step + 1, FindNext(step + 1, lane), lane);
        }
        var width = LaneWidth * _unit;
        var from = seen is { } now ? Math.Clamp(LanesAside + now / width, 0, Lanes - 1) : FindBest();
        return (FindNext(2, FindNext(1, from)) - LanesAside) * width;
    }

    private int FindNext(int step, float from)
    {
        var (best, least) = (0, float.PositiveInfinity);
        var last = Math.Min(Lanes - 1, from + MostLanes);
        for (var lane = Math.Max(0, (int)MathF.Ceiling(from - MostLanes)); lane <= last; lane++)
        {
            var cost = CostOf(step, lane, from);
            if (cost < least)
                (best, least) = (lane, cost);
        }
        return best;
    }

    private float CostOf(int step, int lane, float from) => _costs[step, lane] + Turn * (lane - from) * (lane - from);

    private int FindBest()
    {
        var best = LanesAside;
        for (var lane = 0; lane < Lanes; lane++)
            if (_costs[1, lane] < _costs[1, best])
                best = lane;
        return best;
    }
}
