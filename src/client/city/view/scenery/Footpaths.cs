using System.Numerics;

namespace Verdanth;

/// <summary>The shortest paths from any door to the nearest street, over ground where nothing stands.</summary>
internal sealed class Footpaths
{
    // Length of the longest path, in cells: nobody walks a path through half the city.
    private const int MostSteps = 7;

    // For each cell, the next cell on the way to the street, and the number of steps that are left.
    private readonly Dictionary<(int X, int Y), ((int X, int Y) Next, int Steps)> _ways = [];

    public Footpaths(IEnumerable<(int X, int Y)> streets, Func<int, int, bool> isFree)
    {
        var open = new Queue<(int X, int Y)>();
        foreach (var cell in streets)
            if (_ways.TryAdd(cell, (cell, 0)))
                open.Enqueue(cell);
        while (open.TryDequeue(out var cell))
        {
            var steps = _ways[cell].Steps + 1;
            foreach (var (x, y) in StreetPlan.Steps)
            {
                var next = (X: cell.X + x, Y: cell.Y + y);
                if (steps <= MostSteps && !_ways.ContainsKey(next) && isFree(next.X, next.Y))
                {
                    _ways[next] = (cell, steps);
                    open.Enqueue(next);
                }
            }
        }
    }

    /// <summary>
    /// Returns the cells from a building's door to the first one of the street, which is included; empty when there is no path. The door is
    /// in one of the two walls that the player sees.
    /// </summary>
    public List<(int X, int Y)> From(GridPosition building)
    {
        var middle = (building.Size - 1) / 2f;
        (int X, int Y)? door = null;
        var least = float.MaxValue;
        for (var i = 0; i < building.Size; i++)
            foreach (var cell in new[] { (building.X - 1, building.Y + i), (building.X + i, building.Y - 1) })
            {
                // The door is as near to the middle of the house's wall as a short path allows.
                if (!_ways.TryGetValue(cell, out var way) || way.Steps + MathF.Abs(i - middle) >= least)
                    continue;
                (door, least) = (cell, way.Steps + MathF.Abs(i - middle));
            }
        var path = new List<(int X, int Y)>();
        for (var next = door; next is { } cell; next = _ways[cell].Steps == 0 ? null : _ways[cell].Next)
            path.Add(cell);
        return path;
    }
}
