using SkiaSharp;

namespace Cook.Sprites;

/// <summary>
/// The light on a figure, as on the town's buildings: two steps of shadow with hard edges on the side away from the sun, and its
/// own colours warmer and lighter where the sun meets its outer edge. What hangs or lies over it throws a cool shadow on it.
/// </summary>
internal static class FigureLight
{
    private static readonly SKColor First = new(0x1d, 0x1c, 0x30, 72);
    private static readonly SKColor Second = new(0x1d, 0x1c, 0x30, 62);
    private static readonly SKColor Cast = new(0x16, 0x1c, 0x48, 112);
    private static readonly SKColor Spread = new(0x1d, 0x1c, 0x40, 64);
    private static readonly SKColor Warm = new(0x96, 0x84, 0x58);

    // The sun stands above on the left: for each unit aside a shadow lies this much lower.
    private const float Slope = 0.4f;

    // Where the shadow of what lies over the figure falls, in units of the drawing.
    private static readonly SKPoint Thrown = new(6, 15);

    private const float Soft = 5;

    // The rim lies within the outline, this far from the edge.
    private const float Ink = 2.4f;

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
            // Around the hard shadow lies a softer one.
            using var soft = SKImageFilter.CreateBlur(Soft * scale, Soft * scale);
            Shade(
                Spread,
                fill =>
                {
                    fill.ImageFilter = soft;
                    canvas.DrawImage(over, 2 * Thrown.X * scale, 2 * Thrown.Y * scale, SKSamplingOptions.Default, fill);
                }
            );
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

    /// <summary>
    /// The rim fades out `broad` units from the common edge of the drawing and of `beside`, the rest of its figure, and along the edge
    /// where that turns from the sun. It lightens what is there, so that lines and folds break it.
    /// </summary>
    public static void Rim(SKBitmap figure, float scale, float broad, SKBitmap? beside)
    {
        using var own = Solid(figure);
        using var other = beside is null ? null : Solid(beside);
        var margin = (int)MathF.Ceiling((Ink + 3 * broad) * scale);
        using var shape = Within(own, other, Ink * scale, margin);
        using var canvas = new SKCanvas(figure);
        using var tint = Fading(Warm);
        using var light = new SKPaint { ColorFilter = tint, BlendMode = SKBlendMode.ColorDodge };
        using var blur = SKImageFilter.CreateBlur(broad * scale * 0.6f, broad * scale * 0.6f);
        using var cut = new SKPaint { BlendMode = SKBlendMode.DstOut, ImageFilter = blur };
        using var keep = new SKPaint { BlendMode = SKBlendMode.DstIn };
        canvas.SaveLayer(light);
        canvas.DrawImage(shape, -margin, -margin, SKSamplingOptions.Default);
        canvas.DrawImage(shape, broad * scale - margin, broad * 0.8f * scale - margin, SKSamplingOptions.Default, cut);
        canvas.DrawImage(own, 0, 0, SKSamplingOptions.Default, keep);
        canvas.Restore();
    }

    // Along an edge that the sun only grazes, half of the blurred shape is left: there the light ends.
    private static SKColorFilter Fading(SKColor colour)
    {
        var alpha = new byte[256];
        for (var i = 0; i < 256; i++)
            alpha[i] = (byte)Math.Clamp((i - 128) * 2, 0, 255);
        return SKColorFilter.CreateTable(alpha, Only(colour.Red), Only(colour.Green), Only(colour.Blue));

        static byte[] Only(byte part) => [.. Enumerable.Repeat(part, 256)];
    }

    // Both together without their outline. What the picture's frame cuts off goes on in a margin around it, and has no edge there.
    private static SKImage Within(SKImage own, SKImage? other, float ink, int margin)
    {
        var frame = new SKImageInfo(own.Width + 2 * margin, own.Height + 2 * margin);
        using var surface = SKSurface.Create(frame);
        foreach (var image in new[] { own, other })
        {
            if (image is null)
                continue;
            using var shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKMatrix.CreateTranslation(margin, margin));
            using var paint = new SKPaint { Shader = shader };
            surface.Canvas.DrawPaint(paint);
        }
        using var pixels = surface.PeekPixels();
        Thinner.Thin(pixels.GetPixelSpan<byte>(), frame.Width, (int)MathF.Round(ink));
        return surface.Snapshot();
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
