using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How near the game looks at its world.</summary>
public enum ViewMode
{
    City,
    Field,
    FarField,
    Strategic,
}

/// <summary>Draws what lies in the world, in order, and holds what is the same for all of it.</summary>
public sealed class WorldView : RuntimePart, IDrawnCrowd
{
    // What is gathered lies a little beyond the view, so that a moving view gathers anew only now and then.
    private const float Beyond = 0.15f;

    // Where the processor paints all that is seen in one frame, it comes in lists of so many corners: room for all of them would be fresh memory, and
    // filling that takes longer than to draw.
    private const int MostAtOnce = 1 << 14;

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
        // Whoever left and came back meanwhile has a newer entry.
        public bool IsShown => Drawn.IsShown && Drawn.Showing == Showing;

        public int CompareTo(Entry other) => Order.CompareTo(other.Order);
    }

    public WorldView() => _show = Show;

    public static WorldView Current => Runtime.Part<WorldView>();

    /// <summary>The light of the hour: everything lit is multiplied by it.</summary>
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

    /// <summary>The light for what keeps its own colour by night: earth, wheat, and troops with their torches.</summary>
    public Color WarmAmbient => Color.Mix(_ambient, Torchlight, Night);

    /// <summary>From 0 to 1. In the evening lamps are half lit, and no night has come yet.</summary>
    public float Night => MathF.Max(2 * _glow - 1, 0);

    /// <summary>From 0 to 1: the sun is low, and lights one side of things.</summary>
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

    /// <summary>The lens that shows the world.</summary>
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
    /// Something solid lies over parts of the ground, in this layer: whatever is wholly below it, as `hides` says of the part in view, is not
    /// drawn. The answer takes it away.
    /// </summary>
    public IDisposable Cover(string layer, Func<Area, bool> hides)
    {
        _cover = (new WorldOrder(SortingLayers.Named(layer), int.MinValue), hides);
        return R3.Disposable.Create(() => _cover = null);
    }

    /// <summary>
    /// The last layer, and the last order in it, up to which next to nothing moves: the ground of a city, or all of the land seen from far
    /// above. All of that becomes one picture. Up to the order `Firm` nothing changes its size while the view comes nearer or goes away, so that a
    /// picture serves then too. Null when there is none.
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

    /// <summary>Clouds over the land, until they are disposed or others are laid.</summary>
    public WorldSheet Lay(WorldSheet sheet)
    {
        _sheet = sheet;
        return sheet;
    }

    /// <summary>
    /// To be called before the world takes another look at once: what is seen of it fades away before that, with all that lies on canvases over it,
    /// up to an order in a layer.
    /// </summary>
    /// <param name="isNearing">The view comes nearer meanwhile.</param>
    /// <param name="isAwaited">The new look has yet to come.</param>
    public void FadeLook(string layer, int order, bool isNearing, Func<bool> isAwaited)
    {
        // Back before the first change is over, the world looks as in its picture.
        if (_former is { IsGone: false } || _lens is not { IsDead: false } lens || !Runtime.Current.Host.Paints)
            return;
        // The room of the last picture is there already: to make some would hold up this frame.
        var former = new FormerWorld(_stillWorld, new WorldOrder(SortingLayers.Named(layer), order), isNearing, isAwaited);
        _stillWorld = new StillWorld();
        var list = former.Begin(lens, out var space);
        _sheet?.LayOver(former.Ground);
        var most = Runtime.Current.Host.IsSoftware ? MostAtOnce : int.MaxValue;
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

    /// <summary>To be called when what `Cover` hides has changed, or what the lens leaves out.</summary>
    public void ChangeCover() => _stillWorld.Alter(_stillWorld.Ground);

    /// <summary>How many things were gathered for the last picture.</summary>
    public int Shown => _shown.Count;

    /// <summary>Changes with the light of the hour, so that colours are packed anew.</summary>
    internal int Light { get; private set; }

    /// <summary>The hooks of this frame are over.</summary>
    internal bool IsLate { get; private set; }

    protected internal override void Begin(Runtime runtime)
    {
        Drawing.Current.Crowd = this;
        runtime.At(
            FrameStep.Poll,
            () =>
            {
                IsLate = false;
                // Left over where the last frame was not drawn.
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

    /// <summary>It looks different now.</summary>
    internal void Alter(WorldDrawn drawn)
    {
        if (Pictured is { } end && drawn.IsShown && drawn.Order.ComesUpTo(end))
            _stillWorld.Alter(drawn.Bounds);
    }

    /// <summary>Sprites have changed where they are.</summary>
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

    // The last of what the picture shows.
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

    // In place of all that comes next, up to an order.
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

    // From one entry on up to an order, or until the list has so many corners; answers the next one.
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
            // Where it was, if it was there at all: it may have left the still picture.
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
        _gathered = view.Grown(MathF.Max(view.Width, view.Height) * Beyond);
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

    // Things move little from one picture to the next, so the list is nearly in order and one pass puts it right.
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
