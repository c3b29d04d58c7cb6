using System.Numerics;

namespace Engine;

/// <summary>
/// A shape on the ground that can be tapped, and that tells when it touches another shape. Its layer and tag are those of its object.
/// </summary>
public abstract class AreaShape : Component, IDisposable
{
    private readonly List<AreaShape> _touched = [];
    private bool _changed;

    protected AreaShape() => TracksMoves = true;

    /// <summary>Raised on both shapes when another shape begins to touch this one, in the frame's `Contacts` step.</summary>
    public Signal<AreaShape> Entered { get; } = new();

    /// <summary>
    /// Raised on both shapes when a touch ends. When a shape is switched off, pooled or destroyed, that happens inside the call, while both
    /// objects still exist.
    /// </summary>
    public Signal<AreaShape> Left { get; } = new();

    /// <summary>
    /// The layers with which this shape makes contact, as bits; all by default. The other shape must name this one's layer, too.
    /// </summary>
    public int ContactLayers { get; set; } = -1;

    /// <summary>The upright rectangle around the shape, in world units.</summary>
    public Area Bounds { get; private set; }

    // The cells of the grid in `Areas` that the shape covers; null while `Areas` does not list the shape.
    internal CellRange? Cells;

    // The number of the newest search of `Areas` that came across the shape. Several cells may list the shape, and a search must not return
    // it twice.
    internal int LastSearch;

    public abstract bool Contains(Vector2 point);
    public abstract bool Touches(Vector2 centre, float radius);
    protected internal abstract bool Touches(ReadOnlySpan<Vector2> polygon);
    protected internal abstract bool Touches(AreaShape other);

    /// <summary>Works out where the shape is in the world, and returns its bounds.</summary>
    protected abstract Area Measure();

    /// <summary>Tells `Areas` that the shape has changed. To be called after every change.</summary>
    protected void Change()
    {
        if (_changed || !IsActive)
            return;
        _changed = true;
        Areas.Current.Changed(this);
    }

    protected internal override void OnMoved() => Change();

    protected internal override void OnActivated()
    {
        Use.Add(this);
        Change();
    }

    protected internal override void OnDeactivated()
    {
        Use.Remove(this);
        LeaveAll();
        Areas.Current.Remove(this);
    }

    /// <summary>Called when the object goes back to its pool.</summary>
    void IDisposable.Dispose() => LeaveAll();

    internal bool Place()
    {
        _changed = false;
        if (!IsActive)
            return false;
        Bounds = Measure();
        return true;
    }

    internal void Meet(AreaShape other)
    {
        if (other == this || !IsActive || !other.IsActive || _touched.Contains(other))
            return;
        if ((ContactLayers & 1 << other.Owner.Layer) == 0 || (other.ContactLayers & 1 << Owner.Layer) == 0)
            return;
        if (!Bounds.Grown(0.001f).Overlaps(other.Bounds) || !Touches(other))
            return;
        _touched.Add(other);
        other._touched.Add(this);
        Entered.Raise(other);
        // The first listener may have ended the contact already.
        if (_touched.Contains(other))
            other.Entered.Raise(this);
    }

    internal void LeaveThoseApart()
    {
        for (var i = _touched.Count - 1; i >= 0; i--)
        {
            if (i < _touched.Count && !Touches(_touched[i]))
                Leave(_touched[i]);
        }
    }

    private void LeaveAll()
    {
        while (_touched.Count > 0)
            Leave(_touched[^1]);
    }

    private void Leave(AreaShape other)
    {
        _touched.Remove(other);
        other._touched.Remove(this);
        Left.Raise(other);
        other.Left.Raise(this);
    }
}

public sealed class AreaCircle : AreaShape
{
    private float _radius = 0.5f;
    private Vector2 _offset,
        _centre;
    private float _reach;

    /// <summary>The circle's radius, in the object's own units.</summary>
    public float Radius
    {
        get => _radius;
        set
        {
            if (_radius != value)
            {
                _radius = value;
                Change();
            }
        }
    }

    /// <summary>The circle's centre relative to the object's position, in the object's own units.</summary>
    public Vector2 Offset
    {
        get => _offset;
        set
        {
            if (_offset != value)
            {
                _offset = value;
                Change();
            }
        }
    }

    /// <summary>The circle's centre in the world when `Areas` last looked for shapes or contacts.</summary>
    public Vector2 Centre => _centre;

    protected override Area Measure()
    {
        var centre = Owner.ToWorldPoint(new Vector3(_offset, 0));
        var scale = Owner.Scale;
        _centre = new Vector2(centre.X, centre.Y);
        _reach = MathF.Max(0, _radius * MathF.Max(MathF.Abs(scale.X), MathF.Abs(scale.Y)));
        return Area.Around(_centre, new Vector2(_reach * 2));
    }

    public override bool Contains(Vector2 point) => Vector2.DistanceSquared(point, _centre) <= _reach * _reach;

    public override bool Touches(Vector2 centre, float radius) =>
        Vector2.DistanceSquared(centre, _centre) < (radius + _reach) * (radius + _reach);

    protected internal override bool Touches(ReadOnlySpan<Vector2> polygon) => Polygons.Touch(polygon, _centre, _reach);

    protected internal override bool Touches(AreaShape other) => other.Touches(_centre, _reach);
}

public sealed class AreaRectangle : AreaShape
{
    private readonly Vector2[] _corners = new Vector2[4];
    private Vector2 _size = Vector2.One,
        _offset;

    /// <summary>Width and height in the object's own units. The rectangle turns with the object.</summary>
    public Vector2 Size
    {
        get => _size;
        set
        {
            if (_size != value)
            {
                _size = value;
                Change();
            }
        }
    }

    /// <summary>The rectangle's centre relative to the object's position, in the object's own units.</summary>
    public Vector2 Offset
    {
        get => _offset;
        set
        {
            if (_offset != value)
            {
                _offset = value;
                Change();
            }
        }
    }

    protected override Area Measure()
    {
        var half = _size / 2;
        ReadOnlySpan<Vector2> corners = [-half, new(-half.X, half.Y), half, new(half.X, -half.Y)];
        return Polygons.Place(Owner, corners, _offset, _corners);
    }

    public override bool Contains(Vector2 point) => Polygons.Contains(_corners, point);

    public override bool Touches(Vector2 centre, float radius) => Polygons.Touch(_corners, centre, radius);

    protected internal override bool Touches(ReadOnlySpan<Vector2> polygon) => Polygons.Touch(_corners, polygon);

    protected internal override bool Touches(AreaShape other) => other.Touches(_corners);
}

/// <summary>A shape with any outline that does not cross itself.</summary>
public sealed class AreaPolygon : AreaShape
{
    private Vector2[] _points = [],
        _corners = [];

    /// <summary>The corners in order, in the object's own units.</summary>
    public IReadOnlyList<Vector2> Points
    {
        get => _points;
        set
        {
            _points = [.. value];
            _corners = new Vector2[_points.Length];
            Change();
        }
    }

    protected override Area Measure() => Polygons.Place(Owner, _points, default, _corners);

    public override bool Contains(Vector2 point) => Polygons.Contains(_corners, point);

    public override bool Touches(Vector2 centre, float radius) => Polygons.Touch(_corners, centre, radius);

    protected internal override bool Touches(ReadOnlySpan<Vector2> polygon) => Polygons.Touch(_corners, polygon);

    protected internal override bool Touches(AreaShape other) => other.Touches(_corners);
}
