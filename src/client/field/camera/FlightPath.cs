using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A place that the camera looks at, and its distance from there.</summary>
public readonly record struct CameraView(Vector2 Place, float Distance);

/// <summary>
/// The camera's way from one view to another. On a long way it rises, so that the ground never rushes by, and on each part of the way as much
/// is new to the eye as on any other.
/// </summary>
public readonly struct FlightPath
{
    // The more, the higher it rises for the same way.
    private const double Rise = 0.9;

    // A shorter way, in parts of the ground that is seen, is a mere change of the distance.
    private const double NoWay = 0.001;

    private readonly CameraView _from,
        _to;

    // Of the curve's two ends, measured from its highest point.
    private readonly double _start,
        _end;
    private readonly float _way;

    /// <summary>`breadth` is how much ground is seen from one unit's distance.</summary>
    public FlightPath(CameraView from, CameraView to, float breadth)
    {
        (_from, _to) = (from, to);
        _way = Vector2.Distance(from.Place, to.Place);
        var (near, far) = ((double)from.Distance * breadth, (double)to.Distance * breadth);
        var curved = Rise * Rise * _way;
        if (_way > Math.Max(near, far) * NoWay)
        {
            _start = -Math.Asinh((far * far - near * near + curved * curved) / (2 * near * curved));
            _end = -Math.Asinh((far * far - near * near - curved * curved) / (2 * far * curved));
        }
        else
            (_way, _end) = (0, Math.Log(far / near));
    }

    /// <summary>How much there is to be seen on the way: each unit is a view that is e times as large, or as many new views.</summary>
    public float Length => (float)Math.Abs(_end - _start);

    /// <summary>From 0, where the flight begins, to 1.</summary>
    public CameraView At(float part)
    {
        if (part <= 0 || part >= 1)
            return part <= 0 ? _from : _to;
        var here = _start + (_end - _start) * part;
        if (_way == 0)
            return new CameraView(Vector2.Lerp(_from.Place, _to.Place, part), _from.Distance * (float)Math.Exp(here));
        var distance = _from.Distance * Math.Cosh(_start) / Math.Cosh(here);
        // Both ends are exact by this measure of the way.
        var done = (Math.Tanh(here) - Math.Tanh(_start)) / (Math.Tanh(_end) - Math.Tanh(_start));
        return new CameraView(Vector2.Lerp(_from.Place, _to.Place, (float)done), (float)distance);
    }
}
