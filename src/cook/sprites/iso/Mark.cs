using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>
/// Something drawn flat at one place, such as foliage, cloth, poles or tools. `Low` and `High` only decide which solids it is drawn in
/// front of.
/// </summary>
public sealed class Mark : Solid
{
    private readonly Action<Brush, SKPoint> _draw;
    private readonly (float Across, float Height) _shadow;
    private readonly Vector3 _foot;

    /// <summary>
    /// Creates something that stands at `foot`. Its shadow is an oval about `shade` cells wide, and longer the greater `height` is. With a
    /// `shade` of 0 it has none.
    /// </summary>
    public Mark(Vector3 foot, float radius, float height, Action<Brush, SKPoint> draw, float shade = 0)
    {
        (_foot, _draw, _shadow) = (foot, draw, (shade, height));
        Low = foot - new Vector3(radius, radius, 0);
        High = foot + new Vector3(radius, radius, height);
    }

    public override void Draw(Brush brush) => _draw(brush, Grid.Project(_foot));

    public override IEnumerable<Vector3[]> Shadow
    {
        get
        {
            if (_shadow.Across <= 0)
                yield break;
            var centre = Grid.Shadow(_foot with { Z = _foot.Z + _shadow.Height * 0.3f });
            var stretch = _shadow.Across * 0.5f + MathF.Min(_shadow.Height, 40) * 0.004f;
            var oval = new Vector3[16];
            for (var i = 0; i < oval.Length; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.PI / 8);
                // The oval is longer in the shadow's direction (x, -y) than across it.
                var (along, across) = (cos * stretch * 1.25f, sin * _shadow.Across * 0.42f);
                oval[i] = centre + new Vector3(along * 0.7f + across * 0.7f, -along * 0.7f + across * 0.7f, 0);
            }
            yield return oval;
        }
    }
}
