/*
 * Draws conifers, round trees and bushes, each yielded as a single Mark whose callback paints
 * later in local units, with negative y upwards. A conifer is stacked from polygon strips made by
 * `Tier`. Trees and bushes share `Crown`, which turns a table of clumps into scalloped discs
 * through `Leaves`. Light falls from the left throughout, so left parts get higher tones than
 * right ones. Shapes derive from fixed numbers and a seed, so the same node gives the same picture
 * whenever it is drawn.
 */
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    private static readonly SKColor Trunk = Tones.Parse("#7a5230");
    private static readonly SKColor Snow = Tones.Parse("#f4f8fb");

    // The round clumps of leaves that make a tree and a bush, from back to front. Places and radii are in units.
    private static readonly (float X, float Y, float Radius)[] TreeClumps =
        [(1, -33, 9), (8.5f, -26, 8), (-8, -27, 8.5f), (7, -18.5f, 7.5f), (-7.5f, -18.5f, 7.5f), (-0.5f, -22, 8.5f)],
        BushClumps = [(0, -7, 5.5f), (5, -4, 4.2f), (-4.5f, -4, 4.6f)];

    // A conifer with four tiers of drooping branches, lighter towards the top.
    private static IEnumerable<Solid> Conifer(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#3f8a52");
        var hasSnow = node.Text("snow", "false") == "true";
        yield return new Mark(
            node.At,
            0.22f * scale,
            52 * scale,
            (brush, foot) => brush.At(foot, scale, () => DrawConifer(brush, colour, hasSnow)),
            0.5f * scale * node.Number("shade", 1)
        );
    }

    private static void DrawConifer(Brush brush, SKColor colour, bool hasSnow)
    {
        // The trunk goes first; the lowest tier then covers its upper end.
        brush.Pole(new SKPoint(0, -1), new SKPoint(0, -9), Trunk, 3.2f);
        for (var i = 0; i < 4; i++)
        {
            // Going up, the half widths are 14, 11.2, 8.4 and 5.6. Tier 1 hangs down to about
            // -16.5 while tier 0 reaches up to -26, so the tiers overlap, and drawing upwards lets
            // the higher one cover the tip below it.
            var (half, low, high) = (14f - i * 2.8f, -7f - i * 9.5f, -26f - i * 9);
            var tone = 0.84f + i * 0.085f;
            using SKPath tier = Tier(half, low, high, -1, 1),
                lit = Tier(half, low, high, -1, -0.33f),
                shaded = Tier(half, low, high, 0.33f, 1);
            // The whole tier is filled first and the two side strips go over it, so the middle
            // third keeps the plain tone.
            brush.Outline(tier, colour.Times(1.2f), 0.7f);
            brush.Fill(tier, colour.Lit(tone));
            brush.Fill(lit, colour.Lit(tone * 1.2f));
            brush.Fill(shaded, colour.Lit(tone * 0.74f));
            if (!hasSnow)
                continue;
            // The cap is narrower than the tier, ends 5 units higher and stops at two thirds to
            // the right, so green shows below it and on the shaded side.
            using var cap = Tier(half * 0.72f, low - 5, high, -1, 0.67f);
            brush.Fill(cap, Snow);
        }
    }

    // Returns a strip of a conifer's tier. `from` and `to` run from the tier's left edge (-1) to its right one (1).
    private static SKPath Tier(float half, float low, float high, float from, float to)
    {
        var corners = new List<SKPoint> { new(0, high), new(half * from * 0.42f, (low + high) / 2) };
        // The lower edge has points at sixths of the width, and rounding turns -0.33 into step -1.
        // A whole tier thus runs over steps -3 to 3, and the lit strip over -3 to -1.
        for (var step = (int)MathF.Round(from * 3); step <= (int)MathF.Round(to * 3); step++)
        {
            var share = step / 3f;
            // The edge sags by up to 4 units in the middle, and even steps are pulled up by 3.2,
            // so the odd ones hang as branch tips. The test also holds for negative steps, since
            // -3 % 2 is -1, not 0.
            corners.Add(new SKPoint(half * share, low + 4 * (1 - share * share) - (step % 2 == 0 ? 3.2f : 0)));
        }
        corners.Add(new SKPoint(half * to * 0.42f, (low + high) / 2));
        return Brush.Polygon([.. corners]);
    }

    // Draws clumps of leaves with one outline around them all. Each is lit from the upper left.
    private static void Crown(Brush brush, (float X, float Y, float Radius)[] clumps, SKColor colour, int seed)
    {
        // All outlines must precede all fills: the fills then hide the lines between clumps and
        // leave only the outer rim. The same seed in both passes keeps rim and fill in the same
        // shape.
        foreach (var (x, y, radius) in clumps)
        {
            using var leaves = Leaves(x, y, radius, seed);
            brush.Outline(leaves, colour.Times(1.1f), 0.8f);
        }
        foreach (var (x, y, radius) in clumps)
        {
            // Clumps on the left are brighter: x = -8 gives 1.096 and x = 8.5 gives 0.898.
            var tone = 1 - x * 0.012f;
            using SKPath dark = Leaves(x, y, radius, seed),
                middle = Leaves(x - radius * 0.13f, y - radius * 0.2f, radius * 0.78f, seed + 1),
                light = Leaves(x - radius * 0.28f, y - radius * 0.4f, radius * 0.44f, seed + 2);
            brush.Fill(dark, colour.Lit(tone * 0.72f));
            brush.Fill(middle, colour.Lit(tone * 0.96f));
            brush.Fill(light, colour.Lit(tone * 1.16f));
        }
    }

    // Returns a disc with a scalloped edge.
    private static SKPath Leaves(float x, float y, float radius, int seed)
    {
        const int Scallops = 8;
        using var builder = new SKPathBuilder();
        // Taken as an angle in radians, so clumps at different x have their scallops turned
        // differently.
        var start = seed + x;
        // The curve touches 0.88 of the radius between scallops and is pulled outwards by control
        // points beyond it. Step 8 is a full turn, so the last curve ends where the first began.
        builder.MoveTo(At(0, 0.88f));
        for (var i = 0; i < Scallops; i++)
            builder.QuadTo(At(i + 0.5f, 1.14f + Scatter.At(i, seed) * 0.18f), At(i + 1, 0.88f));
        builder.Close();
        return builder.Detach();

        SKPoint At(float step, float reach)
        {
            var (sin, cos) = MathF.SinCos(start + step * MathF.Tau / Scallops);
            return new SKPoint(x + cos * radius * reach, y + sin * radius * reach * 0.94f);
        }
    }

    private static IEnumerable<Solid> Tree(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#5fa842");
        // The seed comes from the place, so a tree keeps its leaves between drawings while trees
        // elsewhere usually differ. At (3, 2) it is 51 + 14 = 65.
        var seed = (int)(node.At.X * 17 + node.At.Y * 7);
        yield return new Mark(
            node.At,
            0.24f * scale,
            44 * scale,
            (brush, foot) => brush.At(foot, scale, () => Draw(brush)),
            0.62f * scale * node.Number("shade", 1)
        );

        void Draw(Brush brush)
        {
            brush.Pole(new SKPoint(0, -1), new SKPoint(0, -14), Trunk, 3.6f);
            Crown(brush, TreeClumps, colour, seed);
            if (!node.Has("fruit"))
                return;
            // Fixed spots inside the crown, painted after it so that the leaves don't hide the
            // fruit.
            foreach (var (x, y) in new[] { (-9f, -18f), (-2f, -33f), (3.5f, -22f), (9f, -18f), (-6f, -26f), (8f, -28f) })
            {
                brush.Outline(new SKPoint(x, y), 1.7f, 1.7f, 0.4f);
                brush.Disc(new SKPoint(x, y), 1.7f, 1.7f, node.Colour("fruit", "#c9524a"));
            }
        }
    }

    private static IEnumerable<Solid> Bush(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#559c44");
        yield return new Mark(node.At, 0.16f * scale, 10 * scale, (brush, foot) => brush.At(foot, scale, () => Draw(brush)), 0.34f * scale);

        void Draw(Brush brush)
        {
            // The seed is constant, so bushes share one leaf pattern and differ only in colour,
            // scale and flowers.
            Crown(brush, BushClumps, colour, 1);
            if (!node.Has("flowers"))
                return;
            foreach (var (x, y) in new[] { (-6f, -5f), (-1f, -9.5f), (2f, -4f), (6f, -5f), (-3f, -3f), (3f, -8f) })
                brush.Disc(new SKPoint(x, y), 1.3f, 1.3f, node.Colour("flowers", "#f3e7cd"));
        }
    }
}
