using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>A block with upright sides. `detail` draws whatever it needs beyond plain faces.</summary>
public sealed class Box : Solid
{
    private readonly SKColor _side,
        _top;
    private readonly float _taper;
    private readonly Action<Brush>? _detail;

    /// <summary>Creates a block whose upper edge is drawn in by `taper` cells on each side.</summary>
    public Box(Vector3 low, Vector3 size, SKColor side, SKColor? top = null, float taper = 0, Action<Brush>? detail = null)
    {
        (Low, High) = (low, low + size);
        (_side, _top, _taper, _detail) = (side, top ?? side, taper, detail);
    }

    public override void Draw(Brush brush)
    {
        brush.Solid(Faces(Low, High, _side, _top, _taper));
        _detail?.Invoke(brush);
    }

    public static List<Face> Faces(Vector3 low, Vector3 high, SKColor side, SKColor top, float taper = 0)
    {
        Vector3 a = low,
            b = new(high.X, low.Y, low.Z),
            c = new(high.X, high.Y, low.Z),
            d = new(low.X, high.Y, low.Z);
        Vector3 e = new(a.X + taper, a.Y + taper, high.Z),
            f = new(b.X - taper, b.Y + taper, high.Z);
        Vector3 g = new(c.X - taper, c.Y - taper, high.Z),
            h = new(d.X + taper, d.Y - taper, high.Z);
        return
        [
            new Face([d, a, e, h], side) { Tone = Tones.Left },
            new Face([a, b, f, e], side) { Tone = Tones.Right },
            new Face([e, f, g, h], top),
        ];
    }
}
