using SkiaSharp;

namespace Cook.Sprites;

/// <summary>
/// Draws the light on a figure, as on the city's buildings. The side away from the sun gets two steps of shadow with hard edges, and the
/// edge towards the sun is warmer and lighter. Whatever lies over the figure throws a cool shadow on it.
/// </summary>
internal static class FigureLight
{
    private static readonly SKColor BroadShadow = new(0x1d, 0x1c, 0x30, 72);
    private static readonly SKColor NarrowShadow = new(0x1d, 0x1c, 0x30, 62);
    private static readonly SKColor CastShadow = new(0x16, 0x1c, 0x48, 112);
    private static readonly SKColor SoftCastShadow = new(0x1d, 0x1c, 0x40, 64);
    private static readonly SKColor RimLight = new(0x96, 0x84, 0x58);

    // The sun is at the upper left: a shadow falls this much lower for each unit that it falls to the right.
    private const float ShadowSlope = 0.4f;

    // How far to the right and down something throws its shadow on the figure below it, in units of the drawing.
    private static readonly SKPoint CastOffset = new(6, 15);

    // How much the soft shadow around a hard one is blurred, in units of the drawing.
    private const float CastBlur = 5;

    // The width of a figure's outline, in units of the drawing. The light along the edge begins inside it.
    private const float OutlineWidth = 2.4f;

    /// <summary>
    /// Draws two shadows along the edge away from the sun, the broader one `depth` units of the drawing wide, and that of `above`, which
    /// lies over the figure.
    /// </summary>
    public static void DrawShadows(SKBitmap figure, float scale, float depth, SKBitmap? above)
    {
        using var shape = Solid(figure);
        using var canvas = new SKCanvas(figure);
        if (depth > 0)
        {
            Band(BroadShadow, depth);
            Band(NarrowShadow, depth * 0.45f);
        }
        if (above is not null)
        {
            using var over = Solid(above);
            Shade(CastShadow, fill => canvas.DrawImage(over, CastOffset.X * scale, CastOffset.Y * scale, SKSamplingOptions.Default, fill));
            // A softer shadow lies around the hard one.
            using var soft = SKImageFilter.CreateBlur(CastBlur * scale, CastBlur * scale);
            Shade(
                SoftCastShadow,
                fill =>
                {
                    fill.ImageFilter = soft;
                    canvas.DrawImage(over, 2 * CastOffset.X * scale, 2 * CastOffset.Y * scale, SKSamplingOptions.Default, fill);
                }
            );
        }

        // Darkens what is nearer than `reach` to the figure's edge away from the sun.
        void Band(SKColor colour, float reach) =>
            Shade(
                colour,
                fill =>
                {
                    using var cut = new SKPaint { BlendMode = SKBlendMode.DstOut };
                    canvas.DrawImage(shape, 0, 0, SKSamplingOptions.Default, fill);
                    canvas.DrawImage(shape, -reach * scale, -reach * ShadowSlope * scale, SKSamplingOptions.Default, cut);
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
    /// Lightens a figure along its edge towards the sun. The light fades out over `broad` units of the drawing, and ends where the edge
    /// turns away from the sun. `beside` is the rest of the figure when only one of its layers is drawn: no light falls where the two meet.
    /// Lines and folds stay visible in the light.
    /// </summary>
    public static void DrawRim(SKBitmap figure, float scale, float broad, SKBitmap? beside)
    {
        using var own = Solid(figure);
        using var other = beside is null ? null : Solid(beside);
        var margin = (int)MathF.Ceiling((OutlineWidth + 3 * broad) * scale);
        using var shape = ShapeWithoutOutline(own, other, OutlineWidth * scale, margin);
        using var canvas = new SKCanvas(figure);
        using var tint = Fading(RimLight);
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

    // Returns a filter that makes a highlight from a blurred silhouette. Opacity up to one half becomes 0, so that edges which the sun only
    // grazes stay dark.
    private static SKColorFilter Fading(SKColor colour)
    {
        var alpha = new byte[256];
        for (var i = 0; i < 256; i++)
            alpha[i] = (byte)Math.Clamp((i - 128) * 2, 0, 255);
        return SKColorFilter.CreateTable(alpha, Only(colour.Red), Only(colour.Green), Only(colour.Blue));

        static byte[] Only(byte part) => [.. Enumerable.Repeat(part, 256)];
    }

    // Returns the shape of `own` and `other` together, without its outline. Where the picture's frame cuts the figure off, the shape
    // continues into a margin, so that no light falls along the frame.
    private static SKImage ShapeWithoutOutline(SKImage own, SKImage? other, float ink, int margin)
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

    // Returns the figure without what is half transparent, since its shadow on the ground, steam and a lamp's shine take no light.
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
