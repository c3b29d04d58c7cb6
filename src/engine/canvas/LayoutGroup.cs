using System.Numerics;

namespace Engine;

/// <summary>Nine places within an area, for layouts and texts.</summary>
public enum Alignment
{
    UpperLeft,
    Upper,
    UpperRight,
    Left,
    Middle,
    Right,
    LowerLeft,
    Lower,
    LowerRight,
}

/// <summary>Places the active children of its object.</summary>
public abstract class LayoutGroup : LayoutPart
{
    private Vector4 _padding;
    private Alignment _align;

    private protected readonly List<LayoutRect> Children = [];

    /// <summary>Space kept free at the edges, in units: left, bottom, right, top.</summary>
    public Vector4 Padding
    {
        get => _padding;
        set => Set(ref _padding, value);
    }

    /// <summary>Where the children lie when there is more space than they need.</summary>
    public Alignment Align
    {
        get => _align;
        set => Set(ref _align, value);
    }

    internal abstract float Wish(Layouts layouts, bool vertical);

    internal abstract void Arrange(Layouts layouts, bool vertical);

    internal override void Join() => Rect.Group = this;

    internal override void Leave() => Rect.Group = null;

    private protected float PaddingSum(bool vertical) => vertical ? _padding.Y + _padding.W : _padding.X + _padding.Z;

    /// <summary>Returns the padding before the first child: left, or top.</summary>
    private protected float PaddingBefore(bool vertical) => vertical ? _padding.W : _padding.X;

    /// <summary>Returns the fraction of the free space that lies before the children, from 0 to 1.</summary>
    private protected float Lead(bool vertical) => (vertical ? (int)_align / 3 : (int)_align % 3) / 2f;

    private protected void Collect()
    {
        Children.Clear();
        foreach (var child in Owner.Children)
            if (child is { Active: true, Rect: { } rect } && rect.Hint is not { Enabled: true, Ignore: true })
                Children.Add(rect);
    }

    /// <summary>Returns the size that a child needs: the one that it was given, or else the one that its content prefers.</summary>
    private protected static float Ask(Layouts layouts, LayoutRect child, bool vertical)
    {
        if (child.Hint is { Enabled: true } hint && (vertical ? hint.Height : hint.Width) is >= 0 and var hinted)
            return hinted;
        var own = vertical ? child.OwnExtra.Y : child.OwnExtra.X;
        var fitted = child.Fitter is { Enabled: true } fitter && (vertical ? fitter.Height : fitter.Width);
        return own > 0 && !fitted && !Spans(child, vertical) ? own : layouts.Wish(child, vertical);
    }

    /// <summary>
    /// Whether a child has no size of its own. A parent that is too small may then give the child less than it needs, so that a long text
    /// wraps.
    /// </summary>
    private protected static bool IsSoft(LayoutRect child, bool vertical) =>
        !Spans(child, vertical)
        && (
            vertical
                ? child.OwnExtra.Y <= 0 && child.Hint is not { Enabled: true, Height: >= 0 }
                : child.OwnExtra.X <= 0 && child.Hint is not { Enabled: true, Width: >= 0 }
        );

    private protected static float SpanOf(LayoutRect child, bool vertical) => vertical ? child.OwnSpan.Y : child.OwnSpan.X;

    private protected static bool Spans(LayoutRect child, bool vertical) => SpanOf(child, vertical) > 0;

    /// <summary>Places a child at a distance from the left or upper edge, and then arranges the child's own children.</summary>
    private protected void Put(Layouts layouts, LayoutRect child, bool vertical, float from, float size)
    {
        child.Assign(vertical, vertical ? Rect.Size.Y - from - size : from, size);
        if (child.Group is { Enabled: true } group)
            group.Arrange(layouts, vertical);
    }
}

/// <summary>
/// Places children in a row or column. Those whose anchors span a part of its length share the space that the others leave, in proportion
/// to their spans. Those whose anchors span its breadth fill that breadth.
/// </summary>
public abstract class LineLayout : LayoutGroup
{
    private readonly bool _down;
    private float _spacing;

    private protected LineLayout(bool down) => _down = down;

    /// <summary>Room between two children.</summary>
    public float Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    internal override float Wish(Layouts layouts, bool vertical)
    {
        Collect();
        var size = 0f;
        var along = vertical == _down;
        for (var i = 0; i < Children.Count; i++)
        {
            var ask = Ask(layouts, Children[i], vertical);
            size = along ? size + ask + (i > 0 ? _spacing : 0) : Math.Max(size, ask);
        }
        return size + PaddingSum(vertical);
    }

    internal override void Arrange(Layouts layouts, bool vertical)
    {
        Collect();
        var whole = vertical ? Rect.Size.Y : Rect.Size.X;
        var room = whole - PaddingSum(vertical);
        var before = PaddingBefore(vertical);
        if (vertical != _down)
        {
            for (var i = 0; i < Children.Count; i++)
            {
                var child = Children[i];
                var extra = vertical ? child.OwnExtra.Y : child.OwnExtra.X;
                var size = Spans(child, vertical) ? Math.Max(0, room * SpanOf(child, vertical) + extra) : Ask(layouts, child, vertical);
                if (size > room && room > 0 && IsSoft(child, vertical))
                    size = room;
                Put(layouts, child, vertical, before + (room - size) * Lead(vertical), size);
            }
            return;
        }

        var left = room - _spacing * Math.Max(0, Children.Count - 1);
        var (spans, soft) = (0f, 0f);
        foreach (var child in Children)
        {
            if (Spans(child, vertical))
            {
                spans += SpanOf(child, vertical);
                continue;
            }
            var ask = Ask(layouts, child, vertical);
            left -= ask;
            if (!vertical && IsSoft(child, false))
                soft += ask;
        }
        var granted = left < 0 && soft > 0 ? Math.Max(0, 1 + left / soft) : 1;
        if (granted < 1)
            left = Math.Min(0, left + soft);
        var share = spans > 0 ? Math.Max(0, left / spans) : 0;
        var at = before + (spans > 0 ? 0 : left * Lead(vertical));
        for (var i = 0; i < Children.Count; i++)
        {
            var size = Spans(Children[i], vertical) ? share * SpanOf(Children[i], vertical) : Ask(layouts, Children[i], vertical);
            if (granted < 1 && IsSoft(Children[i], false))
                size *= granted;
            Put(layouts, Children[i], vertical, at, size);
            at += size + _spacing;
        }
    }
}

/// <summary>Children from left to right.</summary>
public sealed class RowLayout() : LineLayout(down: false);

/// <summary>Children from top to bottom.</summary>
public sealed class ColumnLayout() : LineLayout(down: true);

/// <summary>Children in cells of one size, row by row.</summary>
public sealed class GridLayout : LayoutGroup
{
    private Vector2 _cell = new(100),
        _spacing;
    private int _columns;

    /// <summary>Size of a cell. With a width of 0, the columns share the available width.</summary>
    public Vector2 Cell
    {
        get => _cell;
        set => Set(ref _cell, value);
    }

    public Vector2 Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    /// <summary>Number of columns; 0 takes as many as fit.</summary>
    public int Columns
    {
        get => _columns;
        set => Set(ref _columns, value);
    }

    internal override float Wish(Layouts layouts, bool vertical)
    {
        Collect();
        if (!vertical)
        {
            var columns = _columns > 0 ? _columns : Children.Count;
            return columns * _cell.X + Math.Max(0, columns - 1) * _spacing.X + PaddingSum(false);
        }
        var rows = Rows;
        return rows * _cell.Y + Math.Max(0, rows - 1) * _spacing.Y + PaddingSum(true);
    }

    internal override void Arrange(Layouts layouts, bool vertical)
    {
        Collect();
        var columns = ColumnCount;
        var count = vertical ? Rows : Math.Min(columns, Math.Max(1, Children.Count));
        var gap = vertical ? _spacing.Y : _spacing.X;
        var cell = vertical ? _cell.Y : CellWidth;
        var room = (vertical ? Rect.Size.Y : Rect.Size.X) - PaddingSum(vertical);
        var start = PaddingBefore(vertical) + (room - count * cell - (count - 1) * gap) * Lead(vertical);
        for (var i = 0; i < Children.Count; i++)
            Put(layouts, Children[i], vertical, start + (vertical ? i / columns : i % columns) * (cell + gap), cell);
    }

    private float Room => Rect.Size.X - PaddingSum(false);

    private float CellWidth => _cell.X > 0 ? _cell.X : Math.Max(0, (Room - (ColumnCount - 1) * _spacing.X) / ColumnCount);

    private int ColumnCount
    {
        get
        {
            if (_columns > 0)
                return _columns;
            return _cell.X > 0 ? Math.Max(1, (int)((Room + _spacing.X + 0.01f) / (_cell.X + _spacing.X))) : 1;
        }
    }

    private int Rows => (Children.Count + ColumnCount - 1) / ColumnCount;
}
