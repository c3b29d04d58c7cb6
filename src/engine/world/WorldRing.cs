using System.Numerics;

namespace Engine;

/// <summary>A circle on the ground: a ring of some width, a filled disc, or a part of either that grows with time.</summary>
public sealed class WorldRing : WorldDrawn
{
    private readonly Strip _strip = new();
    private Vector3[] _points = [];
    private float _radius = 1,
        _width,
        _degrees = 360,
        _start;
    private Color _color = Color.White;
    private Func<float, Color>? _solid;

    public float Radius
    {
        get => _radius;
        set => Reshape(ref _radius, value);
    }

    /// <summary>Width of the ring from its edge inwards, in units; 0 fills the circle.</summary>
    public float Width
    {
        get => _width;
        set => Repaint(ref _width, value);
    }

    public Color Color
    {
        get => _color;
        set => Repaint(ref _color, value);
    }

    /// <summary>Part of the circle that is drawn, from 0 to 360, clockwise from `Start`.</summary>
    public float Degrees
    {
        get => _degrees;
        set => Repaint(ref _degrees, value);
    }

    /// <summary>Where the drawn part begins, in degrees clockwise from the top.</summary>
    public float Start
    {
        get => _start;
        set => Repaint(ref _start, value);
    }

    protected override (Vector3 Min, Vector3 Max) Measure()
    {
        var reach = _radius * MathF.Max(MathF.Abs(Owner.Scale.X), MathF.Abs(Owner.Scale.Y));
        return (Owner.Position - new Vector3(reach, reach, 0), Owner.Position + new Vector3(reach, reach, 0));
    }

    protected internal override void Draw(DrawList list, in ClipSpace space)
    {
        var degrees = Math.Clamp(Degrees, 0, 360);
        if (degrees <= 0 || _radius <= 0 || Color.A <= 0)
            return;
        var scale = (MathF.Abs(Owner.Scale.X) + MathF.Abs(Owner.Scale.Y)) / 2;
        var width = _width <= 0 || _width > _radius ? _radius : _width;
        // With this many corners, the drawn edge is less than a quarter of a pixel off the true circle.
        var pixels = _radius * scale / space.PixelAt(Owner.Position);
        var full = Math.Clamp((int)(MathF.PI / MathF.Sqrt(0.5f / MathF.Max(pixels, 1))), 12, 180);
        var steps = Math.Max(1, (int)MathF.Ceiling(full * degrees / 360));
        var closed = degrees >= 360;
        var count = closed ? steps : steps + 1;
        if (_points.Length < count)
            _points = new Vector3[Math.Max(count, 181)];
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((Start + degrees * i / steps) * (MathF.PI / 180));
            _points[i] = Owner.ToWorldPoint(new Vector3(sin, cos, 0) * (_radius - width / 2));
        }
        _solid ??= _ => Color;
        _strip.Draw(list, space, _points.AsSpan(0, count), width * scale, closed, Texture.White, _solid, default);
    }
}
