using System.Numerics;

namespace Verdanth;

/// <summary>
/// Measures how fast a finger or the mouse moves when the player ends a drag. The latest movements count most. A short rest before the
/// release makes the result slower, but not zero.
/// </summary>
internal sealed class HandSwing
{
    // Seconds after which a movement has only a third of its weight in the measured speed.
    private const double MemorySeconds = 0.045;

    // A pause between the last movement and the release counts as a rest only if it is longer than this many seconds. A moving mouse sends
    // messages at least this often.
    private const double SilenceSeconds = 0.02;

    // Pixels a second: slower fingers count as still.
    private const float MinSpeed = 60;

    // Pixels a second: faster fingers count as this fast.
    private const float MaxSpeed = 7000;

    // The last known point of the finger, and when the finger was there.
    private Vector2 _point;
    private double _lastTime;

    // The finger's latest movements, in pixels, and the seconds that they took. Older movements count less and less.
    private Vector2 _recentWay;
    private double _recentSeconds;

    public void Begin(Vector2 point, double time) => (_point, _lastTime, _recentWay, _recentSeconds) = (point, time, Vector2.Zero, 0);

    public void MoveTo(Vector2 point, double time)
    {
        Add(point - _point, time - _lastTime);
        (_point, _lastTime) = (point, time);
    }

    /// <summary>
    /// Returns the speed at the release, in pixels a second. `frameSeconds` is the length of a frame. A pause that is shorter than a frame
    /// doesn't count as a rest, since movements may be reported up to a frame late.
    /// </summary>
    public Vector2 SpeedAt(double release, double frameSeconds)
    {
        Add(Vector2.Zero, Math.Max(0, release - _lastTime - Math.Max(SilenceSeconds, frameSeconds)));
        var speed = _recentSeconds > 0 ? _recentWay / (float)_recentSeconds : Vector2.Zero;
        if (speed.Length() < MinSpeed)
            return Vector2.Zero;
        return speed.Length() > MaxSpeed ? Vector2.Normalize(speed) * MaxSpeed : speed;
    }

    // Adds a movement. Older movements and their seconds lose weight at the same rate, so that dividing them gives the mean speed of the
    // last moments.
    private void Add(Vector2 way, double seconds)
    {
        var rest = Math.Exp(-seconds / MemorySeconds);
        var weight = seconds > 0 ? MemorySeconds * (1 - rest) / seconds : 1;
        _recentWay = _recentWay * (float)rest + way * (float)weight;
        _recentSeconds = _recentSeconds * rest + seconds * weight;
    }
}
