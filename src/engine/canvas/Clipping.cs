using System.Numerics;

namespace Engine;

/// <summary>Hides what lies below its object and outside its rectangle, from eyes and fingers. The rectangle must stand upright.</summary>
public sealed class Clipping : Component
{
    internal Canvas? Canvas;

    /// <summary>Set for an object that moves behind a window of its own size, and is clipped itself: how far it has moved.</summary>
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
