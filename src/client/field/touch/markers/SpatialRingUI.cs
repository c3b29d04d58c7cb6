using System.Numerics;

namespace Verdanth;

/// <summary>A ring on the ground around an object or a position. With `CountDown` it fills up and disappears at the end.</summary>
public sealed class SpatialRingUI : Component, IPooled
{
    // The width of the ring's line, in pixels of a screen that is 720 high.
    private const float LineWidth = 5;

    // The ring appears larger than its object, by this factor, and shrinks to the right size.
    private const float StartScale = 1.35f;

    // Seconds in which the ring shrinks.
    private const double CloseSeconds = 0.16;

    [Required]
    private WorldRing _rim;
    private WorldRing? _filling;

    private float _size = 1,
        _radius,
        _seconds,
        _elapsedTime;

    public IInputVisualizableProxy? Target { get; private set; }

    /// <summary>Moves the ring with an object and gives it the object's size.</summary>
    public void Follow(IInputVisualizableProxy target)
    {
        Target = target;
        Stay(target.GetVisualPosition(), target.GetVisualRadius());
    }

    public void Stay(Vector2 place, float radius)
    {
        Owner.Position = new Vector3(place, 0);
        _radius = radius;
        Draw();
    }

    public void CountDown(float seconds) => _seconds = seconds;

    public void OnReused()
    {
        (_seconds, _elapsedTime) = (0, 0);
        Tween.Float(Use, () => _size, size => _size = size, 1, CloseSeconds).From(StartScale).OnRealTime();
    }

    public void OnReturn() => Target = null;

    protected override void OnFrame()
    {
        if (Target is not null)
            (Owner.Position, _radius) = (new Vector3(Target.GetVisualPosition(), 0), Target.GetVisualRadius());
        _elapsedTime += TimeUtil.DeltaTime;
        if (_seconds > 0 && _elapsedTime >= _seconds)
            Owner.Active = false;
        else
            Draw();
    }

    private void Draw()
    {
        // Objects that draw a ring of their own need this one only while it counts down.
        var isNeeded = _seconds > 0 || Target is not { WearsRing: true };
        var radius = isNeeded ? MathF.Max(0, _radius) * _size : 0;
        _rim.Radius = radius;
        _rim.Width = LineWidth * SpatialUIManager.UnitsToPixel;
        if (_filling is null)
            return;
        _filling.Radius = radius;
        if (_seconds > 0)
            _filling.Degrees = 360 * MathF.Min(1, _elapsedTime / _seconds);
    }
}
