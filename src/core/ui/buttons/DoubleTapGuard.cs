using System.Numerics;

namespace Verdanth;

/// <summary>
/// Finds the extra taps of a double or triple tap, which buttons must ignore. It compares where the taps are and not which buttons they
/// hit, since the first tap may have put another button under the finger.
/// </summary>
internal sealed class DoubleTapGuard : RuntimePart
{
    private const double LongestPauseSeconds = 0.35;
    private const double LongestSeriesSeconds = 0.8;

    private double _acceptedAt = double.NegativeInfinity,
        _lastTapAt = double.NegativeInfinity;
    private Vector2 _position;

    public static DoubleTapGuard Current => Runtime.Part<DoubleTapGuard>();

    /// <summary>Whether this tap is an echo: an extra tap that follows a recent tap at the same position.</summary>
    public bool IsEcho(Finger finger)
    {
        var now = GameClock.RealTime;
        var isExtraTap =
            now - _lastTapAt < LongestPauseSeconds
            && now - _acceptedAt < LongestSeriesSeconds
            && Vector2.Distance(finger.Point, _position) < Fingers.DragDistance;
        if (isExtraTap)
            _lastTapAt = now;
        return isExtraTap;
    }

    /// <summary>Remembers a tap that a button has accepted.</summary>
    public void Note(Finger finger) => (_acceptedAt, _lastTapAt, _position) = (GameClock.RealTime, GameClock.RealTime, finger.Point);
}
