using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    private const int CrestSteps = 7;

    /// <summary>
    /// A craggy peak with a lit and a shaded flank, whose foot fades into the land. It has snow above `snow` (a share of its height), is
    /// `wide` times as broad as usual, and cut off at `flat` of its height; `seed` picks its shape.
    /// </summary>
    private static IEnumerable<Solid> Mountain(Node node)
    {
        var scale = node.Number("scale", 1);
        yield return new Mark(
            node.At,
            0.7f * scale,
            78 * scale,
            (brush, foot) => brush.At(foot, scale, () => DrawMountain(brush, node)),
            1.3f * scale
        );
    }

    private static void DrawMountain(Brush brush, Node node)
    {
        var (seed, half) = ((int)node.Number("seed", 1), 50 * node.Number("wide", 1));
        var (rock, skirt) = (node.Colour("colour", "#9c9a94"), node.Colour("skirt", "#7f9a58"));
        var peak = new SKPoint((Scatter.At(seed) - 0.5f) * half * 0.5f, -78);
        var ceiling = peak.Y * node.Number("flat", 1);
        var left = Crest(peak, new SKPoint(-half, 0), seed + 10, ceiling);
        var right = Crest(peak, new SKPoint(half, 0), seed + 20, ceiling);
        var spine = Crest(peak, new SKPoint(peak.X * 0.4f + 8, 17), seed + 30, ceiling);
        SKPoint[] leftFoot = [new(-half * 0.3f, 13), new(-half * 0.68f, 9)];
        SKPoint[] rightFoot = [new(half * 0.7f, 9), new(half * 0.42f, 14)];
        using var whole = Brush.Polygon([.. left.Reverse(), .. right, .. rightFoot, spine[^1], .. leftFoot]);
        using var shaded = Brush.Polygon([.. right, .. rightFoot, .. spine.Reverse()]);
        using (var skyline = Brush.Polygon([.. left[..^1].Reverse(), .. right[..^1]], close: false))
            brush.Outline(skyline, rock, 0.8f);

        var top = new SKPoint(0, peak.Y);
        var bottom = new SKPoint(0, 14);
        brush.Shade(whole, top, bottom, rock.Lit(1.2f), rock.Lit(1.12f), rock.Lit(1.04f), rock.Mix(skirt, 0.35f), skirt);
        brush.Shade(
            shaded,
            top,
            bottom,
            rock.Lit(0.68f),
            rock.Lit(0.64f),
            rock.Lit(0.62f),
            rock.Mix(skirt, 0.35f).Lit(0.64f),
            skirt.Lit(0.74f)
        );
        brush.Canvas.Save();
        brush.Canvas.ClipPath(whole, antialias: true);
        if (node.Number("snow", 0.62f) is < 1 and var line)
            DrawSnow(brush, shaded, peak.Y * line, half, seed, node.Colour("cap", "#f4f6f8"));
        for (var i = 1; i < CrestSteps - 1; i++)
        {
            // Spurs run down from the crest: each has a shaded side on the lit flank, and a lit one on the other.
            DrawSpur(brush, left[i], seed + i, 1, Tones.Shadow.WithAlpha(66));
            DrawSpur(brush, right[i], seed - i, -1, rock.Lit(1.15f).WithAlpha(62));
        }
        brush.Canvas.Restore();
    }

    // A broken line down from the peak, steep above and flatter below.
    private static SKPoint[] Crest(SKPoint peak, SKPoint foot, int seed, float ceiling)
    {
        var line = new SKPoint[CrestSteps + 1];
        for (var i = 0; i <= CrestSteps; i++)
        {
            var way = i / (float)CrestSteps;
            var swing = i is 0 or CrestSteps ? 0 : (i % 2 * 2 - 1) * (1.5f + Scatter.At(i, seed) * 4);
            var x = peak.X + (foot.X - peak.X) * way + swing;
            var y = peak.Y + (foot.Y - peak.Y) * MathF.Pow(way, 0.85f) + swing * 0.5f * -MathF.Sign(foot.X);
            line[i] = new SKPoint(x, MathF.Max(y, ceiling + way * 3));
        }
        return line;
    }

    private static void DrawSpur(Brush brush, SKPoint from, int seed, int side, SKColor colour)
    {
        var length = (16 + Scatter.At(seed, 1) * 18) * MathF.Min(1, -from.Y / 36);
        var knee = from + new SKPoint(side * (Scatter.At(seed, 2) * 5 - 1), length * 0.5f);
        using var spur = Brush.Polygon([from, knee, from + new SKPoint(side * -3, length * 1.2f), knee + new SKPoint(side * 7, 3)]);
        brush.Fill(spur, colour);
    }

    private static void DrawSnow(Brush brush, SKPath shaded, float line, float half, int seed, SKColor white)
    {
        const int Tongues = 22;
        var edge = new List<SKPoint> { new(half, -90), new(-half, -90) };
        for (var i = 0; i <= Tongues; i++)
            edge.Add(new SKPoint(half * (2f * i / Tongues - 1), line + (i % 2 * 2 - 1) * (1 + Scatter.At(i, seed) * 7)));
        using var snow = Brush.Polygon([.. edge]);
        brush.Fill(snow, white);
        brush.Canvas.Save();
        brush.Canvas.ClipPath(shaded, antialias: true);
        brush.Fill(snow, white.Mix(Tones.Parse("#6f9ccc"), 0.5f));
        brush.Canvas.Restore();
    }
}
