/*
 * Draws scenery in flat shapes: trees, bushes, rocks, mountains and balls. The method for each
 * element is an iterator that reads the node and yields a single `Mark`, whose callback paints it
 * later, when the solids have been sorted. Attributes are read before the yield, while `IsoReader`
 * can still tell the line of a bad value and before a later `Set` changes the variables; the
 * callbacks use only the stored results. Within them y grows downwards, so heights are negative.
 * The light comes from the upper left.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    private static readonly SKColor Trunk = Tones.Parse("#6b4a2b");

    /// <summary>Three tiers of branches, lighter towards the top.</summary>
    private static IEnumerable<Solid> Conifer(Node node)
    {
        // The radius, height and shade for `Mark` are multiplied by the scale here. The sizes in
        // the callback are not, as `brush.At` applies it to them.
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#4d9153");
        var snow = node.Text("snow", "false") == "true";
        yield return new Mark(
            node.At,
            0.22f * scale,
            48 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        brush.Pole(new SKPoint(0, -1), new SKPoint(0, -9), Trunk, 3.2f);
                        for (var i = 0; i < 3; i++)
                        {
                            // From bottom to top the tiers span -8 to -27, -18.5 to -37.5 and -29
                            // to -48. Each overlaps the one below by 8.5 units and is painted over
                            // its tip; the topmost tip matches the height given to `Mark`.
                            var (half, low, high) = (13f - i * 3.2f, -8f - i * 10.5f, -27f - i * 10.5f);
                            using var tier = Tier(half, low, high);
                            using var shade = Tier(half, low, high, from: 0.12f);
                            brush.Outline(tier);
                            var tone = colour.Times(0.84f + i * 0.16f);
                            brush.Fill(tier, tone);
                            brush.Fill(shade, tone.Times(0.8f));
                            if (!snow)
                                continue;
                            using var cap = Brush.Polygon([
                                new(0, high),
                                new(-half * 0.55f, (low + high) / 2 + 2),
                                new(-half * 0.2f, (low + high) / 2 - 1),
                                new(half * 0.1f, (low + high) / 2 + 2),
                                new(half * 0.5f, (low + high) / 2 + 1),
                            ]);
                            brush.Fill(cap, Tones.Parse("#f4f8fb"));
                        }
                    }
                );
            },
            0.42f * scale
        );
    }

    /// <summary>
    /// Returns a whole tier or, for a `from` of 0 or more, only the part right of a line from the
    /// tip to that share of the half width. Both end with the same right flank, so the shade fits
    /// the tier there. The caller disposes the path.
    /// </summary>
    private static SKPath Tier(float half, float low, float high, float from = -1)
    {
        using var builder = new SKPathBuilder();
        if (from < 0)
        {
            builder.MoveTo(0, high);
            builder.QuadTo(-half * 0.42f, (low + high) / 2, -half, low);
            builder.QuadTo(0, low + 4.5f, half, low);
        }
        else
        {
            builder.MoveTo(0, high);
            // At a share of 0.12 the tier's sagging hem hangs about 2.2 below `low`, so the shade
            // begins just on it; another share needs other numbers here.
            builder.LineTo(half * from, low + 2.2f);
            builder.QuadTo(half * 0.6f, low + 2, half, low);
        }
        builder.QuadTo(half * 0.42f, (low + high) / 2, 0, high);
        builder.Close();
        return builder.Detach();
    }

    /// <summary>A crown of round clumps: outline around all, then the dark, the middle and the light tone.</summary>
    private static void Crown(Brush brush, ReadOnlySpan<(float X, float Y, float Radius)> clumps, SKColor colour)
    {
        // Each pass goes over all clumps before the next begins. Done clump by clump, the outlines
        // and dark discs would cut into neighbours already painted.
        foreach (var (x, y, radius) in clumps)
            brush.Outline(new SKPoint(x, y), radius, radius);
        foreach (var (x, y, radius) in clumps)
            brush.Disc(new SKPoint(x, y), radius, radius, colour.Times(0.76f));
        // For a radius of 7.5 this disc has 6.3 and moves 1.2 to the left and up, which leaves a
        // dark crescent at the lower right.
        foreach (var (x, y, radius) in clumps)
            brush.Disc(new SKPoint(x - radius * 0.16f, y - radius * 0.16f), radius * 0.84f, radius * 0.84f, colour.Times(0.98f));
        foreach (var (x, y, radius) in clumps)
            brush.Disc(new SKPoint(x - radius * 0.34f, y - radius * 0.36f), radius * 0.42f, radius * 0.42f, colour.Times(1.16f));
    }

    /// <summary>
    /// A trunk under three clumps. It is painted first, so that the crown lies over it.
    /// </summary>
    private static IEnumerable<Solid> Tree(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#6fae57");
        var fruit = node.Has("fruit") ? node.Colour("fruit", "#c9524a") : (SKColor?)null;
        yield return new Mark(
            node.At,
            0.24f * scale,
            40 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        brush.Pole(new SKPoint(0, -1), new SKPoint(0, -14), Trunk, 3.4f);
                        Crown(brush, [(-6.5f, -18, 7.5f), (6.5f, -18, 7.5f), (0, -26, 9.5f)], colour);
                        if (fruit is { } berries)
                            foreach (var (x, y) in new[] { (-8f, -17f), (-2f, -29f), (3.5f, -21f), (8f, -16f), (-3.5f, -21f) })
                            {
                                brush.Outline(new SKPoint(x, y), 1.5f, 1.5f, 0.6f);
                                brush.Disc(new SKPoint(x, y), 1.5f, 1.5f, berries);
                            }
                    }
                );
            },
            0.44f * scale
        );
    }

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
                        // The trunk ends at (4, -30), where the leaves below begin; the two have
                        // to be moved together.
                        using (var trunk = Curve(0, -1, -1, -16, 4, -30))
                        {
                            brush.Outline(trunk, 2.6f);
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
                        foreach (var (x, y, tone) in leaves)
                        {
                            using var leaf = Leaf(4, -30, x, y);
                            brush.Outline(leaf, 1.2f);
                            brush.Fill(leaf, colour.Times(tone));
                        }
                    }
                );
            },
            0.4f * scale
        );
    }

    private static SKPath Curve(float x0, float y0, float x1, float y1, float x2, float y2)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(x0, y0);
        builder.QuadTo(x1, y1, x2, y2);
        return builder.Detach();
    }

    /// <summary>
    /// The first curve bows upwards to the tip and the second comes back lower, which gives the
    /// leaf its width. The tip droops 2 units below the given point: a leaf to (14, -33) ends at
    /// -31.
    /// </summary>
    private static SKPath Leaf(float x0, float y0, float x1, float y1)
    {
        var (dx, dy) = (x1 - x0, y1 - y0);
        using var builder = new SKPathBuilder();
        builder.MoveTo(x0, y0);
        // The share of `dy` pushes the bow sideways. For the steep leaf to (5, -43) it moves the
        // control point from x = 4.45 to 6.01; without it the two curves would nearly coincide.
        builder.QuadTo(x0 + dx * 0.45f - dy * 0.12f, y0 + dy * 0.4f - 7, x1, y1 + 2);
        builder.QuadTo(x0 + dx * 0.5f, y0 + dy * 0.5f - 1, x0, y0);
        builder.Close();
        return builder.Detach();
    }

    /// <summary>
    /// Has no trunk: the two lower clumps reach down to about the ground, at -4.5 + 4.5 = 0 and -4
    /// + 4.2 = 0.2.
    /// </summary>
    private static IEnumerable<Solid> Bush(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#5f9e50");
        var flowers = node.Has("flowers") ? node.Colour("flowers", "#f3e7cd") : (SKColor?)null;
        yield return new Mark(
            node.At,
            0.16f * scale,
            10 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        Crown(brush, [(-5, -4.5f, 4.5f), (5, -4, 4.2f), (0, -7, 5.5f)], colour);
                        if (flowers is { } petals)
                            foreach (var (x, y) in new[] { (-6f, -5f), (-1f, -9f), (2f, -4f), (6f, -5f) })
                                brush.Disc(new SKPoint(x, y), 1.2f, 1.2f, petals);
                    }
                );
            },
            0.3f * scale
        );
    }

    /// <summary>A cut boulder with three faces; `seed` picks one of its shapes.</summary>
    private static IEnumerable<Solid> Rock(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#a8afbd");
        var gems = node.Has("vein") ? node.Colour("vein", "#e3b55c") : (SKColor?)null;
        // Seeds from 0 up give a lean of -2.7 to 2.7 and a width of 1 to 1.28. Seed 1 has 37 % 7 -
        // 3 = -1, so a lean of -0.9, and a width of 1 + 3 * 0.07 = 1.21. The remainders of 7 and 5
        // repeat together after 35 seeds.
        var lean = ((int)node.Number("seed", 1) * 37 % 7 - 3) * 0.9f;
        var wide = 1 + (int)node.Number("seed", 1) * 23 % 5 * 0.07f;
        yield return new Mark(
            node.At,
            0.26f * scale,
            20 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        SKPoint low = new(-13 * wide, -3),
                            front = new(-2, 3),
                            right = new(13 * wide, -2),
                            peak = new(lean, -20),
                            shoulder = new(-9 * wide, -13);
                        SKPoint side = new(9 * wide, -13),
                            heart = new(lean * 0.4f + 1, -8);
                        using var whole = Brush.Polygon([low, front, right, side, peak, shoulder]);
                        brush.Outline(whole);
                        // The left face has no polygon of its own: it is what the top and the dark
                        // right face leave of this one.
                        brush.Fill(whole, colour.Times(0.96f));
                        using var top = Brush.Polygon([shoulder, peak, side, heart]);
                        using var dark = Brush.Polygon([heart, side, right, front]);
                        brush.Fill(top, colour.Times(1.14f));
                        brush.Fill(dark, colour.Times(0.74f));
                        foreach (var corner in new[] { shoulder, front, side })
                            brush.Line(heart, corner, Tones.Outline.WithAlpha(110), 0.8f);
                        if (gems is { } vein)
                            foreach (var (x, y, radius) in new[] { (-7f, -6f, 2.3f), (5f, -5f, 2f), (-1f, -13f, 2.1f), (8f, -9f, 1.5f) })
                            {
                                using var gem = Brush.Polygon([
                                    new(x - radius, y),
                                    new(x, y - radius * 1.2f),
                                    new(x + radius, y),
                                    new(x, y + radius),
                                ]);
                                brush.Outline(gem, 0.7f);
                                brush.Fill(gem, vein);
                            }
                    }
                );
            },
            0.46f * scale
        );
    }

    /// <summary>A peak with a lit and a shaded flank, and snow above `snow` (a share of its height).</summary>
    private static IEnumerable<Solid> Mountain(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#9c9a94");
        var snow = node.Number("snow", 0.62f);
        var white = node.Colour("cap", "#f4f6f8");
        var seed = (int)node.Number("seed", 1);
        yield return new Mark(
            node.At,
            0.7f * scale,
            78 * scale,
            (brush, foot) =>
            {
                // Seeds from 0 up move the peak by -6.4 to 6.4; seed 1 gives 29 % 9 - 4 = -2, so
                // -3.2. Together with the remainders of 3 and 2 that shift the knees, this makes
                // 18 shapes.
                var lean = (seed * 29 % 9 - 4) * 1.6f;
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        SKPoint peak = new(lean, -78),
                            left = new(-46, -2),
                            right = new(46, -2),
                            front = new(lean * 0.5f + 6, 12);
                        SKPoint leftKnee = new(-22 + lean * 0.3f, -40 + seed % 3 * 3),
                            rightKnee = new(24 + lean * 0.3f, -42 - seed % 2 * 4),
                            spine = new(lean + 5, -36),
                            crook = new(lean - 4, -20);
                        using var whole = Brush.Polygon([left, new(-24, 8), front, new(28, 8), right, rightKnee, peak, leftKnee]);
                        brush.Outline(whole);
                        brush.Fill(whole, colour.Times(1.04f));
                        // The dark flank follows the ridge from the peak over `spine` and `crook`;
                        // the rest of `whole` stays lit, but for the rib.
                        using var dark = Brush.Polygon([peak, spine, crook, front, new(28, 8), right, rightKnee]);
                        brush.Fill(dark, colour.Times(0.72f));
                        using var rib = Brush.Polygon([leftKnee, new(-14, -14), new(-24, 8), left]);
                        brush.Fill(rib, colour.Times(0.9f));
                        if (snow < 1)
                        {
                            SKPoint On(SKPoint knee, float share) =>
                                new(peak.X + (knee.X - peak.X) * share, peak.Y + (knee.Y - peak.Y) * share);
                            // The knees lie about halfway up, so the share of the height that has
                            // snow is doubled to get the share of the way from the peak to a knee:
                            // 0.62 gives 0.76. The points stay between peak and knee for a `snow`
                            // from 0.5 to 1.
                            var share = (1 - snow) * 2;
                            SKPoint a = On(leftKnee, share),
                                b = On(spine, share * 0.85f),
                                c = On(rightKnee, share);
                            // Both sheets of snow have the edge from the peak to `b` in common, so
                            // they meet along the ridge. The two points between their ends make
                            // the lower edge jagged.
                            using var light = Brush.Polygon([peak, a, new((a.X + b.X) / 2, a.Y - 4), new((a.X + b.X) / 2 + 3, b.Y + 5), b]);
                            using var dim = Brush.Polygon([peak, b, new((b.X + c.X) / 2, b.Y - 5), new((b.X + c.X) / 2 + 3, c.Y + 5), c]);
                            brush.Fill(light, white);
                            brush.Fill(dim, white.Times(0.82f));
                        }
                    }
                );
            },
            1.2f * scale
        );
    }

    /// <summary>A round body of the given radius in units.</summary>
    private static IEnumerable<Solid> Ball(Node node)
    {
        // The radius sets the size directly, so there is no `brush.At`. `Mark` takes cells: 6
        // units become a radius of 0.12 and a shade of 0.15. The centre is raised by the radius,
        // so that the ball rests on its foot.
        var radius = node.Number("radius", 6);
        var colour = node.Colour("colour", "#c9524a");
        yield return new Mark(
            node.At,
            radius / 50,
            radius * 2,
            (brush, foot) => Round(brush, new SKPoint(foot.X, foot.Y - radius), radius, colour),
            radius / 40
        );
    }

    /// <summary>
    /// A single clump in the manner of `Crown`, but with the plain colour as its middle tone. At a
    /// radius of 6 the light spot has 2.04 and sits 2.1 to the left of the centre and 2.28 above
    /// it.
    /// </summary>
    private static void Round(Brush brush, SKPoint centre, float radius, SKColor colour)
    {
        brush.Outline(centre, radius, radius);
        brush.Disc(centre, radius, radius, colour.Times(0.76f));
        brush.Disc(new SKPoint(centre.X - radius * 0.14f, centre.Y - radius * 0.14f), radius * 0.84f, radius * 0.84f, colour);
        brush.Disc(new SKPoint(centre.X - radius * 0.35f, centre.Y - radius * 0.38f), radius * 0.34f, radius * 0.34f, colour.Times(1.2f));
    }
}
