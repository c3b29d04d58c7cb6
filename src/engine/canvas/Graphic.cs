using System.Numerics;

namespace Engine;

/// <summary>Something drawn in its rectangle on a canvas. Children cover their parents, later siblings the earlier ones.</summary>
public abstract class Graphic : Component
{
    private Color _color = Color.White;
    private bool _grey;

    protected Graphic() => TracksMoves = true;

    public LayoutRect Rect => Owner.MakeRect();

    public virtual Color Color
    {
        get => _color;
        set
        {
            if (_color != value)
            {
                _color = value;
                Redraw();
            }
        }
    }

    /// <summary>Whether the graphic is drawn in greys, to show that something is not available.</summary>
    public bool Grey
    {
        get => _grey;
        set
        {
            if (_grey != value)
            {
                _grey = value;
                Redraw();
            }
        }
    }

    /// <summary>Whether the graphic can be touched. It then keeps touches from whatever it covers.</summary>
    public bool IsTarget { get; set; } = true;

    /// <summary>Shrinks the area that can be touched: left, bottom, right, top, in units. Negative numbers enlarge it.</summary>
    public Vector4 TouchPadding { get; set; }

    /// <summary>The canvas that draws the graphic. Null until that canvas has listed its graphics.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>Area that the drawing may cover, in the rectangle's own units.</summary>
    internal virtual Area Reach => Rect.Local;

    protected internal abstract void Draw(Painter painter);

    /// <summary>Whether a touch at a point within the rectangle hits the graphic. The point is in the rectangle's own units.</summary>
    protected internal virtual bool IsHit(Vector2 local) => true;

    /// <summary>Makes the canvas draw the graphic anew. Must follow any change of what `Draw` shows.</summary>
    protected void Redraw() => Canvas?.Redraw();

    protected internal override void OnMoved() => Canvas?.Redraw();

    internal override void Join() => Owner.MakeRect();

    internal bool Meets(Vector2 screenPoint)
    {
        var local = Rect.FromScreen(screenPoint);
        var area = Rect.Local;
        var padding = TouchPadding;
        return new Area(
                area.X + padding.X,
                area.Y + padding.Y,
                area.Width - padding.X - padding.Z,
                area.Height - padding.Y - padding.W
            ).Contains(local) && IsHit(local);
    }
}
