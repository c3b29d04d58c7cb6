using System.Numerics;
using DataCenter;
using DataCenter.FieldSpawnSpots;

namespace Realm;

/// <summary>
/// Finds ways around the ridges, on a grid. A ridge is closed along its whole length; each pass is one more node, which joins the open cells
/// before its two mouths.
/// </summary>
internal sealed class WayFinder
{
    private const float CellSize = 20;
    private const int Side = 400,
        Cells = Side * Side;

    // From a pass to the open ground on either side of its ridge.
    private const float MouthDistance = 60;

    private readonly bool[] _closed = new bool[Cells];
    private readonly List<Pass> _passes = [];

    private sealed record Pass(SpotDataNode Spot, Vector2 Place, int[] Mouths);

    public WayFinder(List<RiverBed> ridges, IReadOnlyList<SpotDataNode> passes)
    {
        foreach (var ridge in ridges)
            Close(ridge);
        foreach (var spot in passes)
        {
            var place = Ground.PlaceOf(spot);
            if (ridges.Find(ridge => ridge.Floods(place, 0)) is not { } crossed)
                continue;
            var nearest = Enumerable.Range(1, crossed.Points.Length - 1).MinBy(i => Vector2.Distance(crossed.Points[i], place));
            var along = Vector2.Normalize(crossed.Points[nearest] - crossed.Points[nearest - 1]);
            var across = new Vector2(-along.Y, along.X) * MouthDistance;
            _passes.Add(new Pass(spot, place, [CellAt(place + across), CellAt(place - across)]));
        }
    }

    public List<Vector2>? Find(Vector2 from, Vector2 to, Func<SpotDataNode, bool> mayPass)
    {
        if (IsClear(from, to))
            return [from, to];
        if (NodeAt(from) is not { } start || NodeAt(to) is not { } goal || Search(start, goal, mayPass) is not { } nodes)
            return null;
        return Straighten([from, .. nodes.Select(PlaceOf), to]);
    }

    private void Close(RiverBed ridge)
    {
        var reach = (int)MathF.Ceiling(ridge.Width / 2 / CellSize);
        var looked = new HashSet<int>();
        foreach (var point in ridge.Points)
        foreach (var cell in Around(CellAt(point), reach))
            if (looked.Add(cell) && ridge.Floods(PlaceOf(cell), 0))
                _closed[cell] = true;
    }

    /// <summary>Null deep in the mountains.</summary>
    private int? NodeAt(Vector2 place)
    {
        var cell = CellAt(place);
        if (!_closed[cell])
            return cell;
        var pass = _passes.FindIndex(one => Vector2.Distance(one.Place, place) < MouthDistance);
        if (pass >= 0)
            return Cells + pass;
        var open = Around(cell, 1).Where(one => !_closed[one]).ToList();
        return open.Count > 0 ? open.MinBy(one => Vector2.Distance(PlaceOf(one), place)) : null;
    }

    private List<int>? Search(int start, int goal, Func<SpotDataNode, bool> mayPass)
    {
        var end = PlaceOf(goal);
        var reached = new Dictionary<int, (float Length, int From)> { [start] = (0, start) };
        var done = new HashSet<int>();
        var open = new PriorityQueue<int, float>([(start, 0)]);
        while (open.TryDequeue(out var node, out _))
        {
            if (node == goal)
                return TraceBack(reached, start, goal);
            var isShut = node >= Cells && node != start && !mayPass(_passes[node - Cells].Spot);
            if (!done.Add(node) || isShut)
                continue;
            foreach (var next in NeighboursOf(node))
            {
                var length = reached[node].Length + Vector2.Distance(PlaceOf(node), PlaceOf(next));
                if (reached.TryGetValue(next, out var known) && known.Length <= length)
                    continue;
                reached[next] = (length, node);
                open.Enqueue(next, length + Vector2.Distance(PlaceOf(next), end));
            }
        }
        return null;
    }

    private static List<int> TraceBack(Dictionary<int, (float Length, int From)> reached, int start, int goal)
    {
        List<int> nodes = [goal];
        while (nodes[^1] != start)
            nodes.Add(reached[nodes[^1]].From);
        nodes.Reverse();
        return nodes;
    }

    private IEnumerable<int> NeighboursOf(int node)
    {
        if (node >= Cells)
        {
            foreach (var mouth in _passes[node - Cells].Mouths)
                yield return mouth;
            yield break;
        }
        foreach (var cell in Around(node, 1))
            if (!_closed[cell])
                yield return cell;
        for (var i = 0; i < _passes.Count; i++)
            if (_passes[i].Mouths[0] == node || _passes[i].Mouths[1] == node)
                yield return Cells + i;
    }

    /// <summary>Leaves out each corner that a troop can cut.</summary>
    private List<Vector2> Straighten(List<Vector2> steps)
    {
        List<Vector2> way = [steps[0]];
        for (var i = 1; i < steps.Count - 1; i++)
            if (steps[i] != way[^1] && steps[i] != steps[^1] && !IsClear(way[^1], steps[i + 1]))
                way.Add(steps[i]);
        way.Add(steps[^1]);
        return way;
    }

    private bool IsClear(Vector2 from, Vector2 to)
    {
        var looks = (int)(Vector2.Distance(from, to) / (CellSize / 2)) + 1;
        for (var i = 0; i <= looks; i++)
            if (_closed[CellAt(Vector2.Lerp(from, to, i / (float)looks))])
                return false;
        return true;
    }

    private static IEnumerable<int> Around(int cell, int reach)
    {
        for (var x = Math.Max(cell % Side - reach, 0); x <= Math.Min(cell % Side + reach, Side - 1); x++)
        for (var y = Math.Max(cell / Side - reach, 0); y <= Math.Min(cell / Side + reach, Side - 1); y++)
            yield return x + y * Side;
    }

    private static int CellAt(Vector2 place) =>
        Math.Clamp((int)(place.X / CellSize), 0, Side - 1) + Math.Clamp((int)(place.Y / CellSize), 0, Side - 1) * Side;

    private Vector2 PlaceOf(int node) =>
        node >= Cells ? _passes[node - Cells].Place : new Vector2(node % Side + 0.5f, node / Side + 0.5f) * CellSize;
}
