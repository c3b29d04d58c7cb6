using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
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
            var painter = new CloudPainter((int)size[0], (int)size[1], seed, repeats: true);
            for (var row = 0; row < heaps[0]; row++)
            for (var one = 0; one < heaps[1]; one++)
            {
                var number = row * 64 + one;
                var across = size[0] / heaps[1] * (1.05f + 0.75f * Scatter.At(number, seed));
                var place = new Vector2(
                    (one + row * 0.5f + 0.6f * Scatter.At(number, seed + 1)) * size[0] / heaps[1],
                    (row + 0.8f * Scatter.At(number, seed + 2)) * size[1] / heaps[0]
                );
                painter.AddHeap(place, across, across * (0.12f + 0.2f * Scatter.At(number, seed + 3)));
                // Between them others show, deep in the shade.
                painter.AddHeap(place + new Vector2(across * 0.55f, -size[1] / heaps[0] * 0.4f), across * 1.3f, across * 0.1f, sunk: 60);
            }
            DrawClouds(brush, painter, SKRect.Create(foot, new SKSize(size[0], size[1])));
        }
    }

    /// <summary>One heap of cloud on its own, `across` units wide and about `tall` high, with its foot at the place.</summary>
    private static IEnumerable<Solid> Cloud(Node node)
    {
        var (across, tall) = (node.Number("across", 200), node.Number("tall", 40));
        yield return new Mark(node.At, 0.1f, tall, Draw);

        void Draw(Brush brush, SKPoint foot)
        {
            var (width, height) = (across * 1.3f, tall + across * 0.75f);
            var painter = new CloudPainter((int)(width * CloudFineness), (int)(height * CloudFineness), (int)node.Number("seed", 1), repeats: false);
            painter.AddHeap(new Vector2(width / 2, height - across * 0.2f) * CloudFineness, across * CloudFineness, tall * CloudFineness);
            DrawClouds(brush, painter, SKRect.Create(foot.X - width / 2, foot.Y - height + across * 0.2f, width, height));
        }
    }

    // Samples in a unit.
    private const float CloudFineness = 2;

    private static void DrawClouds(Brush brush, CloudPainter painter, SKRect place)
    {
        using var bitmap = painter.Paint();
        using var image = SKImage.FromBitmap(bitmap);
        brush.Canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear));
    }
}
