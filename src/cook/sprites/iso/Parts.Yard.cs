/*
 * Turns scene nodes into solids for ground patches, roads, fences and small farmyard goods. The
 * builders read their settings from the node, with defaults for what it leaves out, and many hand
 * over a drawing callback that captures those values. They are iterators, so nothing is read until
 * the result is enumerated, and the callbacks run later still, when `Picture.Of` draws. Ground
 * goes into `Floor`, which is drawn in list order before shadows and standing things. The rest is
 * sorted by depth, which is why a fence or a field is split into several solids.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    /// <summary>Something flat on the ground: below everything that stands.</summary>
    private sealed class Floor : Solid
    {
        private readonly Action<Brush> _draw;

        /// <summary>
        /// Only `Low` sinks by 2; `High` is worked out from the unchanged `low`, so the box ends
        /// level with the ground. A 3 by 2 floor at (1, 2, 0) spans (1, 2, -2) to (4, 4, 0).
        /// </summary>
        public Floor(Vector3 low, float width, float depth, Action<Brush> draw)
        {
            (Low, High, _draw) = (low with { Z = low.Z - 2 }, low + new Vector3(width, depth, 0), draw);
        }

        public override void Draw(Brush brush) => _draw(brush);

        /// <summary>
        /// `Picture.Of` draws flat solids first and does not sort them, so of two overlapping
        /// floors the later one in the list covers the earlier.
        /// </summary>
        public override bool IsFlat => true;
        /// <summary>
        /// The shadow pass walks over floors too; an empty list keeps them out of it.
        /// </summary>
        public override IEnumerable<Vector3[]> Shadow => [];
    }

    /// <summary>
    /// The corners go round the rectangle in turn, so the closed path does not cross itself. All
    /// four keep the height of `at`.
    /// </summary>
    private static Vector3[] Flat(Vector3 at, float width, float depth) =>
        [at, at + new Vector3(width, 0, 0), at + new Vector3(width, depth, 0), at + new Vector3(0, depth, 0)];

    /// <summary>A patch of trodden earth, sand, grass or paving.</summary>
    private static IEnumerable<Solid> Yard(Node node)
    {
        var size = Size(node, 3, 3, 0);
        var at = node.At;
        var colour = node.Colour("colour", "#c9b27c");
        // Without a `rim` of its own the edge is derived from the ground colour, so it follows a
        // custom `colour`.
        var rim = node.Has("rim") ? node.Colour("rim", "#94835a") : colour.Times(0.8f);
        var tiles = (int)node.Number("tiles", 0);
        var dark = colour.Times(1 - node.Number("contrast", 0.06f));
        yield return new Floor(
            at,
            size.X,
            size.Y,
            brush =>
            {
                using var path = Brush.PathOf(Flat(at, size.X, size.Y));
                brush.Fill(path, colour);
                // Counts the cells row by row: column `i % tiles`, row `i / tiles`, dark where
                // their sum is even. With 3 tiles, cell 4 is column 1, row 1 and dark, while cell
                // 5 is column 2, row 1 and keeps the base colour. With 0 tiles the loop does not
                // run, so nothing is divided by zero.
                for (var i = 0; i < tiles * tiles; i++)
                    if ((i % tiles + i / tiles) % 2 == 0)
                    {
                        using var tile = Brush.PathOf(
                            Flat(
                                at + new Vector3(i % tiles * size.X / tiles, i / tiles * size.Y / tiles, 0),
                                size.X / tiles,
                                size.Y / tiles
                            )
                        );
                        brush.Fill(tile, dark);
                    }
                // The rim comes last, or the dark tiles would cover the inner half of its line.
                brush.Stroke(path, rim, 1.2f);
            }
        );
    }

    /// <summary>Furrows with a crop: `crop` colours the plants, `ridge` says along which axis the rows run.</summary>
    private static IEnumerable<Solid> Field(Node node)
    {
        var size = Size(node, 1.4f, 1.4f, 0);
        var at = node.At;
        var earth = node.Colour("colour", "#a8814f");
        var crop = node.Colour("crop", "#e3b55c");
        var tall = node.Number("tall", 5);
        var rows = (int)node.Number("rows", 5);
        // Any text other than "x" makes the rows run along y.
        var alongX = node.Text("ridge", "x") == "x";
        yield return new Floor(
            at,
            size.X,
            size.Y,
            brush =>
            {
                using var path = Brush.PathOf(Flat(at, size.X, size.Y));
                brush.Fill(path, earth);
                brush.Stroke(path, Tones.Outline.WithAlpha(170), 1.1f);
            }
        );
        // Yields the farthest row first, since larger x and y lie farther back. With 0 rows only
        // the bare earth remains.
        for (var i = rows - 1; i >= 0; i--)
        {
            // Each row owns 1 / `rows` of the field and its ridge fills the middle half of that.
            // With 5 rows on a depth of 1.4 a share is 0.28, so the last ridge starts at 1.19, is
            // 0.14 thick and ends at 1.33, 0.07 short of the edge.
            var way = (i + 0.25f) / rows;
            var low = at + (alongX ? new Vector3(0.06f, size.Y * way, 0) : new Vector3(size.X * way, 0.06f, 0));
            // The 0.12 taken off the length matches the start at 0.06, leaving the same bare strip
            // at both ends.
            var room = alongX
                ? new Vector3(size.X - 0.12f, size.Y / rows * 0.5f, tall)
                : new Vector3(size.X / rows * 0.5f, size.Y - 0.12f, tall);
            yield return new Box(low, room, crop, crop.Times(1.05f));
        }
    }

    /// <summary>A cell of road. `mask` adds up where it goes on: 1 to +x, 2 to -x, 4 to +y, 8 to -y.</summary>
    private static IEnumerable<Solid> Road(Node node)
    {
        var at = node.At;
        var mask = (int)node.Number("mask", 0);
        var (colour, rim) = (node.Colour("colour", "#b9a77c"), node.Colour("rim", "#94835a"));
        var wide = node.Number("width", 0.62f);
        // Null means a road without stones; the drawing callback then stops after the surface.
        var stones = node.Has("stones") ? node.Colour("stones", "#c8b88f") : (SKColor?)null;
        yield return new Floor(
            at,
            1,
            1,
            brush =>
            {
                // Arms end exactly at the cell's edge, where the neighbour's begin; only their long sides have a rim.
                foreach (var (half, fill) in new[] { (wide / 2 + 0.045f, rim), (wide / 2, colour) })
                {
                    // Each pass gathers its rectangles into one path, first the wider one for the
                    // rim, then the surface over it. What stays visible of the rim is the 0.045 by
                    // which the first pass is wider.
                    using var builder = new SKPathBuilder();
                    // Takes two opposite corners as fractions of the cell, the lower one first.
                    // That keeps both extents positive and gives the rectangles the same winding,
                    // so overlaps stay filled.
                    void Add(float x0, float y0, float x1, float y1) =>
                        builder.AddPoly(Array.ConvertAll(Flat(at + new Vector3(x0, y0, 0), x1 - x0, y1 - y0), Grid.Project), true);
                    // At the default width of 0.62 the rim pass runs from 0.145 to 0.855 and the
                    // surface from 0.19 to 0.81.
                    float low = 0.5f - half,
                        high = 0.5f + half;
                    Add(low, low, high, high);
                    if ((mask & 1) != 0)
                        Add(low, low, 1, high);
                    if ((mask & 2) != 0)
                        Add(0, low, high, high);
                    if ((mask & 4) != 0)
                        Add(low, low, high, 1);
                    if ((mask & 8) != 0)
                        Add(low, 0, high, high);
                    // Where it goes on to two sides, the corner between them belongs to it: wide streets have no holes.
                    if ((mask & 5) == 5)
                        Add(high, high, 1, 1);
                    // Both bits must be set, here 2 and 4. Opposite sides, 1 with 2 or 4 with 8,
                    // share no corner and need no patch. The surface pass has the larger corner
                    // patch, so it hides the rim there.
                    if ((mask & 6) == 6)
                        Add(0, high, low, 1);
                    if ((mask & 9) == 9)
                        Add(high, 0, 1, low);
                    if ((mask & 10) == 10)
                        Add(0, 0, low, low);
                    using var path = builder.Detach();
                    brush.Fill(path, fill);
                }
                if (stones is not { } stone)
                    return;
                // These four lie near the middle and are drawn whatever the mask. The discs are
                // half as high as wide, so they look flat on the ground.
                foreach (var (x, y, size) in new[] { (0.42f, 0.42f, 3.4f), (0.6f, 0.56f, 3), (0.4f, 0.64f, 2.6f), (0.62f, 0.36f, 2.6f) })
                    brush.Disc(Grid.Project(at + new Vector3(x, y, 0)), size, size / 2, stone);
                // One more stone for each side the road goes on to, placed out on that arm.
                foreach (var (bit, x, y) in new[] { (1, 0.84f, 0.45f), (2, 0.14f, 0.56f), (4, 0.46f, 0.86f), (8, 0.56f, 0.14f) })
                    if ((mask & bit) != 0)
                        brush.Disc(Grid.Project(at + new Vector3(x, y, 0)), 3, 1.5f, stone);
            }
        );
    }

    /// <summary>A strip of trodden ground between two points.</summary>
    private static IEnumerable<Solid> Track(Node node)
    {
        // `to` is an offset from `at`, not a position in the scene.
        var to = node.Numbers("to", 1, 0);
        var (from, end) = (node.At, node.At + new Vector3(to[0], to[1], 0));
        var wide = node.Number("width", 0.4f) / 2;
        var colour = node.Colour("colour", "#b9a77c");
        // The direction turned by a quarter and cut to half the width. For `to` (3, 4) and width
        // 0.4 this is (-0.16, 0.12), added on one side of the centre line and subtracted on the
        // other.
        var across = Vector3.Normalize(new Vector3(-to[1], to[0], 0)) * wide;
        // `to` may point backwards, so the low corner and the extents are taken apart from its
        // sign: from (5, 5) by (-2, 1) the floor starts at (3, 5) and measures 2 by 1.
        yield return new Floor(
            Vector3.Min(from, end),
            MathF.Abs(to[0]),
            MathF.Abs(to[1]),
            brush =>
            {
                using var path = Brush.PathOf([from - across, end - across, end + across, from + across]);
                brush.Fill(path, colour);
            }
        );
    }

    /// <summary>rail, palisade, hedge or wall from `at` by `to`; only along an axis.</summary>
    private static IEnumerable<Solid> Fence(Node node)
    {
        var to = node.Numbers("to", 1, 0);
        var at = node.At;
        // The larger part of `to` picks the axis and the smaller is dropped; a tie goes to x.
        var alongX = MathF.Abs(to[0]) >= MathF.Abs(to[1]);
        var length = alongX ? to[0] : to[1];
        var kind = node.Text("kind", "rail");
        var height = node.Number(
            "height",
            kind switch
            {
                "palisade" => 12,
                "hedge" => 6,
                "wall" => 8,
                _ => 6,
            }
        );
        var colour = node.Colour(
            "colour",
            kind switch
            {
                "hedge" => "#5f9e50",
                "wall" => "foot",
                _ => "#a97c4f",
            }
        );
        var room = alongX ? new Vector3(length, 0.08f, height) : new Vector3(0.08f, length, height);
        if (kind is "hedge" or "wall")
        {
            // Hedges and walls are one solid box, thickened from 0.08 to 0.14 across their run.
            yield return new Box(at, room + (alongX ? new Vector3(0, 0.06f, 0) : new Vector3(0.06f, 0, 0)), colour, colour.Times(1.08f));
            yield break;
        }
        // Rounds to whole pieces, at least one, and the step below stretches them to fill the
        // length exactly. A palisade of length 1 gets 6 stakes about 0.167 apart, a rail fence of
        // that length 2 pieces of 0.5.
        var count = Math.Max(1, (int)MathF.Round(length / (kind == "palisade" ? 0.17f : 0.4f)));
        for (var piece = 0; piece < count; piece++)
        {
            // Short pieces, so that a fence can pass in front of one thing and behind another.
            var step = alongX ? new Vector3(length / count, 0, 0) : new Vector3(0, length / count, 0);
            var from = at + step * piece;
            // Worked out here because the callback runs after the loop has ended. It would then
            // see the final value of the shared `piece`, whereas variables declared inside the
            // body belong to their own round.
            var last = piece == count - 1;
            yield return new Mark(
                from + step / 2,
                0.06f,
                height,
                (brush, _) =>
                {
                    var tone = alongX ? 0.84f : 1;
                    if (kind == "palisade")
                    {
                        // One stake stands in the middle of its piece. Screen y grows downwards,
                        // so height is subtracted, and the point rises 3.5 above `height`.
                        var foot = Grid.Project(from + step / 2);
                        using var stake = Brush.Polygon([
                            new(foot.X - 2.6f, foot.Y + 1),
                            new(foot.X + 2.6f, foot.Y + 1),
                            new(foot.X + 2.6f, foot.Y - height),
                            new(foot.X, foot.Y - height - 3.5f),
                            new(foot.X - 2.6f, foot.Y - height),
                        ]);
                        brush.Stroke(stake, Tones.Outline, 1.8f);
                        brush.Fill(stake, colour.Times(tone));
                        return;
                    }
                    SKPoint a = Grid.Project(from),
                        b = Grid.Project(from + step);
                    // Two rails, at 2.4 and 4.8 for the default height of 6. The thin line over
                    // the wide one leaves 0.7 of outline on either side.
                    foreach (var up in new[] { height * 0.4f, height * 0.8f })
                    {
                        brush.Line(new SKPoint(a.X, a.Y - up), new SKPoint(b.X, b.Y - up), Tones.Outline, 2.6f);
                        brush.Line(new SKPoint(a.X, a.Y - up), new SKPoint(b.X, b.Y - up), colour.Times(tone), 1.2f);
                    }
                    // A piece draws only the post at its start, and the last one adds the post at
                    // the end. Neighbours so share a post, and 2 pieces have 3.
                    brush.Pole(a, new SKPoint(a.X, a.Y - height), colour.Times(0.9f), 1.6f);
                    if (last)
                        brush.Pole(b, new SKPoint(b.X, b.Y - height), colour.Times(0.9f), 1.6f);
                },
                0.08f
            );
        }
    }

    private static IEnumerable<Solid> Crate(Node node)
    {
        var side = node.Number("scale", 1) * 0.22f;
        var at = node.At;
        var colour = node.Colour("colour", "#b98a55");
        // Height is on another scale than ground lengths: at scale 1 the crate is 0.22 wide and
        // 9.24 high.
        var size = new Vector3(side, side, side * 42);
        yield return new Box(
            at,
            size,
            colour,
            detail: brush =>
            {
                // Draws one slanting line on each of the two visible walls, at scale 1 from (1, 1)
                // to (6.04, 8.24).
                foreach (var left in new[] { true, false })
                    brush.OnWall(
                        left,
                        at,
                        wall => wall.Line(new SKPoint(1, 1), new SKPoint(side * 32 - 1, size.Z - 1), Tones.Outline.WithAlpha(110), 1)
                    );
            }
        );
    }

    private static IEnumerable<Solid> Barrel(Node node)
    {
        var scale = node.Number("scale", 1);
        // The profile is given as height and radius, from the bottom up: 0.09 at both ends and
        // 0.12 at half height make the bulge.
        yield return new Turned(
            node.At,
            node.Colour("colour", "#a9743f"),
            [(0, 0.09f * scale), (5 * scale, 0.12f * scale), (10 * scale, 0.09f * scale)],
            Tones.Parse("#c99a5f")
        );
    }

    private static IEnumerable<Solid> Sack(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#d9c39a");
        yield return new Mark(
            node.At,
            0.1f * scale,
            9 * scale,
            (brush, foot) =>
            {
                // Both outlines go down before any fill. Drawn after the neck, the body's outline
                // would cut a dark line across it; this way the two join, and the lighter disc,
                // shifted up and left, leaves a shaded edge.
                brush.Disc(new SKPoint(foot.X, foot.Y - 4 * scale), 5.7f * scale, 5.2f * scale, Tones.Outline);
                brush.Disc(new SKPoint(foot.X, foot.Y - 9 * scale), 3 * scale, 2.6f * scale, Tones.Outline);
                brush.Disc(new SKPoint(foot.X, foot.Y - 9 * scale), 2 * scale, 1.6f * scale, colour);
                brush.Disc(new SKPoint(foot.X, foot.Y - 4 * scale), 4.5f * scale, 4 * scale, colour.Times(0.84f));
                brush.Disc(new SKPoint(foot.X - scale, foot.Y - 4.6f * scale), 3.4f * scale, 3.2f * scale, colour);
            },
            0.18f * scale
        );
    }

    /// <summary>Trunks stacked with their ends towards the viewer's left (`ridge` = x) or right.</summary>
    private static IEnumerable<Solid> Logs(Node node)
    {
        var scale = node.Number("scale", 1);
        var at = node.At;
        var alongX = node.Text("ridge", "x") == "x";
        var rows = (int)node.Number("rows", 3);
        var length = node.Number("length", 0.9f);
        var bark = node.Colour("colour", "#94673c");
        // The bottom row holds `rows` trunks, 0.15 each. `scale` changes the thickness of the pile
        // but not the length of the trunks.
        var wide = rows * 0.15f * scale;
        yield return new Stack(
            at,
            alongX ? new Vector3(length, wide, rows * 5 * scale) : new Vector3(wide, length, rows * 5 * scale),
            brush =>
            {
                // Each row has one trunk fewer than the one below, so 3 rows make 6 trunks. They
                // are painted from the bottom up and from far to near, so that later ones cover
                // earlier ones correctly.
                for (var row = 0; row < rows; row++)
                for (var i = rows - row - 1; i >= 0; i--)
                {
                    // The half step per row sets a trunk over the gap between two below. At scale
                    // 1 the first of row 1 is centred at 0.15, between 0.075 and 0.225.
                    var place = (i + row * 0.5f + 0.5f) * 0.15f * scale;
                    var near =
                        at
                        + (
                            alongX ? new Vector3(0, place, 3 * scale + row * 5 * scale) : new Vector3(place, 0, 3 * scale + row * 5 * scale)
                        );
                    var far = near + (alongX ? new Vector3(length, 0, 0) : new Vector3(0, length, 0));
                    brush.Line(far, near, Tones.Outline, 7.6f * scale);
                    brush.Line(far, near, bark.Times(alongX ? 0.8f : 1), 5.2f * scale);
                    // The cut end is painted after its trunk, to cover the tip of the line on the
                    // viewer's side.
                    var end = Grid.Project(near);
                    brush.Disc(end, 2.7f * scale, 2.9f * scale, Tones.Outline);
                    brush.Disc(end, 2 * scale, 2.2f * scale, Tones.Parse("#e0b983"));
                }
            }
        );
    }

    /// <summary>
    /// A standing solid whose look comes from a callback. Its box has to enclose the pile, since
    /// depth sorting goes by the solid and not by what the callback paints.
    /// </summary>
    private sealed class Stack : Solid
    {
        private readonly Action<Brush> _draw;

        public Stack(Vector3 low, Vector3 size, Action<Brush> draw) => (Low, High, _draw) = (low, low + size, draw);

        public override void Draw(Brush brush) => _draw(brush);
    }

    /// <summary>A heap of lumps: ore, stone, coins, grain.</summary>
    private static IEnumerable<Solid> Heap(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#a8afbd");
        var round = node.Text("round", "false") == "true";
        yield return new Mark(
            node.At,
            0.22f * scale,
            12 * scale,
            (brush, foot) =>
            {
                // Offsets from the foot in drawing units, up being negative. The three upper lumps
                // come first, so that the front row covers their lower parts.
                foreach (
                    var (x, y, size) in new[]
                    {
                        (-6f, -4.5f, 4.2f),
                        (5.5f, -5f, 4.4f),
                        (0f, -9f, 4.4f),
                        (-9f, -1f, 3.6f),
                        (0f, -1.5f, 4.6f),
                        (9f, -1f, 3.7f),
                    }
                )
                {
                    var centre = new SKPoint(foot.X + x * scale, foot.Y + (y - 1) * scale);
                    var radius = size * scale;
                    if (round)
                    {
                        Round(brush, centre, radius, colour);
                        continue;
                    }
                    using var lump = Brush.Polygon([
                        new(centre.X - radius, centre.Y + radius * 0.3f),
                        new(centre.X - radius * 0.6f, centre.Y - radius * 0.7f),
                        new(centre.X + radius * 0.4f, centre.Y - radius * 0.9f),
                        new(centre.X + radius, centre.Y - radius * 0.1f),
                        new(centre.X + radius * 0.5f, centre.Y + radius * 0.8f),
                        new(centre.X - radius * 0.5f, centre.Y + radius * 0.8f),
                    ]);
                    // The shaded side reuses three corners of the lump and adds one near its
                    // centre. If the lump's right side changes, these must change with it.
                    using var dark = Brush.Polygon([
                        new(centre.X + radius * 0.4f, centre.Y - radius * 0.9f),
                        new(centre.X + radius, centre.Y - radius * 0.1f),
                        new(centre.X + radius * 0.5f, centre.Y + radius * 0.8f),
                        new(centre.X + radius * 0.05f, centre.Y + radius * 0.1f),
                    ]);
                    // Stroked before the fills, which then hide the inner half of the line and
                    // leave 1.1 outside.
                    brush.Stroke(lump, Tones.Outline, 2.2f);
                    brush.Fill(lump, colour.Times(1.06f));
                    brush.Fill(dark, colour.Times(0.76f));
                }
            },
            0.4f * scale
        );
    }

    private static IEnumerable<Solid> Hay(Node node)
    {
        var scale = node.Number("scale", 1);
        // Straight sides up to 7, then narrowing to a top whose radius stays 0.02 at any scale.
        yield return new Turned(
            node.At,
            node.Colour("colour", "#e0b85a"),
            [(0, 0.2f * scale), (7 * scale, 0.2f * scale), (12 * scale, 0.12f * scale), (15 * scale, 0.02f)]
        );
    }
}
