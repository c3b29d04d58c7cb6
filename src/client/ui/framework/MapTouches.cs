using System.Numerics;
using Engine;

namespace Verdanth;

/// What fingers do on the map, where no interface lies below them.
public sealed class MapTouches : RuntimePart
{
    private readonly Signal _tapped = new(), _pinched = new();
    private readonly Signal<(Vector2 Point, Vector2 Move)> _panned = new();

    private static MapTouches Current => Runtime.Part<MapTouches>();

    /// A finger went down and up without moving.
    public static Signal Tapped => Current._tapped;

    public static Signal<(Vector2 Point, Vector2 Move)> Panned => Current._panned;

    /// Two fingers, or the wheel.
    public static Signal Pinched => Current._pinched;

    protected override void Begin(Runtime runtime)
    {
        Fingers.Released.Listen(finger =>
        {
            if (!finger.BeganOverUi && !HasMoved(finger)) _tapped.Raise();
        });
        Fingers.Moved.Listen(finger =>
        {
            if (finger.BeganOverUi || !HasMoved(finger)) return;
            if (Fingers.AllDown.Count(one => !one.BeganOverUi) > 1) _pinched.Raise();
            else _panned.Raise((finger.Point, finger.Delta));
        });
        Fingers.WheelTurned.Listen(turn =>
        {
            if (!turn.IsOverUi) _pinched.Raise();
        });
    }

    private static bool HasMoved(Finger finger) => Vector2.Distance(finger.Start, finger.Point) >= Fingers.DragDistance;
}
