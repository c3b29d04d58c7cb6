/*
 * Draws palms, boulders and balls for the isometric sprites. Each part reads its settings from the
 * node while its sequence is enumerated, then yields one Mark whose callback paints from the
 * captured locals. Palms and boulders are drawn in units around a foot at (0, 0), with heights as
 * negative y, and `brush.At` moves and scales them into place. A ball instead works out its
 * measures from its radius. The mountains share the boulder drawing, with scales and seeds of
 * their own.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    /// <summary>
    /// The mark's height of 42 just covers the drawing: the highest leaf aims at y = -43, but
    /// `Leaf` lets its tip hang 2 lower, at -41.
    /// </summary>
    private static IEnumerable<Solid> Palm(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#6f9e4a");
        yield return new Mark(
            node.At,
            0.2f * scale,
            42 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        // The trunk ends at (4, -30), where the leaves also start. Move both
                        // together, or the crown comes off the trunk.
                        using (var trunk = Curve(0, -1, -1, -16, 4, -30))
                        {
                            brush.Outline(trunk, 2.2f);
                            brush.Stroke(trunk, Tones.Parse("#a97c4f"), 2.8f);
                        }
                        (float X, float Y, float Tone)[] leaves =
                        [
                            (14, -33, 0.76f),
                            (16, -22, 0.7f),
                            (-9, -36, 1),
                            (-11, -24, 0.95f),
                            (5, -43, 1.12f),
                            (3, -17, 0.85f),
                        ];
                        // Each leaf gets its outline just before its fill, so a later leaf covers
                        // earlier ones and stays set off from them. The order of the array is
                        // therefore the order of depth.
                        foreach (var (x, y, tone) in leaves)
                        {
                            using var leaf = Leaf(4, -30, x, y);
                            brush.Outline(leaf, colour);
                            brush.Fill(leaf, colour.Times(tone));
                        }
                    }
                );
            },
            0.4f * scale
        );
    }

    /// <summary>
    /// A quadratic curve from the first point to the last, which the middle point only pulls
    /// towards itself. The caller owns the path and must dispose of it.
    /// </summary>
    private static SKPath Curve(float x0, float y0, float x1, float y1, float x2, float y2)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(x0, y0);
        builder.QuadTo(x1, y1, x2, y2);
        return builder.Detach();
    }

    /// <summary>
    /// Two curves from the base to the tip and back. The outer one is pulled 7 units up and the
    /// inner one only 1, which gives the leaf its arch and its width. From (4, -30) to (14, -33)
    /// the tip lies at (14, -31), and the curves are pulled towards (8.86, -38.2) and (9, -32.5).
    /// The caller disposes of the path.
    /// </summary>
    private static SKPath Leaf(float x0, float y0, float x1, float y1)
    {
        var (dx, dy) = (x1 - x0, y1 - y0);
        using var builder = new SKPathBuilder();
        builder.MoveTo(x0, y0);
        builder.QuadTo(x0 + dx * 0.45f - dy * 0.12f, y0 + dy * 0.4f - 7, x1, y1 + 2);
        builder.QuadTo(x0 + dx * 0.5f, y0 + dy * 0.5f - 1, x0, y0);
        builder.Close();
        return builder.Detach();
    }

    // A boulder with three flat faces; `seed` picks its shape.
    private static IEnumerable<Solid> Rock(Node node)
    {
        var scale = node.Number("scale", 1);
        var seed = (int)node.Number("seed", 1);
        var colour = node.Colour("colour", "#aaaeb0");
        var gems = node.Has("vein") ? node.Colour("vein", "#e3b55c") : (SKColor?)null;
        yield return new Mark(
            node.At,
            0.26f * scale,
            20 * scale,
            (brush, foot) => brush.At(foot, scale, () => DrawRock(brush, scale, seed, colour, gems)),
            0.46f * scale
        );
    }

    /// <summary>
    /// Doesn't scale anything itself: the caller must already have scaled the brush, and `scale`
    /// only decides whether the boulder gets ledges.
    /// </summary>
    private static void DrawRock(Brush brush, float scale, int seed, SKColor colour, SKColor? gems = null)
    {
        // Remainders turn the seed into a lean from -2.7 to 2.7 and a width from 1 to 1.28, so
        // shapes repeat after 35 seeds. Seed 1 gives remainders 2 and 3, hence -0.9 and 1.21. A
        // negative seed gives negative remainders and goes below these ranges.
        var lean = (seed * 37 % 7 - 3) * 0.9f;
        var wide = 1 + seed * 23 % 5 * 0.07f;
        SKPoint low = new(-13 * wide, -3),
            front = new(-2, 3),
            right = new(13 * wide, -2),
            peak = new(lean, -20),
            shoulder = new(-9 * wide, -13);
        SKPoint side = new(9 * wide, -13),
            heart = new(lean * 0.4f + 1, -8);
        // The whole silhouette is filled first. Its left front, between `low`, `front`, `heart`
        // and `shoulder`, is not painted over below and so serves as the third face.
        using var whole = Brush.Polygon([low, front, right, side, peak, shoulder]);
        brush.Outline(whole, colour);
        brush.Fill(whole, colour.Times(0.96f));
        using var top = Brush.Polygon([shoulder, peak, side, heart]);
        using var dark = Brush.Polygon([heart, side, right, front]);
        brush.Fill(top, colour.Lit(1.18f));
        brush.Fill(dark, colour.Lit(0.7f));
        // Faint lines along the edges where two faces meet, all of which start at `heart`.
        foreach (var corner in new[] { shoulder, front, side })
            brush.Line(heart, corner, Tones.Outline.WithAlpha(50), 0.8f);
        if (scale > 1.4f)
            DrawLedges(brush, colour);
        // The gems keep their places whatever the seed. Even at width 1 the boulder reaches to
        // about x = 10.5 at y = -9, so the rightmost gem, which ends at 9.2, stays inside.
        if (gems is { } vein)
            foreach (
                var (x, y, radius) in new[]
                {
                    (-7f, -6f, 1.7f),
                    (-5.2f, -5f, 1.1f),
                    (5f, -5f, 1.5f),
                    (-1f, -13f, 1.6f),
                    (0.8f, -12f, 1f),
                    (8f, -9f, 1.2f),
                }
            )
            {
                using var gem = Brush.Polygon([new(x - radius, y), new(x, y - radius * 1.2f), new(x + radius, y), new(x, y + radius)]);
                brush.Outline(gem, 0.7f);
                brush.Fill(gem, vein);
            }
    }

    // Draws ledges on a boulder as large as a house, for which three faces are not enough.
    private static void DrawLedges(Brush brush, SKColor colour)
    {
        // Places on the unscaled boulder. Those with x from 3 up lie on the dark right face and so
        // get a darker top.
        foreach (var (x, y) in new[] { (-9f, -8f), (-5f, -3.5f), (-4f, -13.5f), (4f, -5f), (7.5f, -8.5f), (2f, -14f) })
        {
            using var top = Brush.Polygon([new(x - 2.4f, y), new(x - 0.4f, y - 1.5f), new(x + 2.6f, y - 0.6f), new(x + 0.6f, y + 0.8f)]);
            using var side = Brush.Polygon([new(x - 2.4f, y), new(x + 0.6f, y + 0.8f), new(x + 2.6f, y - 0.6f), new(x + 1, y + 3)]);
            brush.Fill(side, Tones.Shadow.WithAlpha(50));
            brush.Fill(top, colour.Lit(x < 3 ? 1.26f : 0.92f));
        }
    }

    // A round body of the given radius in units.
    private static IEnumerable<Solid> Ball(Node node)
    {
        var radius = node.Number("radius", 6);
        var colour = node.Colour("colour", "#c9524a");
        // The foot is the lowest point of the ball, so the centre is raised by the radius. A
        // radius of 6 gives a height of 12.
        yield return new Mark(
            node.At,
            radius / 50,
            radius * 2,
            (brush, foot) => Round(brush, new SKPoint(foot.X, foot.Y - radius), radius, colour),
            radius / 40
        );
    }

    /// <summary>
    /// Paints from dark to bright. The middle disc is smaller and moved to the upper left, which
    /// leaves a dark crescent at the lower right, about 0.36 of the radius at its widest.
    /// </summary>
    private static void Round(Brush brush, SKPoint centre, float radius, SKColor colour)
    {
        brush.Outline(centre, radius, radius);
        brush.Disc(centre, radius, radius, colour.Times(0.76f));
        brush.Disc(new SKPoint(centre.X - radius * 0.14f, centre.Y - radius * 0.14f), radius * 0.84f, radius * 0.84f, colour);
        brush.Disc(new SKPoint(centre.X - radius * 0.35f, centre.Y - radius * 0.38f), radius * 0.34f, radius * 0.34f, colour.Times(1.2f));
    }
}
