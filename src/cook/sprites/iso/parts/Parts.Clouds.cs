using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // Pixels per unit in a sea of clouds.
    private const int SeaFineness = 2;

    // Pixels per unit in a single cloud, which is shown larger than those of a sea.
    private const int CloudFineness = 6;

    // The widths of the heaps in a sea of clouds, as factors of the room that each has.
    private static readonly float[] HeapSizes = [0.7f, 0.85f, 1.3f, 0.75f, 2.2f];

    // A sea of clouds that can be repeated without a seam. `size` is its width and height, `heaps` the number of rows and of heaps in
    // each, and `seed` picks the clouds.
    private static IEnumerable<Solid> CloudSea(Node node)
    {
        var size = node.Numbers("size", 1024, 1024);
        var heaps = node.Numbers("heaps", 9, 5);
        var seed = (int)node.Number("seed", 1);
        yield return new Mark(node.At, 0.1f, 1, Draw);

        void Draw(Brush brush, SKPoint foot)
        {
            var painter = new CloudPainter((int)size[0] * SeaFineness, (int)size[1] * SeaFineness, SeaFineness, seed);
            for (var row = 0; row < heaps[0]; row++)
            for (var one = 0; one < heaps[1]; one++)
            {
                var number = row * 64 + one;
                var across = size[0] / heaps[1] * HeapSizes[(int)(Scatter.At(number, seed) * HeapSizes.Length)];
                var place = new Vector2(
                    (one + row * 0.5f + 0.6f * Scatter.At(number, seed + 1)) * size[0] / heaps[1],
                    (row + 0.8f * Scatter.At(number, seed + 2)) * size[1] / heaps[0]
                );
                painter.AddHeap(place, across, across * (0.12f + 0.2f * Scatter.At(number, seed + 3)));
                // Between the heaps, others show deep in the shade.
                painter.AddHeap(place + new Vector2(across * 0.55f, -size[1] / heaps[0] * 0.4f), across * 1.3f, across * 0.1f, sunk: 50);
            }
            using var bitmap = painter.Paint();
            using var image = SKImage.FromBitmap(bitmap);
            var frame = SKRect.Create(foot, new SKSize(size[0], size[1]));
            brush.Canvas.DrawImage(image, frame, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
    }

    // How far a single cloud is shrunk and blurred for its soft edge, as a fraction of its width.
    private const float EdgeInset = 0.04f;

    // A single cloud, `across` units wide. It has heaps in front of one another, which end in mist. `seed` picks them.
    private static IEnumerable<Solid> Cloud(Node node)
    {
        var (across, seed) = (node.Number("across", 200), (int)node.Number("seed", 1));
        yield return new Mark(node.At, 0.1f, 1, Draw);

        void Draw(Brush brush, SKPoint foot)
        {
            // The clouds are painted `depth` units high, but only the upper `height` units are shown.
            var (width, height, depth) = (MathF.Round(across * 1.15f), MathF.Round(across * 0.75f), MathF.Round(across * 1.1f));
            var painter = new CloudPainter((int)width * CloudFineness, (int)depth * CloudFineness, CloudFineness, seed) { IsAlone = true };
            // One heap behind, one on each side, and one in front.
            foreach (
                var (aside, down, size) in (ReadOnlySpan<(float, float, float)>)
                    [(-0.04f, 0.66f, 0.62f), (0.24f, 0.78f, 0.52f), (-0.25f, 0.82f, 0.54f), (0.03f, 0.96f, 0.62f)]
            )
            {
                var chance = Scatter.At((int)(down * 100), seed);
                var heap = across * size * (0.85f + 0.3f * chance);
                var place = new Vector2(width / 2 + (seed % 2 * 2 - 1) * aside * across * (0.85f + 0.3f * chance), height * down);
                painter.AddHeap(place, heap, heap * (0.2f + 0.2f * Scatter.At((int)(down * 100), seed + 1)));
            }
            using var bitmap = painter.Paint();
            using var image = SKImage.FromBitmap(bitmap);
            var frame = SKRect.Create(foot.X - width / 2, foot.Y - height, width, height);
            var part = new SKRect(0, 0, bitmap.Width, height * CloudFineness);
            brush.Canvas.SaveLayer();
            brush.Canvas.DrawImage(image, part, frame, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            // Gives the cloud a soft edge: only what its shrunk and blurred copy covers is kept.
            using var within = SKImageFilter.CreateErode(across * EdgeInset, across * EdgeInset);
            using var soft = SKImageFilter.CreateBlur(across * EdgeInset * 0.7f, across * EdgeInset * 0.7f, within);
            using var fade = new SKPaint { ImageFilter = soft, BlendMode = SKBlendMode.DstIn };
            brush.Canvas.DrawImage(image, part, frame, new SKSamplingOptions(SKFilterMode.Linear), fade);
            brush.Canvas.Restore();
        }
    }
}
