using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Tells the rest of a double or triple tap from a tap that is meant. It goes by the place and not by the button, since the first tap may
/// have put another button under the finger.
/// </summary>
internal sealed class DoubleTapGuard : RuntimePart
{
    private const double Pause = 0.35;
    private const double LongestSeries = 0.8;

    private double _taken = double.NegativeInfinity,
        _last = double.NegativeInfinity;
    private Vector2 _place;

    public static DoubleTapGuard Current => Runtime.Part<DoubleTapGuard>();

    /// <summary>Each echo may have one of its own, for a while.</summary>
    public bool IsEcho(Finger finger)
    {
        var now = GameClock.RealTime;
        var isEcho = now - _last < Pause && now - _taken < LongestSeries && Vector2.Distance(finger.Point, _place) < Fingers.DragDistance;
        if (isEcho)
            _last = now;
        return isEcho;
    }

    /// <summary>A button has taken the tap.</summary>
    public void Note(Finger finger) => (_taken, _last, _place) = (GameClock.RealTime, GameClock.RealTime, finger.Point);
}
