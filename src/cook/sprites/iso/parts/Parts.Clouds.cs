using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // Samples in a unit.
    private const int CloudFineness = 2;

    /// <summary>
    /// A sea of clouds that goes on beyond its edges: `size` is its width and height, `heaps` the number of rows and the clouds in each,
    /// `seed` picks the clouds.
    /// </summary>
    private static IEnumerable<Solid> CloudSea(Node node)
    {
        var size = node.Numbers("size", 1024, 1024);
        var heaps = node.Numbers("heaps", 9, 5);
        var seed = (int)node.Number("seed", 1);
        yield return new Mark(node.At, 0.1f, 1, Draw);

        void Draw(Brush brush, SKPoint foot)
        {
            var painter = new CloudPainter((int)size[0] * CloudFineness, (int)size[1] * CloudFineness, CloudFineness, seed);
            for (var row = 0; row < heaps[0]; row++)
            for (var one = 0; one < heaps[1]; one++)
            {
                var number = row * 64 + one;
                var across = size[0] / heaps[1] * (0.9f + 1.2f * MathF.Pow(Scatter.At(number, seed), 1.4f));
                var place = new Vector2(
                    (one + row * 0.5f + 0.6f * Scatter.At(number, seed + 1)) * size[0] / heaps[1],
                    (row + 0.8f * Scatter.At(number, seed + 2)) * size[1] / heaps[0]
                );
                painter.AddHeap(place, across, across * (0.12f + 0.2f * Scatter.At(number, seed + 3)));
                // Between them others show, deep in the shade.
                painter.AddHeap(place + new Vector2(across * 0.55f, -size[1] / heaps[0] * 0.4f), across * 1.3f, across * 0.1f, sunk: 50);
            }
            using var bitmap = painter.Paint();
            using var image = SKImage.FromBitmap(bitmap);
            var frame = SKRect.Create(foot, new SKSize(size[0], size[1]));
            brush.Canvas.DrawImage(image, frame, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
    }
}
