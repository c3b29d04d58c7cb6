using System.Numerics;

namespace Engine;

/// <summary>
/// Draws the graphics at and below its object together, at one place in the drawing order. The outermost canvas spans the screen. Its world
/// is the screen's pixels from the lower left, and it has at least 1280 x 720 canvas units. A disabled canvas is neither drawn nor touched,
/// but everything on it goes on updating.
/// </summary>
public sealed class Canvas : Component, IDrawn
{
    private static readonly Vector2 MinUnits = new(1280, 720);

    private readonly record struct Entry(Graphic Graphic, int Fade, int Clip);

    private record struct Fade(AlphaGroup? Group, int Above, float Alpha, bool Touchable);

    private record struct Clip(Clipping? Clipping, int Above, Area Area);

    private readonly List<Entry> _entries = [];
    private readonly List<Fade> _fades = [];
    private readonly List<Clip> _clips = [];
    private readonly Painter _painter = new();
    private bool _treeChanged = true,
        _redraw = true,
        _ownOrder;
    private int _layer,
        _order;
    private ScenePatience? _patience;
    private Action? _seen;

    /// <summary>Index into `SortingLayers`. Setting this or `SortingOrder` gives a canvas within another an `OwnOrder`.</summary>
    public int SortingLayer
    {
        get => _layer;
        set => (_layer, OwnOrder) = (value, true);
    }

    public string SortingLayerName
    {
        get => SortingLayers.Name(SortingLayer);
        set => SortingLayer = SortingLayers.Named(value);
    }

    /// <summary>Order within the layer; higher covers lower.</summary>
    public int SortingOrder
    {
        get => _order;
        set => (_order, OwnOrder) = (value, true);
    }

    /// <summary>Whether a canvas within another has its own layer and order, instead of its place among its siblings.</summary>
    public bool OwnOrder
    {
        get => _ownOrder;
        set
        {
            if (_ownOrder == value)
                return;
            _ownOrder = value;
            if (OwnerOrNull is null)
                return;
            TreeChanged();
            Above?.TreeChanged();
        }
    }

    /// <summary>Pixels of the screen in one canvas unit.</summary>
    public float Scale => Root.Owner.LocalScale.X;

    /// <summary>Whether the canvas is still hidden, since it waits for its pictures; see `ComeWhole`.</summary>
    public bool IsComing => _patience is not null;

    public LayoutRect Rect => Owner.MakeRect();

    public Canvas Root
    {
        get
        {
            var root = this;
            while (root.Above is { } above)
                root = above;
            return root;
        }
    }

    internal Canvas? Above => Owner.Rect?.Parent?.Canvas;

    internal bool StandsAlone => _ownOrder || Above is null;

    internal override void Join() => Rect.OwnCanvas = this;

    internal override void Leave() => Rect.OwnCanvas = null;

    protected internal override void OnCreated()
    {
        if (Above is null)
            SpanScreen();
        // A canvas within another that was given no size fills its parent.
        else if (Rect.OwnExtra == Vector2.Zero && Rect.OwnSpan == Vector2.Zero)
            Rect.Fill();
    }

    protected internal override void OnActivated()
    {
        SpanScreen();
        Canvases.Current.Add(this);
        TreeChanged();
    }

    protected internal override void OnDeactivated()
    {
        Canvases.Current.Remove(this);
        _painter.List.GiveUp();
        (_patience, _seen) = (null, null);
    }

    /// <summary>
    /// Hides the canvas until all of its pictures are loaded, or `ScenePatience` is over. Meanwhile touches on it do nothing, and
    /// animations on it wait. `seen` runs in the frame after the first one that shows the canvas. It does not run if the canvas is switched
    /// off earlier, but runs at once if the canvas is off already or nothing is drawn.
    /// </summary>
    public void ComeWhole(Action? seen = null)
    {
        if (Runtime.Current.Host.Draws && IsActive)
            (_patience, _seen) = (new ScenePatience(), seen);
        else
            seen?.Invoke();
    }

    /// <summary>
    /// Shows a canvas that waits for its pictures once they are loaded, or when it has waited too long. Called in each frame after the
    /// layout.
    /// </summary>
    internal void LookForPictures()
    {
        if (_patience is null || IsShown && !IsWhole() && !_patience.IsOver)
            return;
        var seen = _seen;
        (_patience, _seen) = (null, null);
        if (seen is not null)
            FrameLoop.Post(seen);
    }

    private bool IsWhole()
    {
        Prepare(Screen.Size);
        return Runtime.Current.Host.HasPictures(_painter.List);
    }

    internal void SpanScreen()
    {
        if (Above is not null)
            return;
        var size = Screen.Size;
        var scale = Math.Min(size.X / MinUnits.X, size.Y / MinUnits.Y);
        var rect = Rect;
        rect.AnchorMin = rect.AnchorMax = Vector2.Zero;
        rect.Extra = size / scale;
        Owner.Scale = new Vector3(scale, scale, 1);
        Owner.Position = new Vector3(rect.Pivot * size, 0);
    }

    /// <summary>Makes the canvas be drawn anew, since something on it looks different now.</summary>
    internal void Redraw() => _redraw = true;

    /// <summary>Makes this canvas and all canvases below it be drawn anew.</summary>
    internal void RedrawAll() => Canvases.Current.RedrawBelow(Drawer);

    internal void TreeChanged() => Drawer._treeChanged = true;

    // The canvas that draws this one's graphics: this one, or the nearest one above that has an order of its own.
    private Canvas Drawer
    {
        get
        {
            var one = this;
            while (!one.StandsAlone)
                one = one.Above!;
            return one;
        }
    }

    private bool IsShown
    {
        get
        {
            for (var one = this; one is not null; one = one.Above)
                if (!one.IsActive)
                    return false;
            return true;
        }
    }

    public void Draw(DrawList list)
    {
        if (!StandsAlone || !IsShown || IsComing)
            return;
        Prepare(list.Size);
        list.Append(_painter.List);
    }

    private void Prepare(Vector2 size)
    {
        if (_treeChanged)
            Collect();
        if (_redraw || _painter.List.Size != size)
            Paint(size);
    }

    /// <summary>Adds everything that a touch at a point of the screen hits, topmost first.</summary>
    internal void Hit(Vector2 point, List<Hit> hits, bool onlyFirst)
    {
        if (!StandsAlone || !IsShown)
            return;
        if (_treeChanged)
            Collect();
        UpdateFades();
        UpdateClips();
        for (var i = _entries.Count - 1; i >= 0; i--)
        {
            var (graphic, fade, clip) = _entries[i];
            if (!graphic.IsTarget || !_fades[fade].Touchable || clip > 0 && !_clips[clip].Area.Contains(point) || !graphic.Meets(point))
                continue;
            hits.Add(new Hit(IsComing ? Owner : graphic.Owner, graphic, this));
            if (onlyFirst)
                return;
        }
    }

    private void Paint(Vector2 size)
    {
        _redraw = false;
        UpdateFades();
        UpdateClips();
        var list = _painter.List;
        list.Begin(size);
        _painter.Scale = Scale;
        var clipped = 0;
        foreach (var (graphic, fade, clip) in _entries)
        {
            var alpha = _fades[fade].Alpha;
            // A canvas that waits for its pictures also loads those of graphics that will fade in later.
            if (alpha <= 0 && !IsComing || graphic.Color.A <= 0)
                continue;
            if (clip != clipped)
            {
                if (clipped > 0)
                    list.PopClip();
                if (clip > 0)
                    list.PushClip(_clips[clip].Area);
                clipped = clip;
            }
            ref readonly var toWorld = ref graphic.Owner.ToWorld;
            if (clip > 0 && IsOutside(graphic, _clips[clip].Area))
                continue;
            _painter.Begin(toWorld, alpha);
            try
            {
                graphic.Draw(_painter);
            }
            catch (Exception e)
            {
                Log.Failure(graphic, e);
            }
        }
        if (clipped > 0)
            list.PopClip();
    }

    private static bool IsOutside(Graphic graphic, Area clip)
    {
        var reach = graphic.Reach;
        var rect = graphic.Rect;
        var a = rect.ToScreen(reach.Min);
        var b = rect.ToScreen(reach.Max);
        var c = rect.ToScreen(new Vector2(reach.X, reach.Top));
        var d = rect.ToScreen(new Vector2(reach.Right, reach.Y));
        return !Area.Between(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)))
            .Overlaps(clip);
    }

    private void UpdateFades()
    {
        var (alpha, touchable) = (1f, true);
        for (var one = Owner.Parent; one is not null; one = one.Parent)
        {
            if (one.Find<AlphaGroup>() is not { IsActive: true } group)
                continue;
            alpha *= group.Alpha;
            touchable &= group.Touchable;
        }
        _fades[0] = new Fade(null, 0, alpha, touchable);
        for (var i = 1; i < _fades.Count; i++)
        {
            var (group, above, _, _) = _fades[i];
            _fades[i] = new Fade(group, above, _fades[above].Alpha * group!.Alpha, _fades[above].Touchable && group.Touchable);
        }
    }

    private void UpdateClips()
    {
        for (var i = 1; i < _clips.Count; i++)
        {
            var (clipping, above, _) = _clips[i];
            var area = clipping!.Area;
            _clips[i] = new Clip(clipping, above, above > 0 ? area.Intersect(_clips[above].Area) : area);
        }
    }

    private void Collect()
    {
        _treeChanged = false;
        _redraw = true;
        _entries.Clear();
        _fades.Clear();
        _clips.Clear();
        _fades.Add(default);
        _clips.Add(default);
        Collect(Owner, 0, 0);
    }

    private void Collect(SceneObject one, int fade, int clip)
    {
        // A `Clipping` cuts its object's children, and the object itself only with `Moved`.
        var inner = clip;
        // Read by index, since an enumerator would allocate memory for each object. Scrolling lists collect many objects in each frame.
        for (var place = 0; place < one.Components.Count; place++)
        {
            var component = one.Components[place];
            if (!component.IsActive)
                continue;
            switch (component)
            {
                case Graphic graphic:
                    graphic.Canvas = this;
                    _entries.Add(new Entry(graphic, fade, clip));
                    break;
                case AlphaGroup group:
                    _fades.Add(new Fade(group, fade, 1, true));
                    fade = _fades.Count - 1;
                    for (var i = _entries.Count - 1; i >= 0 && _entries[i].Graphic.Owner == one; i--)
                        _entries[i] = _entries[i] with { Fade = fade };
                    break;
                case Clipping clipping:
                    clipping.Canvas = this;
                    _clips.Add(new Clip(clipping, clip, default));
                    inner = _clips.Count - 1;
                    if (clipping.Moved is null)
                        break;
                    clip = inner;
                    for (var i = _entries.Count - 1; i >= 0 && _entries[i].Graphic.Owner == one; i--)
                        _entries[i] = _entries[i] with { Clip = clip };
                    break;
            }
        }
        for (var place = 0; place < one.Children.Count; place++)
        {
            var child = one.Children[place];
            if (!child.ActiveInTree)
                continue;
            if (child.Rect?.OwnCanvas is { } canvas && (canvas.OwnOrder || !canvas.IsActive))
                continue;
            Collect(child, fade, inner);
        }
    }

    public override string ToString() => Owner.Path;
}

/// <summary>All canvases that are switched on.</summary>
internal sealed class Canvases : RuntimePart
{
    private readonly List<Canvas> _canvases = [];

    public static Canvases Current => Runtime.Part<Canvases>();

    protected internal override void Begin(Runtime runtime)
    {
        _ = Layouts.Current;
        Fingers.Listen();
        runtime.At(
            FrameStep.Poll,
            () =>
            {
                if (!Screen.ScreenChanged)
                    return;
                foreach (var canvas in _canvases)
                    canvas.SpanScreen();
            }
        );
        runtime.At(
            FrameStep.EndLayout,
            () =>
            {
                foreach (var canvas in _canvases)
                    canvas.LookForPictures();
            }
        );
    }

    public void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        Drawing.Current.Add(canvas);
    }

    public void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        Drawing.Current.Remove(canvas);
    }

    public void RedrawAll()
    {
        foreach (var canvas in _canvases)
            canvas.Redraw();
    }

    public void RedrawBelow(Canvas canvas)
    {
        foreach (var one in _canvases)
            for (var above = one; above is not null; above = above.Above)
                if (above == canvas)
                {
                    one.Redraw();
                    break;
                }
    }
}
