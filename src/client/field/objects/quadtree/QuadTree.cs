using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Verdanth;

/// <summary>
/// Stores things that lie on the map, so that all things in an area can be found quickly. Each thing has an id and a rectangle.
/// </summary>
public abstract class QuadTree<T>(int itemsPerLeaf, Area area)
    where T : class
{
    private readonly Branch _root = new(area);
    private readonly Dictionary<long, (T Data, Branch Branch)> _byId = [];

    protected abstract long GetId(T data);
    protected abstract Area GetRect(T data);

    public bool TryGetValue(long id, [NotNullWhen(true)] out T? data) => (data = _byId.GetValueOrDefault(id).Data) is not null;

    /// <summary>Adds a thing in place of any with the same id. A thing that has moved must be added again.</summary>
    public void AddData(T data)
    {
        RemoveData(data);
        var rect = GetRect(data);
        var branch = _root;
        while (true)
        {
            branch.Widen(rect);
            // A branch keeps the first `itemsPerLeaf` things. Later ones go down to the child in which their centre lies.
            if (branch.Items.Count < itemsPerLeaf || branch.Child(rect.Centre) is not { } child)
                break;
            branch = child;
        }
        branch.Items.Add((data, rect));
        _byId[GetId(data)] = (data, branch);
    }

    /// <summary>Removes the thing that was added with the same id.</summary>
    public void RemoveData(T data)
    {
        if (!_byId.Remove(GetId(data), out var stored))
            return;
        var items = stored.Branch.Items;
        for (var i = 0; i < items.Count; i++)
        {
            if (items[i].Data != stored.Data)
                continue;
            items.RemoveAt(i);
            return;
        }
    }

    public void ClearAll()
    {
        _byId.Clear();
        _root.Clear();
    }

    /// <summary>Fills the list with all things whose rectangles overlap the area.</summary>
    public void SearchArea(in Area area, List<T> found)
    {
        found.Clear();
        _root.Search(area, found);
    }

    /// <summary>Fills the list with all things whose rectangles contain the point.</summary>
    [Listed]
    public void SearchPoint(Vector2 point, List<T> found)
    {
        found.Clear();
        _root.Search(point, found);
    }

    private sealed class Branch(Area area)
    {
        private readonly Branch?[] _children = new Branch?[4];

        // The corners of a rectangle around everything in this branch and in the branches below it. The rectangle doesn't shrink when
        // things are removed.
        private Vector2 _min = new(float.MaxValue),
            _max = new(float.MinValue);

        public readonly List<(T Data, Area Rect)> Items = [];

        public void Widen(in Area rect) => (_min, _max) = (Vector2.Min(_min, rect.Min), Vector2.Max(_max, rect.Max));

        /// <summary>Returns the quarter of the branch's area that contains the point; null when the point lies outside the area.</summary>
        public Branch? Child(Vector2 point)
        {
            if (!area.Contains(point))
                return null;
            var half = area.Size / 2;
            var (right, upper) = (point.X >= area.X + half.X, point.Y >= area.Y + half.Y);
            return _children[(right ? 1 : 0) + (upper ? 2 : 0)] ??= new Branch(
                new Area(area.X + (right ? half.X : 0), area.Y + (upper ? half.Y : 0), half.X, half.Y)
            );
        }

        public void Search(in Area wanted, List<T> found)
        {
            if (!wanted.Overlaps(Area.Between(_min, _max)))
                return;
            foreach (var (data, rect) in Items)
                if (rect.Overlaps(wanted))
                    found.Add(data);
            foreach (var child in _children)
                child?.Search(wanted, found);
        }

        public void Search(Vector2 point, List<T> found)
        {
            if (!Area.Between(_min, _max).Contains(point))
                return;
            foreach (var (data, rect) in Items)
                if (rect.Contains(point))
                    found.Add(data);
            foreach (var child in _children)
                child?.Search(point, found);
        }

        public void Clear()
        {
            Items.Clear();
            (_min, _max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (var child in _children)
                child?.Clear();
        }
    }
}

/// <summary>Stores map objects, each with the size at which it is drawn.</summary>
public sealed class FieldObjectQuadTree(int itemsPerLeaf, Area area) : QuadTree<FieldObjectCommon>(itemsPerLeaf, area)
{
    private const float MinRadius = 0.1f;

    protected override long GetId(FieldObjectCommon data) => data.ObjectId;

    protected override Area GetRect(FieldObjectCommon data) =>
        Area.Around(data.GetWorldPosition(), new Vector2(MathF.Max(data.GetClientRadius(), MinRadius)));
}
