using System.Runtime.InteropServices;
using SkiaSharp;

namespace Cook.Sprites;

/// <summary>
/// The light on a figure, as a painter lays it on: each piece between the drawn lines is round, warm towards the sun above on the
/// left, violet on its other side and cool where it faces the ground; the whole figure turns away in the same way, and along
/// its far edge the sky shines from behind. What hangs or lies over it darkens it softly.
/// </summary>
internal static class FigureLight
{
    private static readonly SKColor Cast = new(0x1c, 0x0c, 0x44, 170);

    // What a surface turned away keeps of its colour.
    private static readonly float[] Shade = [0.4f, 0.3f, 0.56f];

    // Where light goes over into shadow, colours glow.
    private static readonly float[] Turn = [0.36f, 0.04f, -0.06f];

    // What the sun and the ground add to a surface turned towards them.
    private static readonly float[] Sun = [0.34f, 0.27f, 0.12f];
    private static readonly float[] Ground = [0.02f, 0.1f, 0.2f];

    // They lie over the whole drawing, so that the layers of one figure go over into one another.
    private static readonly SKColor[] Sky =
    [
        new(0xff, 0xdc, 0x90, 150),
        new(0xff, 0xdc, 0x90, 0),
        new(0x10, 0x08, 0x50, 0),
        new(0x10, 0x08, 0x50, 180),
    ];
    private static readonly float[] SkyPlaces = [0, 0.42f, 0.5f, 0.95f];

    // How far from the far edge the sky's light reaches.
    private const float RimWidth = 10;
    private const float RimStrength = 0.75f;
    private const float OutlineWidth = 4.5f;

    /// <summary>`depth` is how far the shadow reaches in, in units of the drawing; `above` is what lies over the figure.</summary>
    public static void Fall(SKBitmap figure, float scale, float depth, SKColor rim, SKBitmap? above)
    {
        using var shape = Solid(figure);
        var (body, pieces) = Parts(figure);
        using var canvas = new SKCanvas(figure);
        // Lids and an open mouth lie on a face that has its light already.
        if (depth > 1)
            Model(figure, body, pieces, scale, depth);
        using (var sky = SKShader.CreateLinearGradient(default, new(figure.Width, figure.Height), Sky, SkyPlaces, SKShaderTileMode.Clamp))
        using (var wash = new SKPaint { Shader = sky })
        using (var whole = new SKPaint { BlendMode = SKBlendMode.SoftLight })
        using (var keep = new SKPaint { BlendMode = SKBlendMode.DstIn })
        {
            canvas.SaveLayer(whole);
            canvas.DrawPaint(wash);
            Draw(0, 0, keep);
            canvas.Restore();
        }
        if (above is not null)
        {
            using var soft = SKImageFilter.CreateBlur(6 * scale, 6 * scale);
            using var tint = SKColorFilter.CreateBlendMode(Cast.WithAlpha(255), SKBlendMode.SrcIn);
            using var fill = new SKPaint { ColorFilter = tint, ImageFilter = soft };
            using var keep = new SKPaint { BlendMode = SKBlendMode.DstIn };
            using var whole = new SKPaint { Color = SKColors.White.WithAlpha(Cast.Alpha), BlendMode = SKBlendMode.SrcATop };
            canvas.SaveLayer(whole);
            canvas.DrawBitmap(above, 5 * scale, 11 * scale, SKSamplingOptions.Default, fill);
            Draw(0, 0, keep);
            canvas.Restore();
        }
        if (depth > 1)
            Shine(figure, body, pieces, scale, Math.Min(RimWidth, depth * 0.7f), rim);

        void Draw(float x, float y, SKPaint paint) => canvas.DrawImage(shape, x * scale, y * scale, SKSamplingOptions.Default, paint);
    }

    // How much of each pixel is the figure, and how much of that is colour and not a drawn line.
    private static (float[] Body, float[] Pieces) Parts(SKBitmap figure)
    {
        var pixels = figure.GetPixelSpan();
        var body = new float[figure.Width * figure.Height];
        var pieces = new float[body.Length];
        for (var i = 0; i < body.Length; i++)
        {
            var alpha = pixels[i * 4 + 3];
            if (alpha <= 128)
                continue;
            body[i] = (alpha - 128) / 127f;
            var brightness = (pixels[i * 4] * 0.3f + pixels[i * 4 + 1] * 0.59f + pixels[i * 4 + 2] * 0.11f) / alpha;
            pieces[i] = body[i] * Math.Clamp((brightness - 0.145f) / 0.05f, 0, 1);
        }
        return (body, pieces);
    }

    // The blurred shape is a relief: it rises from each edge inwards, and its slope says where a place faces.
    private static void Model(SKBitmap figure, float[] body, float[] pieces, float scale, float depth)
    {
        var (width, height) = (figure.Width, figure.Height);
        var pixels = figure.GetPixelSpan().ToArray();
        var (broad, fine) = (depth * 0.75f * scale, Math.Min(depth * 0.5f, 7) * scale);
        var whole = Blurred(body, width, height, broad);
        var single = Blurred(pieces, width, height, fine);
        for (var y = 1; y < height - 1; y++)
        for (var x = 1; x < width - 1; x++)
        {
            var i = y * width + x;
            if (body[i] == 0)
                continue;
            var across = (whole[i + 1] - whole[i - 1]) * broad * 1.1f + (single[i + 1] - single[i - 1]) * fine * 0.9f;
            var down = (whole[i + width] - whole[i - width]) * broad * 1.1f + (single[i + width] - single[i - width]) * fine * 0.9f;
            var light = across * 0.9f + down * 0.5f;
            var lit = Math.Clamp(light * 1.2f, 0, 1) * pieces[i];
            var dark = Math.Clamp(-light * 1.5f, 0, 1) * body[i];
            var under = Math.Clamp(-down, 0, 1) * pieces[i];
            var alpha = pixels[i * 4 + 3];
            for (var part = 0; part < 3; part++)
            {
                var colour = pixels[i * 4 + part] / (float)alpha;
                colour *= (1 - dark * (1 - Shade[part])) * (1 + dark * (1 - dark) * Turn[part]);
                colour += lit * Sun[part] * (0.35f + colour) + under * Ground[part];
                pixels[i * 4 + part] = (byte)(Math.Clamp(colour, 0, 1) * alpha);
            }
        }
        Marshal.Copy(pixels, 0, figure.GetPixels(), pixels.Length);
        figure.NotifyPixelsChanged();
    }

    // The sky behind lights a band within the outline, brightest at the edge.
    private static void Shine(SKBitmap figure, float[] body, float[] pieces, float scale, float reach, SKColor rim)
    {
        var (width, height) = (figure.Width, figure.Height);
        var pixels = figure.GetPixelSpan().ToArray();
        var behind = (ReadOnlySpan<byte>)[rim.Red, rim.Green, rim.Blue];
        var (line, near, far) = ((int)(OutlineWidth * scale), (int)(reach * 0.5f * scale), (int)(reach * scale));
        for (var y = far / 3; y < height; y++)
        for (var x = 0; x < width - Math.Max(far, line); x++)
        {
            var i = y * width + x;
            if (body[i] == 0 || body[i + far - far / 3 * width] == 1)
                continue;
            float open = 0;
            for (var step = near; step <= far; step++)
                open += 1 - body[i + step - step / 3 * width];
            var share = open / (far - near + 1) * Math.Max(pieces[i], body[i + line]) * RimStrength;
            // It brings out the colour that it falls on.
            var full = Math.Max(1f, Math.Max(pixels[i * 4], Math.Max(pixels[i * 4 + 1], pixels[i * 4 + 2])));
            for (var part = 0; part < 3; part++)
            {
                var colour = pixels[i * 4 + part];
                var bright = behind[part] * pixels[i * 4 + 3] / 255f * (0.4f + 0.6f * colour / full);
                pixels[i * 4 + part] = (byte)float.Lerp(colour, Math.Max(colour, bright), share);
            }
        }
        Marshal.Copy(pixels, 0, figure.GetPixels(), pixels.Length);
        figure.NotifyPixelsChanged();
    }

    // Three means in a row come close to a bell curve. `size` is its deviation, in pixels.
    private static float[] Blurred(float[] from, int width, int height, float size)
    {
        var reach = Math.Max(1, (int)MathF.Round(size));
        var (now, next) = ((float[])from.Clone(), new float[from.Length]);
        for (var turn = 0; turn < 3; turn++)
        {
            for (var y = 0; y < height; y++)
                Mean(now, next, y * width, 1, width, reach);
            for (var x = 0; x < width; x++)
                Mean(next, now, x, width, height, reach);
        }
        return now;
    }

    private static void Mean(float[] from, float[] to, int first, int step, int count, int reach)
    {
        float sum = 0;
        for (var i = 0; i < Math.Min(reach, count); i++)
            sum += from[first + i * step];
        for (var i = 0; i < count; i++)
        {
            if (i + reach < count)
                sum += from[first + (i + reach) * step];
            if (i - reach - 1 >= 0)
                sum -= from[first + (i - reach - 1) * step];
            to[first + i * step] = sum / (2 * reach + 1);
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
