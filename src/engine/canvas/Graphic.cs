using System.Numerics;

namespace Engine;

/// Something drawn in its rectangle on a canvas. Children cover their parents, later siblings the earlier ones.
public abstract class Graphic : Component
{
    private Color _color = Color.White;
    private bool _grey;

    protected Graphic() => TracksMoves = true;

    public LayoutRect Rect => Owner.MakeRect();

    public virtual Color Color
    {
        get => _color;
        set { if (_color != value) { _color = value; Redraw(); } }
    }

    /// Drawn in greys, as a sign that something is not to be had.
    public bool Grey
    {
        get => _grey;
        set { if (_grey != value) { _grey = value; Redraw(); } }
    }

    /// Fingers meet it; what it covers is out of their reach.
    public bool IsTarget { get; set; } = true;

    /// Shrinks the area that fingers meet: left, bottom, right, top, in units. Negative numbers grow it.
    public Vector4 TouchPadding { get; set; }

    /// The canvas that draws it; null until it has been collected.
    internal Canvas? Canvas { get; set; }

    /// What the drawing may cover, in the rectangle's own units.
    internal virtual Area Reach => Rect.Local;

    protected internal abstract void Draw(Painter painter);

    /// A finer test than the rectangle, for a point in the rectangle's own units.
    protected internal virtual bool IsHit(Vector2 local) => true;

    /// Must follow any change of what `Draw` shows.
    protected void Redraw() => Canvas?.Redraw();

    protected internal override void OnMoved() => Canvas?.Redraw();

    internal override void Join() => Owner.MakeRect();

    internal bool Meets(Vector2 screenPoint)
    {
        var local = Rect.FromScreen(screenPoint);
        var area = Rect.Local;
        var padding = TouchPadding;
        return new Area(area.X + padding.X, area.Y + padding.Y, area.Width - padding.X - padding.Z, area.Height - padding.Y - padding.W).Contains(local) && IsHit(local);
    }
}
