using System.Numerics;

namespace Engine;

/// <summary>
/// Finds the shapes at a point on the ground, and tells shapes when they begin or cease to touch each other. Shapes never push one another.
/// </summary>
public sealed class Areas : RuntimePart
{
    // The length of a cell's side, in world units.
    private const float CellSize = 32;

    // A shape that covers more cells is listed in `_large`, which every search looks through.
    private const int MostCells = 64;

    private readonly Dictionary<(int X, int Y), List<AreaShape>> _cells = [];
    private readonly List<AreaShape> _large = [],
        _found = [];
    private readonly List<AreaShape> _unplaced = [],
        _unchecked = [],
        _checking = [];
    private readonly List<AreaShape> _near = [];
    private int _search;

    internal static Areas Current => Runtime.Part<Areas>();

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Contacts, CheckContacts);

    /// <summary>
    /// Fills `into` with the shapes at a point, oldest first, and returns their number. `layers` are bits; a null tag finds shapes with any
    /// tag.
    /// </summary>
    public static int ShapesAt(Vector2 point, Span<AreaShape?> into, int layers = -1, string? tag = null) =>
        Current.Ask(new Area(point.X, point.Y, 0, 0), into, layers, tag, point, static (shape, point) => shape.Contains(point));

    /// <summary>Like `ShapesAt`, for all shapes that a circle touches.</summary>
    public static int ShapesTouching(Vector2 centre, float radius, Span<AreaShape?> into, int layers = -1, string? tag = null) =>
        Current.Ask(
            Area.Around(centre, new Vector2(radius * 2)),
            into,
            layers,
            tag,
            (centre, radius),
            static (shape, circle) => shape.Touches(circle.centre, circle.radius)
        );

    internal void Changed(AreaShape shape)
    {
        _unplaced.Add(shape);
        _unchecked.Add(shape);
    }

    internal void Remove(AreaShape shape)
    {
        if (shape.Cells is not { } cells)
            return;
        if (cells.IsLarge)
            _large.Remove(shape);
        else
            for (var y = cells.Bottom; y <= cells.Top; y++)
            for (var x = cells.Left; x <= cells.Right; x++)
                _cells[(x, y)].Remove(shape);
        shape.Cells = null;
    }

    private int Ask<T>(Area area, Span<AreaShape?> into, int layers, string? tag, T question, Func<AreaShape, T, bool> isMeant)
    {
        PlaceChanged();
        var count = 0;
        var found = Near(area);
        for (var i = 0; i < found.Count; i++)
        {
            var shape = found[i];
            if ((layers & 1 << shape.Owner.Layer) == 0 || tag is not null && shape.Owner.Tag != tag || !isMeant(shape, question))
                continue;
            // `into` is sorted by age. When it is full, the youngest shapes are left out.
            var place = count;
            for (; place > 0 && into[place - 1]!.Id > shape.Id; place--)
                if (place < into.Length)
                    into[place] = into[place - 1];
            if (place < into.Length)
                into[place] = shape;
            if (count < into.Length)
                count++;
        }
        return count;
    }

    private List<AreaShape> Near(Area area)
    {
        _search++;
        _found.Clear();
        Take(_large);
        var cells = CellRange.Of(area, CellSize);
        if (cells.Count > _cells.Count)
        {
            foreach (var ((x, y), cell) in _cells)
                if (cells.Holds(x, y))
                    Take(cell);
            return _found;
        }
        for (var y = cells.Bottom; y <= cells.Top; y++)
        for (var x = cells.Left; x <= cells.Right; x++)
            if (_cells.TryGetValue((x, y), out var cell))
                Take(cell);
        return _found;

        void Take(List<AreaShape> shapes)
        {
            foreach (var shape in shapes)
            {
                if (shape.LastSearch == _search)
                    continue;
                shape.LastSearch = _search;
                _found.Add(shape);
            }
        }
    }

    private void PlaceChanged()
    {
        for (var i = 0; i < _unplaced.Count; i++)
        {
            var shape = _unplaced[i];
            if (!shape.Place())
                continue;
            var cells = CellRange.Of(shape.Bounds, CellSize);
            cells.IsLarge = cells.Count > MostCells;
            if (shape.Cells == cells)
                continue;
            Remove(shape);
            shape.Cells = cells;
            if (cells.IsLarge)
            {
                _large.Add(shape);
                continue;
            }
            for (var y = cells.Bottom; y <= cells.Top; y++)
            for (var x = cells.Left; x <= cells.Right; x++)
            {
                if (!_cells.TryGetValue((x, y), out var cell))
                    _cells[(x, y)] = cell = [];
                cell.Add(shape);
            }
        }
        _unplaced.Clear();
    }

    private void CheckContacts()
    {
        if (_unchecked.Count == 0)
            return;
        PlaceChanged();
        _checking.AddRange(_unchecked);
        _unchecked.Clear();
        foreach (var shape in _checking)
        {
            if (!shape.IsActive)
                continue;
            shape.LeaveThoseApart();
            // Most shapes only wait for fingers and have no contact layers. In a crowd, comparing each of them with all others would take
            // long.
            if (shape.ContactLayers == 0)
                continue;
            // Listeners may search too, which overwrites the list that `Near` returns, so it is copied.
            _near.Clear();
            _near.AddRange(Near(shape.Bounds));
            foreach (var other in _near)
                shape.Meet(other);
        }
        _checking.Clear();
    }
}
