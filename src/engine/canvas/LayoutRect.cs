using System.Numerics;

namespace Engine;

/// <summary>
/// An object's rectangle within its parent on a canvas, in units. The two anchors mark an area of the parent. The rectangle's size is that
/// of this area plus `Extra`. The pivot, a point in fractions of that size, lies `Offset` away from the point at the same fractions of the
/// area.
/// </summary>
public sealed class LayoutRect
{
    private static readonly Vector2 Middle = new(0.5f);

    private Vector2 _anchorMin = Middle,
        _anchorMax = Middle,
        _pivot = Middle,
        _offset,
        _extra,
        _size;

    // Whether the size and the position must be computed anew.
    private bool _stale = true;

    // Whether everything below knows that the size may have changed.
    private bool _told;

    internal LayoutRect(SceneObject owner)
    {
        Owner = owner;
        _offset = new Vector2(owner.LocalPosition.X, owner.LocalPosition.Y);
    }

    public SceneObject Owner { get; }

    /// <summary>Lower left corner of the anchors' area, from 0 to 1 of the parent's size.</summary>
    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set
        {
            if (_anchorMin != value)
            {
                _anchorMin = value;
                OwnSpan = _anchorMax - _anchorMin;
                Changed();
            }
        }
    }

    /// <summary>Upper right corner of the anchors' area, from 0 to 1 of the parent's size.</summary>
    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set
        {
            if (_anchorMax != value)
            {
                _anchorMax = value;
                OwnSpan = _anchorMax - _anchorMin;
                Changed();
            }
        }
    }

    /// <summary>The point of the rectangle, from 0 to 1, that is placed, and about which the rectangle turns and grows.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            if (_pivot != value)
            {
                _pivot = value;
                Changed();
            }
        }
    }

    public Vector2 Offset
    {
        get => _offset;
        set
        {
            if (_offset != value)
            {
                _offset = value;
                Stale(size: false);
            }
        }
    }

    /// <summary>Size beyond that of the anchors' area; the whole size where both anchors are the same.</summary>
    public Vector2 Extra
    {
        get => _extra;
        set
        {
            if (_extra != value || OwnExtra != value)
            {
                _extra = OwnExtra = value;
                Changed();
            }
        }
    }

    /// <summary>Setting the size changes `Extra`, and keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            Settle();
            return _size;
        }
        set => Extra = value - (_anchorMax - _anchorMin) * ParentSize;
    }

    public float Width => Size.X;
    public float Height => Size.Y;

    /// <summary>The rectangle in its own units, with the pivot at 0.</summary>
    public Area Local
    {
        get
        {
            Settle();
            return new Area(-_pivot.X * _size.X, -_pivot.Y * _size.Y, _size.X, _size.Y);
        }
    }

    /// <summary>The smallest upright rectangle on the screen that holds this one, in pixels.</summary>
    public Area OnScreen
    {
        get
        {
            Span<Vector2> corners = stackalloc Vector2[4];
            Corners(corners);
            return Area.Between(
                Vector2.Min(Vector2.Min(corners[0], corners[1]), Vector2.Min(corners[2], corners[3])),
                Vector2.Max(Vector2.Max(corners[0], corners[1]), Vector2.Max(corners[2], corners[3]))
            );
        }
    }

    /// <summary>The corners on the screen, in pixels: lower left, upper left, upper right, lower right.</summary>
    public void Corners(Span<Vector2> corners)
    {
        var local = Local;
        ref readonly var toWorld = ref Owner.ToWorld;
        corners[0] = OnScreenPoint(local.Min, toWorld);
        corners[1] = OnScreenPoint(new Vector2(local.X, local.Top), toWorld);
        corners[2] = OnScreenPoint(local.Max, toWorld);
        corners[3] = OnScreenPoint(new Vector2(local.Right, local.Y), toWorld);
    }

    /// <summary>Takes a point on the screen to the rectangle's own units, with the pivot at 0.</summary>
    public Vector2 FromScreen(Vector2 point)
    {
        var local = Owner.FromWorld(new Vector3(point, 0));
        return new Vector2(local.X, local.Y);
    }

    public Vector2 ToScreen(Vector2 local) => OnScreenPoint(local, Owner.ToWorld);

    public bool Contains(Vector2 screenPoint) => Local.Contains(FromScreen(screenPoint));

    /// <summary>The nearest canvas at or above the object.</summary>
    public Canvas? Canvas
    {
        get
        {
            for (var rect = this; rect is not null; rect = rect.Parent)
                if (rect.OwnCanvas is { } canvas)
                    return canvas;
            return null;
        }
    }

    /// <summary>Makes the rectangle fill its parent.</summary>
    public void Fill()
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        Offset = Extra = Vector2.Zero;
    }

    /// <summary>Gives this object and all below it their final places and sizes at once, instead of at the end of the frame.</summary>
    public void LayoutNow() => Layouts.Current.SolveBelow(Owner);

    /// <summary>Size that the content prefers: a text, a sprite, or the children of a row, column or grid.</summary>
    public Vector2 PreferredSize => Layouts.Current.WishOf(this);

    internal LayoutRect? Parent => Owner.Parent?.Rect;

    internal Vector2 ParentSize => Parent?.Size ?? Vector2.Zero;

    // The anchors' span and the extra size as they were set from outside. A layout may change the anchors and `Extra`, but not these two.
    internal Vector2 OwnSpan { get; private set; }
    internal Vector2 OwnExtra { get; private set; }

    // The components of the object that take part in the layout.
    internal Canvas? OwnCanvas;
    internal LayoutGroup? Group;
    internal Fitter? Fitter;
    internal LayoutHint? Hint;
    internal ILayoutContent? Content;

    /// <summary>
    /// Whether the object had no rectangle until it was put below an object that has one. What it draws was then made for the world, and a
    /// `Thumbnail` draws it on the canvas.
    /// </summary>
    internal bool CameWithout;

    internal bool IsQueued;

    // Preferred sizes, found in the latest pass of the layout.
    internal (int Pass, float Size) WishedWidth,
        WishedHeight;

    /// <summary>Places the rectangle on one axis, for a layout. `from` is the distance from the parent's left or lower edge.</summary>
    internal void Assign(bool vertical, float from, float size)
    {
        var parent = Parent!;
        var pivotAt = from + size * (vertical ? _pivot.Y : _pivot.X);
        if (vertical)
            Set(ref _anchorMin.Y, ref _anchorMax.Y, ref _offset.Y, ref _extra.Y, 1, pivotAt - parent.Size.Y);
        else
            Set(ref _anchorMin.X, ref _anchorMax.X, ref _offset.X, ref _extra.X, 0, pivotAt);

        void Set(ref float anchorMin, ref float anchorMax, ref float offset, ref float extra, float anchor, float place)
        {
            var resized = extra != size || anchorMin != anchorMax;
            if (!resized && offset == place && anchorMin == anchor)
                return;
            (anchorMin, anchorMax, offset, extra) = (anchor, anchor, place, size);
            Stale(resized, byLayout: true);
        }
    }

    /// <summary>Changes the size on one axis, for a fitter. The pivot keeps its place.</summary>
    internal void Fit(bool vertical, float size)
    {
        var span = (vertical ? _anchorMax.Y - _anchorMin.Y : _anchorMax.X - _anchorMin.X) * (vertical ? ParentSize.Y : ParentSize.X);
        ref var extra = ref vertical ? ref _extra.Y : ref _extra.X;
        if (extra == size - span)
            return;
        extra = size - span;
        Stale(size: true, byLayout: true);
    }

    /// <summary>
    /// To be called after the object's position was set directly. Changes `Offset` by the same amount, so that the two agree.
    /// </summary>
    internal void Shift(Vector2 by) => _offset += by;

    internal void ParentChanged(bool resized = false)
    {
        _stale = true;
        if (resized || _anchorMin != _anchorMax)
            TellSize(byLayout: false);
        Owner.MarkMoved();
    }

    /// <summary>Computes the size and the local position, if they are outdated.</summary>
    internal void Settle()
    {
        if (!_stale)
            return;
        _stale = _told = false;
        var parent = Parent;
        var span = _anchorMax - _anchorMin;
        var parentSize = parent?.Size ?? Vector2.Zero;
        _size = span * parentSize + _extra;
        var place = _anchorMin + span * _pivot;
        if (parent is not null)
            place -= parent._pivot;
        Owner.SettlePlace(place * parentSize + _offset);
    }

    private void Changed()
    {
        Stale(size: true);
        Layouts.Request(this);
    }

    private void Stale(bool size, bool byLayout = false)
    {
        _stale = true;
        if (size)
            TellSize(byLayout);
        Owner.MarkMoved();
    }

    // Reports to the content and to everything below that the size may have changed. Once is enough until the size is read.
    private void TellSize(bool byLayout)
    {
        if (_told)
            return;
        _told = true;
        Content?.OnResized();
        if (!byLayout && (Group is not null || Fitter is not null))
            Layouts.Queue(this);
        // Read by index, since an enumerator would allocate memory. This runs for each part of each row that a list shows.
        var children = Owner.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Rect?.ParentChanged();
    }

    private static Vector2 OnScreenPoint(Vector2 local, in Matrix4x4 toWorld) =>
        new(local.X * toWorld.M11 + local.Y * toWorld.M21 + toWorld.M41, local.X * toWorld.M12 + local.Y * toWorld.M22 + toWorld.M42);
}
