namespace Engine;

/// Hides what lies below its object and outside its rectangle, from eyes and fingers. The rectangle must stand upright.
public sealed class Clipping : Component
{
    internal Canvas? Canvas;

    public Clipping() => TracksMoves = true;

    protected internal override void OnMoved() => Canvas?.Redraw();

    internal override void Join() => Owner.MakeRect();
}
