/*
 * Files each object by the centre of its bounds in a square cell, or in one common list if it is
 * larger than a cell. The object itself holds its list, cell and index, which `Place` and `Remove`
 * keep current so that neither has to search. `Place` must be called again when an object's bounds
 * change, or `Find` may miss it.
 */
using System.Numerics;

namespace Engine;

/// <summary>Finds the drawn objects in an area of the world without going through all of them.</summary>
internal sealed class WorldGrid
{
    private const float CellUnits = 64;

    private readonly Dictionary<(int X, int Y), List<WorldDrawn>> _cells = [];

    // Objects larger than a cell. Every search looks at them.
    private readonly List<WorldDrawn> _large = [];

    public void Place(WorldDrawn drawn)
    {
        var bounds = drawn.Bounds;
        // Negated so that a size that is not a number also counts as large.
        var large = !(bounds.Width <= CellUnits && bounds.Height <= CellUnits);
        var (x, y) = large ? default : CellOf(bounds.Centre);
        if (drawn.Cell is { } cell)
        {
            // Large objects have place (0, 0), like small ones in that cell, so the list must
            // match too.
            if (drawn.CellPlace.X == x && drawn.CellPlace.Y == y && cell == _large == large)
                return;
            Remove(drawn);
        }
        var list = _large;
        if (!large && !_cells.TryGetValue((x, y), out list!))
            _cells[(x, y)] = list = [];
        drawn.Cell = list;
        drawn.CellPlace = (x, y);
        drawn.CellIndex = list.Count;
        list.Add(drawn);
    }

    public void Remove(WorldDrawn drawn)
    {
        if (drawn.Cell is not { } cell)
            return;
        // The last object fills the gap, so nothing else shifts, but the order changes. A last
        // object just replaces itself.
        var last = cell[^1];
        cell[drawn.CellIndex] = last;
        last.CellIndex = drawn.CellIndex;
        cell.RemoveAt(cell.Count - 1);
        drawn.Cell = null;
    }

    /// <summary>
    /// `tell` must not add or remove objects: changing a list during its loop throws.
    /// </summary>
    public void Each(Action<WorldDrawn> tell)
    {
        foreach (var drawn in _large)
            tell(drawn);
        foreach (var cell in _cells.Values)
        foreach (var drawn in cell)
            tell(drawn);
    }

    public void Find(Area area, Action<WorldDrawn> found)
    {
        Find(_large, area, found);
        // Objects are filed by their centre, so they reach up to half a cell beyond their own cell.
        var cells = CellRange.Of(area.Grown(CellUnits / 2), CellUnits);
        // Emptied cells stay in `_cells` and count here.
        if (cells.Count > _cells.Count)
        {
            foreach (var ((x, y), cell) in _cells)
                if (cells.Holds(x, y))
                    Find(cell, area, found);
            return;
        }
        for (var y = cells.Bottom; y <= cells.Top; y++)
        for (var x = cells.Left; x <= cells.Right; x++)
            if (_cells.TryGetValue((x, y), out var cell))
                Find(cell, area, found);
    }

    private static void Find(List<WorldDrawn> cell, Area area, Action<WorldDrawn> found)
    {
        foreach (var drawn in cell)
            if (drawn.Bounds.Overlaps(area))
                found(drawn);
    }

    private static (int X, int Y) CellOf(Vector2 point) => (CellRange.IndexOf(point.X / CellUnits), CellRange.IndexOf(point.Y / CellUnits));
}
