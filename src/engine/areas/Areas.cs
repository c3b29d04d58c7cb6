using System.Numerics;

namespace Engine;

/// <summary>
/// Answers what lies at a place on the ground, and tells shapes of their contacts. There are no forces: shapes only know whom they touch.
/// </summary>
public sealed class Areas : RuntimePart
{
    private const float Cell = 32;

    // A shape that covers more cells is asked each time.
    private const int MostCells = 64;

    private readonly Dictionary<(int X, int Y), List<AreaShape>> _cells = [];
    private readonly List<AreaShape> _large = [],
        _found = [];
    private readonly List<AreaShape> _unplaced = [],
        _unchecked = [],
        _checking = [];
    private readonly List<AreaShape> _near = [];
    private int _question;

    internal static Areas Current => Runtime.Part<Areas>();

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Contacts, CheckContacts);

    /// <summary>
    /// Fills the buffer with the shapes at a point, oldest first, and answers how many there are. Layers are bits; a tag of null asks for
    /// any.
    /// </summary>
    public static int ShapesAt(Vector2 point, Span<AreaShape?> into, int layers = -1, string? tag = null) =>
        Current.Ask(new Area(point.X, point.Y, 0, 0), into, layers, tag, point, static (shape, point) => shape.Contains(point));

    /// <summary>The same for all that a circle touches.</summary>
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
            // The oldest stay when there is no room for all.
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
        _question++;
        _found.Clear();
        Take(_large);
        var cells = CellRange.Of(area, Cell);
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
                if (shape.Question == _question)
                    continue;
                shape.Question = _question;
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
            var cells = CellRange.Of(shape.Bounds, Cell);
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
            // Most shapes are there for fingers only, and in a crowd each would look at all the others.
            if (shape.ContactLayers == 0)
                continue;
            // Listeners may ask questions of their own, so this one's answer is kept.
            _near.Clear();
            _near.AddRange(Near(shape.Bounds));
            foreach (var other in _near)
                shape.Meet(other);
        }
        _checking.Clear();
    }
}
