using SkiaSharp;

namespace Cook.Sprites;

/// <summary>
/// The light on a figure, as on the town's buildings: two steps of shadow with hard edges on the side away from the sun. What hangs or
/// lies over it throws a shadow of the same kind.
/// </summary>
internal static class FigureLight
{
    private static readonly SKColor First = new(0x1d, 0x1c, 0x30, 72);
    private static readonly SKColor Second = new(0x1d, 0x1c, 0x30, 62);
    private static readonly SKColor Cast = new(0x1d, 0x1c, 0x30, 84);

    // The sun stands above on the left: for each unit aside a shadow lies this much lower.
    private const float Slope = 0.4f;

    // Where the shadow of what lies over the figure falls, in units of the drawing.
    private static readonly SKPoint Thrown = new(4, 10);

    /// <summary>`depth` is how far the first shadow reaches in, in units of the drawing; `above` is what lies over the figure.</summary>
    public static void Fall(SKBitmap figure, float scale, float depth, SKBitmap? above)
    {
        using var shape = Solid(figure);
        using var canvas = new SKCanvas(figure);
        if (depth > 0)
        {
            Band(First, depth);
            Band(Second, depth * 0.45f);
        }
        if (above is not null)
        {
            using var over = Solid(above);
            Shade(Cast, fill => canvas.DrawImage(over, Thrown.X * scale, Thrown.Y * scale, SKSamplingOptions.Default, fill));
        }

        // What is nearer than `reach` to the far edge.
        void Band(SKColor colour, float reach) =>
            Shade(
                colour,
                fill =>
                {
                    using var cut = new SKPaint { BlendMode = SKBlendMode.DstOut };
                    canvas.DrawImage(shape, 0, 0, SKSamplingOptions.Default, fill);
                    canvas.DrawImage(shape, -reach * scale, -reach * Slope * scale, SKSamplingOptions.Default, cut);
                }
            );

        void Shade(SKColor colour, Action<SKPaint> draw)
        {
            using var tint = SKColorFilter.CreateBlendMode(colour.WithAlpha(255), SKBlendMode.SrcIn);
            using var fill = new SKPaint { ColorFilter = tint };
            using var keep = new SKPaint { BlendMode = SKBlendMode.DstIn };
            using var whole = new SKPaint { Color = SKColors.White.WithAlpha(colour.Alpha), BlendMode = SKBlendMode.SrcATop };
            canvas.SaveLayer(whole);
            draw(fill);
            canvas.DrawImage(shape, 0, 0, SKSamplingOptions.Default, keep);
            canvas.Restore();
        }
    }

    // The shadow on the ground, steam and a lamp's shine take no light.
    private static SKImage Solid(SKBitmap figure)
    {
        var same = new byte[256];
        var alpha = new byte[256];
        for (var i = 0; i < 256; i++)
            (same[i], alpha[i]) = ((byte)i, (byte)Math.Clamp((i - 128) * 2, 0, 255));
        using var only = SKColorFilter.CreateTable(alpha, same, same, same);
        using var paint = new SKPaint { ColorFilter = only };
        using var surface = SKSurface.Create(figure.Info);
        surface.Canvas.DrawBitmap(figure, 0, 0, SKSamplingOptions.Default, paint);
        return surface.Snapshot();
    }
}
