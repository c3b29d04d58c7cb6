using System.Numerics;

namespace Verdanth;

/// <summary>What the camera sees: the position at which it looks, and its distance from there.</summary>
public readonly record struct CameraView(Vector2 Place, float Distance);

/// <summary>
/// The camera's way from one view to another. On a long way the camera rises, so that the ground never rushes by and the view changes at an
/// even pace.
/// </summary>
public readonly struct FlightPath
{
    // How high the camera rises during the flight: the larger this number, the higher.
    private const double RiseFactor = 0.9;

    // If the way over the ground is shorter than this part of the ground in view, the flight only changes the camera's distance.
    private const double MinWay = 0.001;

    private readonly CameraView _from,
        _to;

    // The flight follows a curve whose highest point has the parameter 0. These are the parameters at which the flight starts and ends.
    private readonly double _start,
        _end;

    // Map units between the positions at both ends; 0 if the flight only changes the camera's distance.
    private readonly float _way;

    /// <summary>`breadth` is how many map units are seen across the screen for each unit of the camera's distance.</summary>
    public FlightPath(CameraView from, CameraView to, float breadth)
    {
        (_from, _to) = (from, to);
        _way = Vector2.Distance(from.Place, to.Place);
        var (near, far) = ((double)from.Distance * breadth, (double)to.Distance * breadth);
        var curved = RiseFactor * RiseFactor * _way;
        if (_way > Math.Max(near, far) * MinWay)
        {
            _start = -Math.Asinh((far * far - near * near + curved * curved) / (2 * near * curved));
            _end = -Math.Asinh((far * far - near * near - curved * curved) / (2 * far * curved));
        }
        else
            (_way, _end) = (0, Math.Log(far / near));
    }

    /// <summary>
    /// How much the view changes on the way, which decides the flight's seconds. A mere zoom by the factor e has the length 1.
    /// </summary>
    public float Length => (float)Math.Abs(_end - _start);

    /// <summary>Returns the view at this fraction of the way, from 0 to 1.</summary>
    public CameraView At(float part)
    {
        if (part <= 0 || part >= 1)
            return part <= 0 ? _from : _to;
        var here = _start + (_end - _start) * part;
        if (_way == 0)
            return new CameraView(Vector2.Lerp(_from.Place, _to.Place, part), _from.Distance * (float)Math.Exp(here));
        var distance = _from.Distance * Math.Cosh(_start) / Math.Cosh(here);
        // Scaled so that the position is exact at both ends.
        var done = (Math.Tanh(here) - Math.Tanh(_start)) / (Math.Tanh(_end) - Math.Tanh(_start));
        return new CameraView(Vector2.Lerp(_from.Place, _to.Place, (float)done), (float)distance);
    }
}
