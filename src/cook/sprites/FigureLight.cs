using SkiaSharp;

namespace Cook.Sprites;

/// <summary>
/// The light on a whole figure: warm from the sun's side above, cool towards the ground on the other side; two tones of
/// shadow on the side away from the sun, along that edge a warm rim from behind, and a brighter one on the sun's side. These
/// follow the outline of all that is drawn, so that cloth, armour and patterns turn away together.
/// </summary>
internal static class FigureLight
{
    private static readonly SKColor Shadow = new(0x2a, 0x14, 0x50, 64);
    private static readonly SKColor Core = new(0x20, 0x10, 0x4a, 76);
    private static readonly SKColor Rim = new(0xff, 0xe6, 0xb0, 255);
    private static readonly SKColor Sun = new(0xff, 0xf0, 0xb8, 230);

    // They lie over the whole drawing, so that the layers of one figure go over into one another.
    private static readonly SKColor[] Sky =
    [
        new(0xff, 0xdc, 0x90, 150),
        new(0xff, 0xdc, 0x90, 0),
        new(0x10, 0x08, 0x50, 0),
        new(0x10, 0x08, 0x50, 170),
    ];
    private static readonly float[] SkyPlaces = [0, 0.42f, 0.5f, 0.95f];

    // The rim lies just inside the outline.
    private const float RimFrom = 3.2f;
    private const float RimWidth = 4;

    /// <summary>`depth` is how far the first shadow reaches in, in units of the drawing.</summary>
    public static void Fall(SKBitmap figure, float scale, float depth)
    {
        using var shape = Solid(figure);
        using var canvas = new SKCanvas(figure);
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
        var down = IsCutOff(figure) ? 0 : 0.3f;
        var rimTo = RimFrom + Math.Min(RimWidth, depth / 3);
        Band(Shadow, 0, depth, down, depth * 0.5f, SKBlendMode.SrcATop);
        Band(Core, 0, depth * 0.5f, down, depth * 0.5f, SKBlendMode.SrcATop);
        // Light brightens what it falls on: a band of its own colour would read as a second outline.
        Band(Rim, RimFrom, rimTo, -0.3f, Math.Min(depth, 14), SKBlendMode.Overlay);
        Band(Sun, -RimFrom, -rimTo, 0.5f, -Math.Min(depth, 14), SKBlendMode.SoftLight);

        // What lies between two distances from the far edge, or from the sun's side if they are negative. Shafts and strings are
        // too thin for it: `body` must be behind.
        void Band(SKColor colour, float from, float to, float slope, float body, SKBlendMode mode)
        {
            using var tint = SKColorFilter.CreateBlendMode(colour.WithAlpha(255), SKBlendMode.SrcIn);
            using var fill = new SKPaint { ColorFilter = tint };
            using var cut = new SKPaint { BlendMode = SKBlendMode.DstOut };
            using var keep = new SKPaint { BlendMode = SKBlendMode.DstIn };
            using var whole = new SKPaint { Color = SKColors.White.WithAlpha(colour.Alpha), BlendMode = mode };
            canvas.SaveLayer(whole);
            Draw(-from, -from * slope, fill);
            Draw(-to, -to * slope, cut);
            Draw(0, 0, keep);
            Draw(body, 0, keep);
            canvas.Restore();
        }

        void Draw(float x, float y, SKPaint paint) => canvas.DrawImage(shape, x * scale, y * scale, SKSamplingOptions.Default, paint);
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

    // Who is shown from the waist up has no shadow along the drawing's lower edge.
    private static bool IsCutOff(SKBitmap figure)
    {
        for (var x = 0; x < figure.Width; x++)
            if (figure.GetPixel(x, figure.Height - 1).Alpha > 200)
                return true;
        return false;
    }
}
