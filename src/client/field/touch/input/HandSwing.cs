using System.Numerics;

namespace Verdanth;

/// <summary>How fast a hand moves when it lets go. What it did last counts most, and a short rest before the release only slows it.</summary>
internal sealed class HandSwing
{
    // Seconds after which a movement counts for about a third.
    private const double Memory = 0.045;

    // A mouse that moves tells so at least this often: a shorter silence is no rest.
    private const double Silence = 0.02;

    // Slower than this, in pixels a second, a hand has stopped. No hand is faster than the other.
    private const float Stopped = 60;
    private const float Fastest = 7000;

    private Vector2 _point,
        _way;
    private double _last,
        _seconds;

    public void Begin(Vector2 point, double time) => (_point, _last, _way, _seconds) = (point, time, Vector2.Zero, 0);

    public void MoveTo(Vector2 point, double time)
    {
        Pass(point - _point, time - _last);
        (_point, _last) = (point, time);
    }

    /// <summary>Pixels a second at the release. In slow frames nobody can tell a rest from a frame's length.</summary>
    public Vector2 SpeedAt(double release, double frameSeconds)
    {
        Pass(Vector2.Zero, Math.Max(0, release - _last - Math.Max(Silence, frameSeconds)));
        var speed = _seconds > 0 ? _way / (float)_seconds : Vector2.Zero;
        if (speed.Length() < Stopped)
            return Vector2.Zero;
        return speed.Length() > Fastest ? Vector2.Normalize(speed) * Fastest : speed;
    }

    // Both sums fade alike, so that their ratio is a mean that looks back for a moment.
    private void Pass(Vector2 way, double seconds)
    {
        var rest = Math.Exp(-seconds / Memory);
        var weight = seconds > 0 ? Memory * (1 - rest) / seconds : 1;
        _way = _way * (float)rest + way * (float)weight;
        _seconds = _seconds * rest + seconds * weight;
    }
}
