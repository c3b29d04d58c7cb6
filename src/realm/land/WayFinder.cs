/*
 * Finds the shortest way between two places with an A* search over a square grid of open and
 * closed cells. The constructor closes the cells under each ridge and adds a node for each pass
 * that lies on one; cells have the node numbers below Cells, and pass i has Cells + i. Find first
 * tries the straight line, then turns both ends into nodes, searches and cuts needless corners.
 * Searches share the step array, the queue and the neighbour list, so one search on an instance
 * must end before the next begins.
 */
using System.Numerics;
using DataCenter;
using DataCenter.FieldSpawnSpots;

namespace Realm;

/// <summary>
/// Finds paths around the ridges, on a grid. A ridge is closed along its whole length. Each pass is an additional node, which joins the
/// open cells on both sides of its ridge.
/// </summary>
internal sealed class WayFinder
{
    /// <summary>
    /// The grid covers 400 cells of 20 units, so 8000 map units each way. Places beyond that count
    /// as the outermost cells.
    /// </summary>
    private const float CellSize = 20;
    private const int Side = 400;
    private const int Cells = Side * Side;

    // Map units from a pass to the open ground on either side of its ridge.
    private const float MouthDistance = 60;

    private readonly bool[] _closed = new bool[Cells];
    private readonly List<Pass> _passes = [];

    // All searches use this array. Each search marks its entries with its serial number, so that nothing has to be cleared.
    private readonly Step[] _steps;
    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<int> _neighbours = [];
    /// <summary>
    /// Raised before each search, so the first one has number 1 and the zeros of a new step array
    /// count as not reached.
    /// </summary>
    private int _search;

    private sealed record Pass(SpotDataNode Spot, Vector2 Place, int[] Mouths);

    /// <summary>
    /// How a search came to a node. `Reached` and `Left` are the serial numbers of the last searches that reached the node and that went on
    /// from it.
    /// </summary>
    private struct Step
    {
        public float Length;
        public int From,
            Reached,
            Left;
    }

    public WayFinder(List<RiverBed> ridges, IReadOnlyList<SpotDataNode> passes)
    {
        foreach (var ridge in ridges)
            Close(ridge);
        foreach (var spot in passes)
        {
            var place = Ground.PlaceOf(spot);
            // A pass that lies on no ridge gets no node.
            if (ridges.Find(ridge => ridge.Floods(place, 0)) is not { } crossed)
                continue;
            // The search for the nearest point begins at 1, so that there is a point before it to
            // take the ridge's direction from. A ridge that runs along (1, 0) gives across = (0,
            // 60), and the mouths are the cells 60 units to both sides.
            var nearest = Enumerable.Range(1, crossed.Points.Length - 1).MinBy(i => Vector2.Distance(crossed.Points[i], place));
            var along = Vector2.Normalize(crossed.Points[nearest] - crossed.Points[nearest - 1]);
            var across = new Vector2(-along.Y, along.X) * MouthDistance;
            _passes.Add(new Pass(spot, place, [CellAt(place + across), CellAt(place - across)]));
        }
        // Sized only now, because each accepted pass needs an entry after those of the cells.
        _steps = new Step[Cells + _passes.Count];
    }

    public List<Vector2>? Find(Vector2 from, Vector2 to, Func<SpotDataNode, bool> mayPass)
    {
        if (IsClear(from, to))
            return [from, to];
        // Null means that an end has no node or that no way joins the two nodes.
        if (NodeAt(from) is not { } start || NodeAt(to) is not { } goal || Search(start, goal, mayPass) is not { } nodes)
            return null;
        return Straighten([from, .. nodes.Select(PlaceOf), to]);
    }

    private void Close(RiverBed ridge)
    {
        // Cells this far from a point can still lie under the ridge: a width of 50 gives 25 / 20 =
        // 1.25, rounded up to 2 cells.
        var reach = (int)MathF.Ceiling(ridge.Width / 2 / CellSize);
        var looked = new HashSet<int>();
        foreach (var point in ridge.Points)
        foreach (var cell in Around(CellAt(point), reach))
            if (looked.Add(cell) && ridge.Floods(PlaceOf(cell), 0))
                _closed[cell] = true;
    }

    // Returns the node at a place; null deep in the mountains.
    private int? NodeAt(Vector2 place)
    {
        var cell = CellAt(place);
        if (!_closed[cell])
            return cell;
        // On closed ground close to a pass, the pass itself is the node. Otherwise the nearest
        // open cell among the direct neighbours is taken.
        var pass = _passes.FindIndex(one => Vector2.Distance(one.Place, place) < MouthDistance);
        if (pass >= 0)
            return Cells + pass;
        var open = Around(cell, 1).Where(one => !_closed[one]).ToList();
        return open.Count > 0 ? open.MinBy(one => Vector2.Distance(PlaceOf(one), place)) : null;
    }

    private List<int>? Search(int start, int goal, Func<SpotDataNode, bool> mayPass)
    {
        var end = PlaceOf(goal);
        _search++;
        _open.Clear();
        Reach(start, start, 0, 0);
        while (_open.TryDequeue(out var node, out _))
        {
            // The goal is checked before `isShut`, so a path may end at a pass that mayPass
            // refuses. A start on a pass is exempt as well; only passes on the way between are
            // asked about.
            if (node == goal)
                return TraceBack(start, goal);
            var isShut = node >= Cells && node != start && !mayPass(_passes[node - Cells].Spot);
            // Reach queues a node again when a shorter way to it turns up, so the same node can
            // come out several times. The first time has the shortest way, since the straight line
            // to the goal never overestimates the rest; later ones are dropped here.
            if (_steps[node].Left == _search || isShut)
                continue;
            _steps[node].Left = _search;
            LookAround(node);
            var place = PlaceOf(node);
            var length = _steps[node].Length;
            foreach (var next in _neighbours)
            {
                var there = PlaceOf(next);
                var longer = length + Vector2.Distance(place, there);
                if (_steps[next].Reached != _search || _steps[next].Length > longer)
                    Reach(next, node, longer, longer + Vector2.Distance(there, end));
            }
        }
        return null;
    }

    private void Reach(int node, int from, float length, float atLeast)
    {
        ref var step = ref _steps[node];
        step.Reached = _search;
        step.From = from;
        step.Length = length;
        _open.Enqueue(node, atLeast);
    }

    private List<int> TraceBack(int start, int goal)
    {
        List<int> nodes = [goal];
        // The start was reached from itself, and the walk back stops there. If start and goal are
        // the same node, the list has just that one.
        while (nodes[^1] != start)
            nodes.Add(_steps[nodes[^1]].From);
        nodes.Reverse();
        return nodes;
    }

    private void LookAround(int node)
    {
        _neighbours.Clear();
        if (node >= Cells)
        {
            // A pass leads only to its two mouths, not to the cells around it.
            _neighbours.AddRange(_passes[node - Cells].Mouths);
            return;
        }
        // The cell itself is listed too, but Search doesn't reach it again, because the way to it
        // gets no shorter.
        var (column, row) = (node % Side, node / Side);
        for (var x = Math.Max(column - 1, 0); x <= Math.Min(column + 1, Side - 1); x++)
        for (var y = Math.Max(row - 1, 0); y <= Math.Min(row + 1, Side - 1); y++)
            if (!_closed[x + y * Side])
                _neighbours.Add(x + y * Side);
        for (var i = 0; i < _passes.Count; i++)
            if (_passes[i].Mouths[0] == node || _passes[i].Mouths[1] == node)
                _neighbours.Add(Cells + i);
    }

    // Removes each corner of the path that a troop can cut.
    private List<Vector2> Straighten(List<Vector2> steps)
    {
        List<Vector2> way = [steps[0]];
        // A step stays only if the straight line from the last kept corner to the following step
        // meets a closed cell. Steps equal to the last corner or to the end are dropped.
        for (var i = 1; i < steps.Count - 1; i++)
            if (steps[i] != way[^1] && steps[i] != steps[^1] && !IsClear(way[^1], steps[i + 1]))
                way.Add(steps[i]);
        way.Add(steps[^1]);
        return way;
    }

    private bool IsClear(Vector2 from, Vector2 to)
    {
        // Looks are less than half a cell apart: a distance of 100 gives 11 intervals of about 9.1
        // units. The added 1 also prevents a division by zero when both places are the same.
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

    /// <summary>
    /// Numbers cells row by row: (50, 30) is column 2, row 1, so cell 402. PlaceOf turns a cell
    /// back into its centre, here (50, 30) again.
    /// </summary>
    private static int CellAt(Vector2 place) =>
        Math.Clamp((int)(place.X / CellSize), 0, Side - 1) + Math.Clamp((int)(place.Y / CellSize), 0, Side - 1) * Side;

    private Vector2 PlaceOf(int node) =>
        node >= Cells ? _passes[node - Cells].Place : new Vector2(node % Side + 0.5f, node / Side + 0.5f) * CellSize;
}
