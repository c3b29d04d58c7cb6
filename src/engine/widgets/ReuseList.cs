using System.Numerics;

namespace Engine;

/// <summary>
/// A scroll view over any number of rows, which has objects only for those in view. It runs down, or to the right when it is horizontal.
/// Derive from it, or set `Make` and `Fill`.
/// </summary>
public class ReuseList : ScrollView
{
    // The number of unused rows that are kept of each kind.
    private const int MostSpares = 2;

    // A row counts with at least this size, so that empty rows cannot make the list ask for more and more of them.
    private const float LeastRowSize = 8;

    // When the view is this many canvas units from `_origin`, the origin is moved to the view: the larger a float is, the less exact it is.
    private const float FarOut = 4096;

    private readonly RowSizes _sizes = new();
    private readonly List<ListRow> _rows = [],
        _spare = [];

    // Where `Content` begins, in canvas units from the start of the list. 0 until the list is scrolled by more than `FarOut`.
    private double _origin;
    private float _spacing;
    private bool _placeRows,
        _mustLook;

    /// <summary>The size of a row along the list before it is first filled, in canvas units.</summary>
    public float DefaultItemSize { get; set; } = 60;

    /// <summary>Canvas units between two rows.</summary>
    public float Spacing
    {
        get => _spacing;
        set
        {
            _spacing = value;
            LookAgain();
        }
    }

    public bool DragEnabled { get; set; } = true;

    /// <summary>Makes the row for an index, with its object below `Content`.</summary>
    public Func<int, ListRow>? Make { get; set; }

    /// <summary>Fills a row with what belongs to its `Index`.</summary>
    public Action<ListRow>? Fill { get; set; }

    /// <summary>Whether a row can show this index. Only needed where rows are of several kinds.</summary>
    public Func<ListRow, int, bool>? CanShow { get; set; }

    public int Count => _sizes.Count;

    /// <summary>The rows in view, in order.</summary>
    public IReadOnlyList<ListRow> VisibleRows => _rows;

    /// <summary>False until the list has made its first rows, for code that lets these appear one by one.</summary>
    public bool HadFirstRows { get; private set; }

    protected virtual ListRow MakeRow(int index) =>
        Make?.Invoke(index) ?? throw new InvalidOperationException($"{Owner.Path} cannot make rows");

    protected virtual void FillRow(ListRow row) => Fill?.Invoke(row);

    protected virtual bool CanReuse(ListRow row, int index) => CanShow?.Invoke(row, index) ?? true;

    /// <summary>Whether what is now at this index is what the row showed before.</summary>
    protected virtual bool HasShown(ListRow row, int index) => false;

    /// <summary>Called when the row leaves the view. It may come back with another index.</summary>
    protected virtual void RecycleRow(ListRow row) { }

    /// <summary>Called when the row's object is about to be destroyed.</summary>
    protected virtual void DropRow(ListRow row) { }

    private float ViewSize => Horizontal ? View.Width : View.Height;

    // Canvas units from the start of the list to the start of the view.
    private double Distance
    {
        get => _origin + (Horizontal ? -Content!.MakeRect().Offset.X : Content!.MakeRect().Offset.Y);
        set
        {
            if (Math.Abs(value - Distance) < FarOut)
            {
                MoveContent((float)(value - Distance));
                return;
            }
            MoveContent((float)(_origin - Distance));
            _origin = value;
            _placeRows = true;
        }
    }

    private double Whole => Math.Max(0, _sizes.Total - _spacing);

    private double Hidden => Whole - ViewSize;

    /// <summary>
    /// The rectangle that the rows would take if there were objects for all of them. What is very far from the view is left out.
    /// </summary>
    protected override Area ContentArea
    {
        get
        {
            var view = View.Local;
            var before = (float)Math.Min(Distance, FarOut * 4);
            var after = (float)Math.Min(Hidden - Distance, FarOut * 4);
            return Horizontal
                ? new Area(view.X - before, view.Y, before + view.Width + after, view.Height)
                : new Area(view.X, view.Y - after, view.Width, before + view.Height + after);
        }
    }

    public override Vector2 Place
    {
        get => PlaceAt(Distance);
        set
        {
            Velocity = Vector2.Zero;
            Distance = Math.Max(0, Hidden) * Math.Clamp(Horizontal ? value.X : 1 - value.Y, 0, 1);
            _mustLook = true;
        }
    }

    private protected override Vector2 PlaceOf(SceneObject child)
    {
        var centre = View.FromScreen(child.MakeRect().OnScreen.Centre) - View.Local.Centre;
        return PlaceAt(Distance + (Horizontal ? centre.X : -centre.Y));
    }

    private Vector2 PlaceAt(double distance)
    {
        var part = Hidden <= 0 ? 0 : (float)Math.Clamp(distance / Hidden, 0, 1);
        return Horizontal ? new Vector2(part, 0) : new Vector2(0, 1 - part);
    }

    /// <summary>
    /// Shows this number of rows from now on, all filled anew. With `keepPlace`, the view stays where it is, as far as the new length
    /// allows.
    /// </summary>
    public void Reset(int count, bool keepPlace = false)
    {
        Velocity = Vector2.Zero;
        if (keepPlace && count > 0 && _rows is [var first, ..])
        {
            // The first row in view is kept in its place, not the distance, since the sizes of the rows before it are forgotten.
            Reset(count, Math.Min(first.Index, count - 1), first);
            Distance = Math.Clamp(Distance, 0, Math.Max(0, Hidden));
            Look();
            return;
        }
        Prepare();
        RecycleAll(count);
        _sizes.Reset(Math.Max(0, count), DefaultItemSize + _spacing);
        Distance = 0;
        Look();
    }

    /// <summary>
    /// Shows a list that has grown or shrunk at its ends. The row with this index then begins where `inPlaceOf` began, or at the start of
    /// the view.
    /// </summary>
    public void Reset(int count, int index, ListRow? inPlaceOf)
    {
        if (count <= 0)
        {
            Reset(0);
            return;
        }
        Prepare();
        var below = inPlaceOf is null ? 0 : _sizes.Start(inPlaceOf.Index) - Distance;
        RecycleAll(count);
        _sizes.Reset(count, DefaultItemSize + _spacing);
        Distance = _sizes.Start(index) - below;
        Show(0, index);
        Look();
    }

    /// <summary>Moves the view to a row at once. `part` tells where the row will be: 0 at the start of the view, 1 at its end.</summary>
    public void StartAt(int index, float part = 0)
    {
        if (Count == 0)
            return;
        index = Math.Clamp(index, 0, Count - 1);
        Velocity = Vector2.Zero;
        // Rows that are filled for the first time may turn out to have another size, so the move is repeated.
        for (var tries = 0; tries < 4; tries++)
        {
            var wanted = DistanceOf(index, part);
            if (Math.Abs(wanted - Distance) < 0.5)
                break;
            Distance = wanted;
            Look();
        }
    }

    /// <summary>Scrolls to a row within `seconds`. `part` tells where the row will be: 0 at the start of the view, 1 at its end.</summary>
    public Tween ScrollTo(int index, double seconds, float part = 0)
    {
        Velocity = Vector2.Zero;
        var from = Distance;
        return Tween.Float(Use, static () => 0f, done => Distance = from + (DistanceOf(index, part) - from) * done, 1, seconds);
    }

    private double DistanceOf(int index, float part)
    {
        index = Math.Clamp(index, 0, Math.Max(0, Count - 1));
        return Count == 0 ? 0 : Math.Clamp(_sizes.Start(index) - part * (ViewSize - (_sizes[index] - _spacing)), 0, Math.Max(0, Hidden));
    }

    /// <summary>Fills the rows in view anew.</summary>
    public void Refill()
    {
        foreach (var row in _rows)
            FillAndMeasure(row);
        LookAgain();
    }

    /// <summary>
    /// Places the rows anew at the end of the frame, and checks which are in view. Does not measure them: a row that has changed its size
    /// by itself needs `Resize`.
    /// </summary>
    public void LookAgain() => (_mustLook, _placeRows) = (true, true);

    /// <summary>
    /// Changes a row's size. Its start stays in place, or its end with `keepEnd`. When the row lies before the view, nothing in view moves.
    /// </summary>
    public void Resize(int index, float size, bool keepEnd = false)
    {
        var change = Measured(size) + _spacing - _sizes[index];
        if (change == 0)
            return;
        _sizes[index] += change;
        foreach (var row in _rows)
        {
            if (row.Index != index)
                continue;
            row.Size = size;
            SetSize(row.Root.MakeRect(), size);
        }
        if (keepEnd || _rows is [var first, ..] && index < first.Index)
            MoveContent(change);
        LookAgain();
    }

    public ListRow? RowOf(int index) => _rows.Find(row => row.Index == index);

    public override void OnBeginDrag(Finger finger)
    {
        if (DragEnabled)
            base.OnBeginDrag(finger);
    }

    protected override void OnScrolled() => Look();

    protected internal override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_mustLook)
            Look();
    }

    protected internal override void OnDestroyed()
    {
        foreach (var row in _rows)
            DropRow(row);
        foreach (var row in _spare)
            DropRow(row);
    }

    // Makes the rows fit the view: those that have left it are used again at its other end.
    private void Look()
    {
        _mustLook = false;
        if (!Content.IsAlive())
            return;
        Prepare();
        var (from, to) = (Distance, Distance + ViewSize);
        var first = _rows.Count > 0 ? _rows[0].Index : 0;
        for (var i = _rows.Count - 1; i >= 0; i--)
        {
            var row = _rows[i];
            var start = _sizes.Start(row.Index);
            if (start < to && start + _sizes[row.Index] > from)
                continue;
            Recycle(row);
            _rows.RemoveAt(i);
        }
        if (Count > 0 && ViewSize > 0)
        {
            if (_rows.Count == 0)
                Show(0, _sizes.At(Math.Max(0, from)));
            // When a row above turns out larger or smaller than assumed, the rows above it move, not those in view.
            while (_rows[0].Index > 0 && _sizes.Start(_rows[0].Index) > Distance)
                Show(0, _rows[0].Index - 1, keepEnd: true);
            while (_rows[^1].Index < Count - 1 && _sizes.Start(_rows[^1].Index + 1) < Distance + ViewSize)
                Show(_rows.Count, _rows[^1].Index + 1);
        }
        if (Math.Abs(Distance - _origin) > FarOut)
            MoveOrigin();
        if (_placeRows || _rows.Count > 0 && first != _rows[0].Index)
            PlaceRows();
        DropSpares();
        HadFirstRows |= _rows.Count > 0;
    }

    private void Show(int at, int index, bool keepEnd = false)
    {
        var row = TakeSpare(index) ?? MakeRow(index);
        row.Index = index;
        _rows.Insert(at, row);
        if (!row.Root.Active)
            row.Root.Active = true;
        Put(row);
        var before = _sizes[index];
        FillAndMeasure(row);
        if (keepEnd)
            MoveContent(_sizes[index] - before);
        _placeRows = true;
    }

    // Returns an unused row, if possible the one that showed this entry before. When the list is filled anew while a finger is on a row,
    // the finger is then still on the same entry.
    private ListRow? TakeSpare(int index)
    {
        ListRow? found = null;
        for (var i = _spare.Count - 1; i >= 0; i--)
        {
            var row = _spare[i];
            if (!row.Root.IsAlive() || !CanReuse(row, index))
                continue;
            if (found is null || row.LastIndex == index && found.LastIndex != index)
                found = row;
            if (!HasShown(row, index))
                continue;
            found = row;
            break;
        }
        if (found is not null)
            _spare.Remove(found);
        return found;
    }

    private void RecycleAll(int count)
    {
        foreach (var row in _rows)
            Recycle(row);
        _rows.Clear();
        // In a list of another length, an index may mean another entry.
        if (count != Count)
            _spare.ForEach(static row => row.LastIndex = -1);
    }

    private void Recycle(ListRow row)
    {
        RecycleRow(row);
        (row.LastIndex, row.Index) = (row.Index, -1);
        _spare.Add(row);
    }

    // Destroys unused rows, except some of each kind. These stay active, out of sight: switching them off and on at every step would take
    // longer.
    private void DropSpares()
    {
        for (var i = _spare.Count - 1; i >= 0; i--)
        {
            var row = _spare[i];
            var same = 0;
            for (var other = i + 1; other < _spare.Count; other++)
                if (Equals(_spare[other].Kind, row.Kind))
                    same++;
            if (same < MostSpares)
            {
                row.Root.MakeRect().Offset = new Vector2(-2 * View.Width, 2 * View.Height);
                continue;
            }
            _spare.RemoveAt(i);
            DropRow(row);
            if (row.Root.IsAlive())
                row.Root.DestroyNow();
        }
    }

    private void FillAndMeasure(ListRow row)
    {
        try
        {
            FillRow(row);
        }
        catch (Exception e)
        {
            Log.Exception(e, row.Root.Path);
        }
        var rect = row.Root.MakeRect();
        rect.LayoutNow();
        row.Size = Horizontal ? rect.Width : rect.Height;
        _sizes[row.Index] = Measured(row.Size) + _spacing;
    }

    private static float Measured(float size) => Math.Max(LeastRowSize, size);

    private void PlaceRows()
    {
        _placeRows = false;
        foreach (var row in _rows)
            Put(row);
    }

    // Places a row along the list, as wide as the content.
    private void Put(ListRow row)
    {
        var rect = row.Root.MakeRect();
        var at = (float)(_sizes.Start(row.Index) - _origin);
        if (Horizontal)
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.UnitY, Vector2.UnitY);
            rect.Offset = new Vector2(at, 0);
            rect.Extra = rect.Extra with { Y = 0 };
        }
        else
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.UnitY, Vector2.One, Vector2.UnitY);
            rect.Offset = new Vector2(0, -at);
            rect.Extra = rect.Extra with { X = 0 };
        }
    }

    private void SetSize(LayoutRect rect, float size) =>
        rect.Extra = Horizontal ? rect.Extra with { X = size } : rect.Extra with { Y = size };

    // Gives the content the place and size of the view. From then on, only its offset tells how far the list is scrolled.
    private void Prepare()
    {
        if (!Content.IsAlive())
            return;
        var rect = Content.MakeRect();
        if (rect.Pivot == Vector2.UnitY && rect.AnchorMin == Vector2.Zero && rect.AnchorMax == Vector2.One && rect.Extra == Vector2.Zero)
            return;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.One, Vector2.UnitY);
        rect.Extra = rect.Offset = Vector2.Zero;
        Vertical = !Horizontal;
    }

    // Moves the content along the list. A drag goes on from the new position.
    private void MoveContent(float by)
    {
        if (by == 0)
            return;
        var move = Horizontal ? new Vector2(-by, 0) : new Vector2(0, by);
        MoveBy(move);
        ContentStart += move;
    }

    private void MoveOrigin()
    {
        var by = (float)(Distance - _origin);
        _origin += by;
        MoveContent(-by);
        _placeRows = true;
    }
}
