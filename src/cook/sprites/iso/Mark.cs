using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>Anything drawn flat at one place: foliage, cloth, poles, tools. Its room only decides the order and the shadow.</summary>
public sealed class Mark : Solid
{
    private readonly Action<Brush, SKPoint> _draw;
    private readonly (float Across, float Height) _shadow;
    private readonly Vector3 _foot;

    /// <summary>The shadow is an oval as wide as `shade` cells, thrown by something of the given height.</summary>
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
                // Longer along the shadow's direction (x, -y) than across it.
                var (along, across) = (cos * stretch * 1.25f, sin * _shadow.Across * 0.42f);
                oval[i] = centre + new Vector3(along * 0.7f + across * 0.7f, -along * 0.7f + across * 0.7f, 0);
            }
            yield return oval;
        }
    }
}
