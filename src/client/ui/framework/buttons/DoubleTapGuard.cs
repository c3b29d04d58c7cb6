using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Tells the second half of a double tap from a tap that is meant. It goes by the place and not by the button, since the first half may
/// have put another button under the finger.
/// </summary>
internal sealed class DoubleTapGuard : RuntimePart
{
    private const double Pause = 0.35;

    private double _time = double.NegativeInfinity;
    private Vector2 _place;

    public static DoubleTapGuard Current => Runtime.Part<DoubleTapGuard>();

    public bool IsEcho(Finger finger) =>
        GameClock.RealTime - _time < Pause && Vector2.Distance(finger.Point, _place) < Fingers.DragDistance;

    /// <summary>A button has taken the tap.</summary>
    public void Note(Finger finger) => (_time, _place) = (GameClock.RealTime, finger.Point);
}
