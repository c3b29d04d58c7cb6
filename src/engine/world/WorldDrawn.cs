using System.Numerics;

namespace Engine;

/// <summary>
/// An object drawn in the world. Objects have no depth: what is drawn later covers the rest. Objects are drawn by sorting layer, then by
/// order, then the larger y first, then the older first.
/// </summary>
public abstract class WorldDrawn : Component
{
    private int _sortingLayer,
        _sortingOrder;
    private bool _changed,
        _regroup = true;
    private WorldGroup? _group;
    private SceneObject? _groupedBelow;
    private Thumbnail? _thumbnail;

    protected WorldDrawn() => TracksMoves = true;

    /// <summary>Index into `SortingLayers`.</summary>
    public int SortingLayer
    {
        get => _sortingLayer;
        set => Reshape(ref _sortingLayer, value);
    }

    public string SortingLayerName
    {
        get => SortingLayers.Name(SortingLayer);
        set => SortingLayer = SortingLayers.Named(value);
    }

    /// <summary>Order within the layer, or within the object's `WorldGroup`; higher covers lower.</summary>
    public int SortingOrder
    {
        get => _sortingOrder;
        set => Reshape(ref _sortingOrder, value);
    }

    /// <summary>
    /// True when the object keeps its own place in the order although it belongs to a group, like light that a house throws on the ground.
    /// Must be set before the object is shown.
    /// </summary>
    public bool LeavesGroup { get; set; }

    internal WorldOrder Order { get; private set; }

    /// <summary>Ground that the object may cover as seen by the lens, as of the last frame.</summary>
    public Area Bounds { get; private set; }

    internal bool IsShown { get; set; }

    /// <summary>How often the object came into view. It tells the object's newest entry in `WorldView` from outdated ones.</summary>
    internal int Showing;

    // Where the `WorldGrid` keeps the object.
    internal List<WorldDrawn>? Cell;
    internal (int X, int Y) CellPlace;
    internal int CellIndex;

    /// <summary>Returns the box in the world that holds the whole object. Called after every change of its size or place.</summary>
    protected abstract (Vector3 Min, Vector3 Max) Measure();

    protected internal abstract void Draw(DrawList list, in ClipSpace space);

    /// <summary>The `WorldView.Light` for which the colours were packed; -1 when they must be packed again.</summary>
    protected internal int Lit { get; set; } = -1;

    /// <summary>Sets a field that changes only the look.</summary>
    protected void Repaint<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Lit = -1;
        Alter();
        _thumbnail?.Repaint();
    }

    /// <summary>Reports a change of the look alone. Not needed for changes that come with the light or the zoom.</summary>
    protected void Alter()
    {
        if (IsShown)
            WorldView.Current.Alter(this);
    }

    /// <summary>Sets a field that changes the object's size or its place in the drawing order.</summary>
    protected void Reshape<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Change();
    }

    /// <summary>Has the object measured and sorted again, after a change of its size or its place in the drawing order.</summary>
    protected internal void Change()
    {
        if (_changed || !IsActive)
            return;
        _changed = true;
        if (_thumbnail is null)
            WorldView.Current.Changed(this);
        else
            _thumbnail.Repaint();
    }

    protected internal override void OnActivated()
    {
        _thumbnail = Thumbnail.Of(Owner);
        if (_thumbnail is null)
            WorldView.Current.Add(this);
        else
            _thumbnail.Add(this);
    }

    protected internal override void OnDeactivated()
    {
        if (_thumbnail is null)
            WorldView.Current.Remove(this);
        else
            _thumbnail.Remove(this);
    }

    protected internal override void OnMoved() => Change();

    /// <summary>Makes the object look for its `WorldGroup` again, after one above it has changed.</summary>
    internal void Regroup()
    {
        _regroup = true;
        Change();
    }

    /// <summary>Updates bounds and order after a change. False when the object is no longer active.</summary>
    internal bool TakeChange(out bool reordered)
    {
        reordered = false;
        _changed = false;
        if (!IsActive)
            return false;
        var y = Owner.Position.Y;
        if (_regroup || _groupedBelow != Owner.Parent)
        {
            _regroup = false;
            _groupedBelow = Owner.Parent;
            _group = LeavesGroup ? null : FindAbove<WorldGroup>();
        }
        var order = _group is { IsActive: true }
            ? new WorldOrder(_group.Order, _sortingOrder, Id)
            : new WorldOrder(_sortingLayer, _sortingOrder, y, Id);
        reordered = order.CompareTo(Order) != 0;
        Order = order;

        var (min, max) = Measure();
        // The lens looks at a slant, so what is above or below the ground covers ground beside its own x and y.
        var slant = MathF.Max(MathF.Abs(min.Z), MathF.Abs(max.Z));
        Bounds = Area.Between(new Vector2(min.X, min.Y), new Vector2(max.X, max.Y)).Grown(slant + 0.001f);
        return true;
    }
}

/// <summary>
/// Makes all world objects at and below its own be drawn as one, at this object's place in the order: a building with its banner and its
/// smoke.
/// </summary>
public sealed class WorldGroup : Component
{
    private int _sortingLayer,
        _sortingOrder;

    public WorldGroup() => TracksMoves = true;

    /// <summary>Index into `SortingLayers`.</summary>
    public int SortingLayer
    {
        get => _sortingLayer;
        set
        {
            _sortingLayer = value;
            Change();
        }
    }

    public string SortingLayerName
    {
        get => SortingLayers.Name(SortingLayer);
        set => SortingLayer = SortingLayers.Named(value);
    }

    public int SortingOrder
    {
        get => _sortingOrder;
        set
        {
            _sortingOrder = value;
            Change();
        }
    }

    internal WorldOrder Order => new(_sortingLayer, _sortingOrder, Owner.Position.Y, Id);

    protected internal override void OnActivated() => Change();

    protected internal override void OnDeactivated() => Change();

    private void Change()
    {
        using var below = new BorrowedList<WorldDrawn>();
        Owner.FindAllBelow(below.Items);
        foreach (var drawn in below.Items)
            drawn.Regroup();
    }
}
