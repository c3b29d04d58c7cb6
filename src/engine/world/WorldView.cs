using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How close the camera is to the world.</summary>
public enum ViewMode
{
    City,
    Field,
    FarField,
    Strategic,
}

/// <summary>Draws the objects in the world in their order, and holds the light and the lens that they share.</summary>
public sealed class WorldView : RuntimePart, IDrawnCrowd
{
    // Objects are gathered up to this fraction of the view's longer side beyond the view, so that a moving view seldom has to gather again.
    private const float GatherMargin = 0.15f;

    // Corners after which a software renderer paints a list of the whole view and empties it. A longer list would need new memory, and
    // filling that takes longer than drawing.
    private const int MaxCornersInSoftware = 1 << 14;

    private static readonly Color Torchlight = new(0.66f, 0.62f, 0.52f);

    private readonly List<Lens> _lenses = [];
    private readonly List<WorldDrawn> _changed = [];
    private readonly WorldGrid _grid = new();
    private readonly List<Entry> _shown = [];
    private readonly Action<WorldDrawn> _show;
    private Area _gathered;
    private Color _ambient = Color.White;
    private float _glow;
    private bool _gather = true,
        _order;
    private Lens? _lens;
    private (WorldOrder From, Func<Area, bool> Hides)? _cover;
    private ClipSpace _space;
    private Area _inView;
    private int _next;
    private WorldOrder? _still,
        _firm;
    private StillWorld _stillWorld = new();
    private WorldSheet? _sheet;
    private (StillWorld? Picture, bool IsReady) _sheetPicture;
    private FormerWorld? _former;
    private bool _isFormerDue;

    private readonly record struct Entry(WorldOrder Order, WorldDrawn Drawn, int Showing) : IComparable<Entry>
    {
        // An object that left the view and came back has a newer entry.
        public bool IsShown => Drawn.IsShown && Drawn.Showing == Showing;

        public int CompareTo(Entry other) => Order.CompareTo(other.Order);
    }

    public WorldView() => _show = Show;

    public static WorldView Current => Runtime.Part<WorldView>();

    /// <summary>Light of the hour. The colours of all lit objects are multiplied by it.</summary>
    public Color Ambient
    {
        get => _ambient;
        set
        {
            if (_ambient == value)
                return;
            _ambient = value;
            Light++;
        }
    }

    /// <summary>Light for objects that keep their own colour by night: earth, wheat, and troops with their torches.</summary>
    public Color WarmAmbient => Color.Mix(_ambient, Torchlight, Night);

    /// <summary>How much night it is, from 0 to 1. In the evening, when lamps are half lit, it is still 0.</summary>
    public float Night => MathF.Max(2 * _glow - 1, 0);

    /// <summary>How much evening it is, from 0 to 1. The sun is low then, and lights one side of things.</summary>
    public float Evening => MathF.Min(2 * _glow, 1) - Night;

    /// <summary>How strongly lamps and windows shine, from 0 to 1.</summary>
    public float Glow
    {
        get => _glow;
        set
        {
            if (_glow == value)
                return;
            _glow = value;
            Light++;
        }
    }

    public ViewMode Mode { get; set; }

    /// <summary>The lens that shows the world; null without one.</summary>
    public Lens? Lens
    {
        get
        {
            foreach (var lens in _lenses)
                if (lens is { Draws: true, OfScreen: false })
                    return lens;
            return null;
        }
    }

    /// <summary>
    /// Leaves out objects that something solid covers, such as closed clouds. `layer` is that of the cover, and `hides` tells whether it
    /// hides a part of the ground completely. Dispose the result to remove the cover.
    /// </summary>
    public IDisposable Cover(string layer, Func<Area, bool> hides)
    {
        _cover = (new WorldOrder(SortingLayers.Named(layer), int.MinValue), hides);
        return R3.Disposable.Create(() => _cover = null);
    }

    /// <summary>
    /// The topmost layer, and the topmost order in it, whose objects hardly ever move: the ground of a city, or all of the land seen from
    /// far above. All objects up to there are drawn into one picture, which is reused. Those up to the order `Firm` also keep their size on
    /// the ground during a zoom, so that a picture of them can be reused then too. Null for no picture.
    /// </summary>
    public (string Layer, int Order, int? Firm)? StillUpTo
    {
        set
        {
            WorldOrder? end = value is { } last ? new WorldOrder(SortingLayers.Named(last.Layer), last.Order) : null;
            _firm = value is { Firm: { } firm } ? new WorldOrder(SortingLayers.Named(value.Value.Layer), firm) : null;
            if (end.Equals(_still))
                return;
            _still = end;
            _stillWorld.Forget();
        }
    }

    /// <summary>Lays clouds over the land, until they are disposed or replaced.</summary>
    public WorldSheet Lay(WorldSheet sheet)
    {
        _sheet = sheet;
        return sheet;
    }

    /// <summary>
    /// Lets the present look of the world fade out over the next one. Must be called right before the look changes at once, as between two
    /// levels of the zoom. Canvases up to an order in a layer fade with it.
    /// </summary>
    /// <param name="isNearing">Whether the camera comes nearer during the change.</param>
    /// <param name="isAwaited">Returns true while the new look is not ready yet.</param>
    public void FadeLook(string layer, int order, bool isNearing, Func<bool> isAwaited)
    {
        // While an earlier picture still fades out, no other is made. That picture fits when the world changes back to its look.
        if (_former is { IsGone: false } || _lens is not { IsDead: false } lens || !Runtime.Current.Host.Paints)
            return;
        // The picture that fades out takes over the texture of `_stillWorld`, since making a new one would hold up this frame.
        var former = new FormerWorld(_stillWorld, new WorldOrder(SortingLayers.Named(layer), order), isNearing, isAwaited);
        _stillWorld = new StillWorld();
        var list = former.Begin(lens, out var space);
        _sheet?.LayOver(former.Ground);
        var most = Runtime.Current.Host.IsSoftware ? MaxCornersInSoftware : int.MaxValue;
        var next = Draw(list, 0, former.Last, former.Ground, space, most);
        while (list.VertexCount >= most)
        {
            former.GoOn();
            next = Draw(list, next, former.Last, former.Ground, space, most);
        }
        former.End();
        _former?.Dispose();
        _former = former;
    }

    /// <summary>
    /// Repaints the picture of all that stands still. Must be called when `Cover` begins to hide other objects than before, or when the
    /// lens begins to leave out others.
    /// </summary>
    public void ChangeCover() => _stillWorld.Alter(_stillWorld.Ground);

    /// <summary>Number of objects gathered for the last frame.</summary>
    public int Shown => _shown.Count;

    /// <summary>A number that changes with the light of the hour. Objects then compute their lit colours anew.</summary>
    internal int Light { get; private set; }

    /// <summary>True from this frame's layout on: a change of the view then counts for the next frame.</summary>
    internal bool IsLate { get; private set; }

    protected internal override void Begin(Runtime runtime)
    {
        Drawing.Current.Crowd = this;
        runtime.At(
            FrameStep.Poll,
            () =>
            {
                IsLate = false;
                // Changes are left over when the last frame was not drawn.
                TakeChanges();
            }
        );
        runtime.At(
            FrameStep.Layout,
            () =>
            {
                foreach (var lens in _lenses)
                    lens.Refresh();
                IsLate = true;
            }
        );
    }

    internal void Add(Lens lens) => _lenses.Add(lens);

    internal void Remove(Lens lens) => _lenses.Remove(lens);

    internal void Add(WorldDrawn drawn) => drawn.Change();

    internal void Remove(WorldDrawn drawn)
    {
        _grid.Remove(drawn);
        Alter(drawn);
        if (drawn.IsShown)
            _order = true;
        drawn.IsShown = false;
    }

    internal void Changed(WorldDrawn drawn) => _changed.Add(drawn);

    /// <summary>Repaints the object's place in the picture of all that stands still, since the object looks different now.</summary>
    internal void Alter(WorldDrawn drawn)
    {
        if (Pictured is { } end && drawn.IsShown && drawn.Order.ComesUpTo(end))
            _stillWorld.Alter(drawn.Bounds);
    }

    /// <summary>Measures all objects again, after sprites have changed.</summary>
    internal void MeasureAll() => _grid.Each(static drawn => drawn.Change());

    void IDrawnCrowd.Begin()
    {
        _next = 0;
        _lens = Lens;
        _sheetPicture = default;
        if (_sheet is { IsOver: false } && _lens is not null)
            _sheetPicture = (_sheet.Follow(_lens, out var isReady), isReady);
        TakeChanges();
        if (_lens is null || _former is { IsOver: true })
        {
            _former?.Dispose();
            _former = null;
        }
        _isFormerDue = _former is not null;
        if (_lens is null)
        {
            _next = _shown.Count;
            return;
        }
        _space = new ClipSpace(_lens);
        _inView = _lens.GroundInView();
        Gather(_inView);
        if (_order)
            Order();
    }

    void IDrawnCrowd.DrawUpTo(DrawList list, int layer, int order)
    {
        if (_next == 0 && _still is not null && _lens is { } lens && Runtime.Current.Host.Paints)
            DrawStill(list, lens);
        var end = new WorldOrder(layer, order);
        if (_sheetPicture.Picture is { } picture && _sheet!.Last.ComesUpTo(end))
        {
            _next = Draw(list, _next, _sheet.Below, _inView, _space);
            DrawPicture(list, _lens!, picture, _sheetPicture.IsReady, _sheet.Last);
            _sheetPicture = default;
        }
        if (_isFormerDue && _former!.Last.ComesUpTo(end))
        {
            _next = Draw(list, _next, _former.Last, _inView, _space);
            _former.Draw(list, _lens!);
            _isFormerDue = false;
        }
        _next = Draw(list, _next, end, _inView, _space);
    }

    float IDrawnCrowd.GetClearness(in WorldOrder canvas) => _former is { } former && canvas.ComesUpTo(former.Last) ? former.Names : 1;

    // The picture of all that stands still contains the objects up to this position in the drawing order.
    private WorldOrder? Pictured => _stillWorld.IsLevel ? _still : _firm;

    private void DrawStill(DrawList list, Lens lens)
    {
        if (!_stillWorld.Follow(lens, Light, _firm is not null, out var isReady) || Pictured is not { } end)
            return;
        if (!isReady)
        {
            Gather(_stillWorld.Ground);
            if (_order)
                Order();
        }
        DrawPicture(list, lens, _stillWorld, isReady, end);
    }

    // Draws a picture in place of all objects up to `end`. Paints the picture first if it is not ready.
    private void DrawPicture(DrawList list, Lens lens, StillWorld picture, bool isReady, in WorldOrder end)
    {
        if (!isReady)
        {
            Draw(picture.Begin(lens, out var space), _next, end, picture.Missing, space);
            isReady = picture.End();
        }
        if (!isReady)
            return;
        picture.Draw(list, lens);
        while (_next < _shown.Count && _shown[_next].Order.ComesUpTo(end))
            _next++;
    }

    // Draws the entries from `next` on, up to the order `end` or until the list has `most` corners. Returns the number of the next entry.
    private int Draw(DrawList list, int next, in WorldOrder end, in Area inView, in ClipSpace space, int most = int.MaxValue)
    {
        var mask = _lens?.Mask ?? 0;
        for (var shown = CollectionsMarshal.AsSpan(_shown); next < shown.Length && shown[next].Order.ComesUpTo(end); next++)
        {
            if (list.VertexCount >= most)
                return next;
            var drawn = shown[next].Drawn;
            if (!shown[next].IsShown || !drawn.Bounds.Overlaps(inView) || (mask & 1 << drawn.Owner.Layer) == 0)
                continue;
            if (_cover is { } cover && shown[next].Order.ComesUpTo(cover.From) && cover.Hides(drawn.Bounds.Intersect(inView)))
                continue;
            try
            {
                drawn.Draw(list, space);
            }
            catch (Exception e)
            {
                Log.Failure(drawn, e);
            }
        }
        return next;
    }

    private void TakeChanges()
    {
        foreach (var drawn in CollectionsMarshal.AsSpan(_changed))
        {
            // Repaints the object's old place in the picture of all that stands still.
            Alter(drawn);
            if (!drawn.TakeChange(out var reordered))
                continue;
            _grid.Place(drawn);
            if (drawn.IsShown)
                _order |= reordered;
            else if (!_gather && drawn.Bounds.Overlaps(_gathered))
                Show(drawn);
            Alter(drawn);
        }
        _changed.Clear();
    }

    private void Gather(in Area view)
    {
        var inside = view.X >= _gathered.X && view.Right <= _gathered.Right && view.Y >= _gathered.Y && view.Top <= _gathered.Top;
        if (!_gather && inside && _gathered.Width < view.Width * 2)
            return;
        _gather = false;
        _gathered = view.Grown(MathF.Max(view.Width, view.Height) * GatherMargin);
        foreach (var entry in _shown)
            entry.Drawn.IsShown = false;
        _shown.Clear();
        _grid.Find(_gathered, _show);
        _order = true;
    }

    private void Show(WorldDrawn drawn)
    {
        drawn.IsShown = true;
        _shown.Add(new Entry(drawn.Order, drawn, ++drawn.Showing));
        _order = true;
    }

    // Objects move little from one frame to the next, so the list is nearly in order and an insertion sort is fast. If it takes too many
    // steps, the list is sorted as a whole.
    private void Order()
    {
        _order = false;
        _shown.RemoveAll(static entry => !entry.IsShown);
        var shown = CollectionsMarshal.AsSpan(_shown);
        foreach (ref var entry in shown)
            entry = entry with { Order = entry.Drawn.Order };
        var steps = shown.Length * 8 + 64;
        for (var i = 1; i < shown.Length; i++)
        {
            if (shown[i].CompareTo(shown[i - 1]) >= 0)
                continue;
            var entry = shown[i];
            var place = i;
            for (; place > 0 && entry.CompareTo(shown[place - 1]) < 0; place--)
                shown[place] = shown[place - 1];
            shown[place] = entry;
            steps -= i - place;
            if (steps > 0)
                continue;
            shown.Sort();
            return;
        }
    }
}
