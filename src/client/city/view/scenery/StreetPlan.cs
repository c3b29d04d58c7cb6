using System.Numerics;

namespace Verdanth;

/// <summary>
/// The streets from a city's four gates to its middle, as straight as what stands there allows. A street is two cells wide if there is room
/// for that all the way, and otherwise one.
/// </summary>
public sealed class StreetPlan
{
    /// <summary>Cells from the city's middle to the edge of the paved square around the temple.</summary>
    public const int SquareHalf = 3;

    // Cost of a step on the straight line from the gate to the middle.
    private const int StepCost = 10;

    // Cost of a step beside the straight line to the middle. It is higher, so that a street leaves that line late and returns to it soon.
    private const int AsideCost = 13;

    // Width of a street in cells, if there is room for it all the way.
    private const int FullWidth = 2;

    /// <summary>The directions from a cell to its neighbours, which are also those from the city's middle to its gates.</summary>
    internal static readonly (int X, int Y)[] Steps = [(1, 0), (0, 1), (-1, 0), (0, -1)];

    private readonly int _half;
    private readonly Func<int, int, bool> _isFree;
    private readonly HashSet<(int X, int Y)> _cells = [];

    /// <summary>
    /// The middle line of each gate's street, from the wall inwards, in cells; empty when no way leads from the gate to the middle.
    /// </summary>
    public IReadOnlyList<Vector2[]> Ways { get; }

    /// <summary>All cells of the streets, without the square in the middle.</summary>
    public IReadOnlySet<(int X, int Y)> Cells => _cells;

    /// <summary>
    /// Plans the streets of a city with `half` cells from its middle to its wall. `isFree` tells whether a street can lie on a cell.
    /// </summary>
    public StreetPlan(int half, Func<int, int, bool> isFree)
    {
        (_half, _isFree) = (half, isFree);
        Ways = [.. Steps.Select(gate => Find(gate, FullWidth) ?? Find(gate, 1) ?? [])];
    }

    public static bool IsInSquare(int x, int y) => x is >= -SquareHalf and < SquareHalf && y is >= -SquareHalf and < SquareHalf;

    // Finds the cheapest way from a gate to the square for a street of this width; null when there is none.
    private Vector2[]? Find((int X, int Y) gate, int width)
    {
        var from = new Dictionary<(int X, int Y), (int X, int Y)>();
        var open = new PriorityQueue<((int X, int Y) Place, (int X, int Y) Before, int Cost), int>();
        foreach (var side in Enumerable.Range(-1, FullWidth + 1 - width))
        {
            var start = (X: AtWall(gate.X, side), Y: AtWall(gate.Y, side));
            if (HasRoom(start, width))
                open.Enqueue((start, start, 0), 0);
        }
        while (open.TryDequeue(out var next, out _))
        {
            if (!from.TryAdd(next.Place, next.Before))
                continue;
            if (ReachesSquare(next.Place, width))
                return Lay(next.Place, from, width);
            foreach (var (x, y) in Steps)
            {
                var place = (X: next.Place.X + x, Y: next.Place.Y + y);
                if (from.ContainsKey(place) || !HasRoom(place, width))
                    continue;
                var aside = gate.X == 0 ? place.X : place.Y;
                var cost = next.Cost + (aside == -1 || aside == 0 && width == 1 ? StepCost : AsideCost);
                open.Enqueue((place, next.Place, cost), cost);
            }
        }
        return null;

        int AtWall(int way, int side) =>
            way switch
            {
                > 0 => _half - width,
                < 0 => -_half,
                _ => side,
            };
    }

    private bool HasRoom((int X, int Y) place, int width)
    {
        for (var x = place.X; x < place.X + width; x++)
        for (var y = place.Y; y < place.Y + width; y++)
            if (x < -_half || y < -_half || x >= _half || y >= _half || !_isFree(x, y))
                return false;
        return true;
    }

    private static bool ReachesSquare((int X, int Y) place, int width) =>
        place.X + width > -SquareHalf && place.X < SquareHalf && place.Y + width > -SquareHalf && place.Y < SquareHalf;

    private Vector2[] Lay((int X, int Y) end, Dictionary<(int X, int Y), (int X, int Y)> from, int width)
    {
        var way = new List<Vector2>();
        for (var place = end; ; place = from[place])
        {
            way.Add(new Vector2(place.X, place.Y) + new Vector2(width / 2f));
            for (var x = place.X; x < place.X + width; x++)
            for (var y = place.Y; y < place.Y + width; y++)
                if (!IsInSquare(x, y))
                    _cells.Add((x, y));
            if (from[place] == place)
                break;
        }
        way.Reverse();
        return [.. way];
    }
}
