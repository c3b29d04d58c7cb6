using System.Numerics;

namespace Engine;

/// <summary>
/// Draws objects that were made for the world on a canvas, where they cannot be touched. The engine adds a thumbnail when such an object
/// becomes the child of one on a canvas. Scale the object to the size wanted.
/// </summary>
internal sealed class Thumbnail : Graphic
{
    private readonly List<WorldDrawn> _drawn = [];

    public Thumbnail() => IsTarget = false;

    internal override Area Reach => Area.Around(Vector2.Zero, new Vector2(1e6f));

    /// <summary>Returns the thumbnail that draws an object, and makes it if needed. Null for an object in the world.</summary>
    public static Thumbnail? Of(SceneObject one)
    {
        if (one.Rect?.Canvas is not { } canvas)
            return null;
        var root = one;
        while (root.Rect is { CameWithout: false } && root.Parent is { } parent && parent != canvas.Owner)
            root = parent;
        return root.Find<Thumbnail>() ?? root.Add<Thumbnail>();
    }

    public void Add(WorldDrawn drawn) => _drawn.Add(drawn);

    public void Remove(WorldDrawn drawn) => _drawn.Remove(drawn);

    internal void Repaint() => Redraw();

    protected internal override void Draw(Painter painter)
    {
        foreach (var drawn in _drawn)
            drawn.TakeChange(out _);
        _drawn.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        var first = painter.List.VertexCount;
        var space = new ClipSpace(painter.List.Size);
        foreach (var drawn in _drawn)
            drawn.Draw(painter.List, space);
        painter.List.Fade(first, painter.Alpha);
    }
}
