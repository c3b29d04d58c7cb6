using System.Numerics;

namespace Engine;

/// <summary>
/// Cuts off everything below its object that lies outside the object's rectangle, so that it is neither seen nor touched. The rectangle
/// must stand upright.
/// </summary>
public sealed class Clipping : Component
{
    internal Canvas? Canvas;

    /// <summary>
    /// How far the object itself has scrolled, such as a long text in a text field. The rectangle then stays where the object was before,
    /// and cuts off the object's own text or picture, too. Null when the object does not scroll.
    /// </summary>
    internal Vector2? Moved;

    internal Area Area
    {
        get
        {
            var rect = Owner.Rect!;
            if (Moved is not { } moved)
                return rect.OnScreen;
            var local = rect.Local;
            return Area.Between(rect.ToScreen(local.Min - moved), rect.ToScreen(local.Max - moved));
        }
    }

    public Clipping() => TracksMoves = true;

    protected internal override void OnMoved() => Canvas?.Redraw();

    internal override void Join() => Owner.MakeRect();
}
