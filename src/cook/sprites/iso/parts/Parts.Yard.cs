/*
 * Builds the small things that stand about a yard, from fences and crates to log piles and hay, as
 * solids of an isometric drawing. The methods read their settings from a node, with defaults, and
 * yield one solid or, for open fences, one per piece. They are iterators, so a node is read only
 * once the caller enumerates the result. Many solids hold a lambda that may run after the method
 * has moved on, so what it captures must not change later. Places on the ground are in grid units,
 * while heights are in the much smaller units of the picture, whose y runs downwards.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // A fence from `at` to `at` plus `to`, which must run towards +x or +y. `kind` is rail, palisade, hedge or wall.
    private static IEnumerable<Solid> Fence(Node node)
    {
        var to = node.Numbers("to", 1, 0);
        var at = node.At;
        // The longer part of `to` decides the direction and the other part is dropped, so 3, 1
        // gives a fence of length 3 along x. A tie goes to x.
        var alongX = MathF.Abs(to[0]) >= MathF.Abs(to[1]);
        var length = alongX ? to[0] : to[1];
        // An unknown kind matches no case below and is built as a rail.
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
                _ => "#b8864e",
            }
        );
        var room = alongX ? new Vector3(length, 0.08f, height) : new Vector3(0.08f, length, height);
        if (kind is "hedge" or "wall")
        {
            // A hedge or wall is one solid box, widened across its run from 0.08 to 0.14.
            yield return new Box(at, room + (alongX ? new Vector3(0, 0.06f, 0) : new Vector3(0.06f, 0, 0)), colour, colour.Times(1.08f));
            yield break;
        }
        // Pieces are stretched to fill the length exactly: a length of 2 gives 12 stakes of about
        // 0.167, or 5 rail pieces of 0.4. At least one piece keeps the divisions by `count` valid.
        var count = Math.Max(1, (int)MathF.Round(length / (kind == "palisade" ? 0.17f : 0.4f)));
        for (var piece = 0; piece < count; piece++)
        {
            // The fence is made of short pieces, so that it can pass in front of one thing and behind another.
            var step = alongX ? new Vector3(length / count, 0, 0) : new Vector3(0, length / count, 0);
            var from = at + step * piece;
            // The loop has a single `piece` variable, which the lambda would see at its later
            // value. This copy keeps the piece's own number.
            var number = piece;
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
                        // A stake stands in the middle of its piece, so neighbours meet without
                        // sharing an edge point.
                        var foot = Grid.Project(from + step / 2);
                        using var stake = Brush.Polygon([
                            new(foot.X - 2.6f, foot.Y + 1),
                            new(foot.X + 2.6f, foot.Y + 1),
                            new(foot.X + 2.6f, foot.Y - height),
                            new(foot.X, foot.Y - height - 3.5f),
                            new(foot.X - 2.6f, foot.Y - height),
                        ]);
                        // The stake's number and the fence's position both go into the scatter, so
                        // the tone varies along a fence and can differ between fences, yet depends
                        // on nothing that changes from one drawing to the next.
                        var bark = tone * (0.92f + Scatter.At(number, (int)(at.X * 7 + at.Y * 3)) * 0.2f);
                        brush.Outline(stake, colour, 0.7f);
                        // The two points are the stake's left and right edges, so it goes from
                        // light to dark across its width and looks round.
                        brush.Shade(
                            stake,
                            foot - new SKPoint(2.6f, 0),
                            foot + new SKPoint(2.6f, 0),
                            colour.Lit(bark * 1.2f),
                            colour.Lit(bark * 0.78f)
                        );
                        // The dark band lies at 62% of the height, 7.44 units up for the usual 12,
                        // and is as wide as the stake.
                        brush.Rect(foot.X - 2.6f, foot.Y - height * 0.62f, 5.2f, 1.4f, colour.Times(0.5f));
                        using var point = Brush.Polygon([
                            new(foot.X - 2.4f, foot.Y - height),
                            new(foot.X + 2.4f, foot.Y - height),
                            new(foot.X, foot.Y - height - 3.3f),
                        ]);
                        // The pale cut tip comes last, over the bark. It is 0.2 units narrower on
                        // each side, which leaves a rim of bark.
                        brush.Fill(point, Tones.Parse("#f0d49c"));
                        return;
                    }
                    SKPoint a = Grid.Project(from),
                        b = Grid.Project(from + step);
                    // Two rails, at 2.4 and 4.8 units for the usual height of 6.
                    foreach (var up in new[] { height * 0.4f, height * 0.8f })
                    {
                        // The wide dark line must come first: the narrower coloured one then
                        // leaves 0.5 units of outline on each side.
                        brush.Line(new SKPoint(a.X, a.Y - up), new SKPoint(b.X, b.Y - up), Tones.Outline, 2.2f);
                        brush.Line(new SKPoint(a.X, a.Y - up), new SKPoint(b.X, b.Y - up), colour.Times(tone), 1.2f);
                    }
                    // Each piece draws only the post at its start, over the rail ends, and the
                    // last one also closes the fence. Five pieces thus have six posts, none drawn
                    // twice.
                    brush.Pole(a, new SKPoint(a.X, a.Y - height), colour.Times(0.9f), 1.6f);
                    if (last)
                        brush.Pole(b, new SKPoint(b.X, b.Y - height), colour.Times(0.9f), 1.6f);
                },
                kind == "palisade" ? 0.3f : 0.08f
            );
        }
    }

    private static IEnumerable<Solid> Crate(Node node)
    {
        var side = node.Number("scale", 1) * 0.22f;
        var at = node.At;
        var colour = node.Colour("colour", "#b98a55");
        // The factor 42 turns grid units into height: at scale 1 the crate is 0.22 wide and 9.24
        // high.
        var size = new Vector3(side, side, side * 42);
        yield return new Box(
            at,
            size,
            colour,
            detail: brush =>
            {
                // One diagonal board on each of the two visible walls, kept 1 unit from the
                // corners. In the wall's own units its width is `side` * 32, so at scale 1 the
                // board ends at 6.04, 8.24.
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
        // The profile pairs a height with a radius. The barrel is widest halfway up, at 5 of its
        // 10 units.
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
                // Both dark discs come before any coloured one, so that body and neck merge into
                // one outline with no line between them.
                brush.Disc(new SKPoint(foot.X, foot.Y - 4 * scale), 5.7f * scale, 5.2f * scale, Tones.Outline);
                brush.Disc(new SKPoint(foot.X, foot.Y - 9 * scale), 3 * scale, 2.6f * scale, Tones.Outline);
                brush.Disc(new SKPoint(foot.X, foot.Y - 9 * scale), 2 * scale, 1.6f * scale, colour);
                brush.Disc(new SKPoint(foot.X, foot.Y - 4 * scale), 4.5f * scale, 4 * scale, colour.Times(0.84f));
                // A smaller disc in the full colour, moved up and left, leaves the darker one
                // showing as shade at the lower right.
                brush.Disc(new SKPoint(foot.X - scale, foot.Y - 4.6f * scale), 3.4f * scale, 3.2f * scale, colour);
            },
            0.18f * scale
        );
    }

    // A stack of tree trunks, whose ends face the viewer's left (`ridge` = x) or right.
    private static IEnumerable<Solid> Logs(Node node)
    {
        var scale = node.Number("scale", 1);
        var at = node.At;
        var alongX = node.Text("ridge", "x") == "x";
        // The cast cuts off fractions, so 2.9 gives 2 rows.
        var rows = (int)node.Number("rows", 3);
        var length = node.Number("length", 0.9f);
        var bark = node.Colour("colour", "#94673c");
        // The bottom row sets the width: 3 trunks at scale 1 take 0.45. `length` is not scaled.
        var wide = rows * 0.15f * scale;
        yield return new Stack(
            at,
            alongX ? new Vector3(length, wide, rows * 5 * scale) : new Vector3(wide, length, rows * 5 * scale),
            brush =>
            {
                // Each row has one trunk fewer than the row below, so 3 rows hold 3 + 2 + 1
                // trunks. Rows go upwards and `i` counts down, so that higher and nearer trunks
                // cover those already drawn.
                for (var row = 0; row < rows; row++)
                for (var i = rows - row - 1; i >= 0; i--)
                {
                    // Half a trunk's shift per row puts a trunk over the gap below: the first of
                    // row 1 is at 0.15, between 0.075 and 0.225.
                    var place = (i + row * 0.5f + 0.5f) * 0.15f * scale;
                    var near =
                        at
                        + (
                            alongX ? new Vector3(0, place, 3 * scale + row * 5 * scale) : new Vector3(place, 0, 3 * scale + row * 5 * scale)
                        );
                    var far = near + (alongX ? new Vector3(length, 0, 0) : new Vector3(0, length, 0));
                    brush.Line(far, near, Tones.Outline, 6.8f * scale);
                    brush.Line(far, near, bark.Times(alongX ? 0.8f : 1), 5.2f * scale);
                    var end = Grid.Project(near);
                    // The sawn end is drawn after the trunk's lines, to cover their near ends.
                    brush.Disc(end, 2.7f * scale, 2.9f * scale, Tones.Outline);
                    brush.Disc(end, 2 * scale, 2.2f * scale, Tones.Parse("#e0b983"));
                }
            }
        );
    }

    /// <summary>
    /// A solid that is a plain box to the outside but is drawn by a callback, so a whole pile is
    /// placed as one thing. `size` must not be negative, or `High` would lie below `Low`.
    /// </summary>
    private sealed class Stack : Solid
    {
        private readonly Action<Brush> _draw;

        public Stack(Vector3 low, Vector3 size, Action<Brush> draw) => (Low, High, _draw) = (low, low + size, draw);

        public override void Draw(Brush brush) => _draw(brush);
    }

    // A heap of lumps: ore, stone, coins, grain.
    private static IEnumerable<Solid> Heap(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#a8afbd");
        // Only the exact text "true" gives round lumps.
        var round = node.Text("round", "false") == "true";
        yield return new Mark(
            node.At,
            0.22f * scale,
            12 * scale,
            (brush, foot) =>
            {
                // Offsets from the foot and a radius, before scaling; negative y is up. The three
                // upper lumps come first, so that the lower three overlap them.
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
                    // The shaded side shares three corners with the lump's right edge, and its
                    // fourth lies near the centre, so it must be filled after the lump.
                    using var dark = Brush.Polygon([
                        new(centre.X + radius * 0.4f, centre.Y - radius * 0.9f),
                        new(centre.X + radius, centre.Y - radius * 0.1f),
                        new(centre.X + radius * 0.5f, centre.Y + radius * 0.8f),
                        new(centre.X + radius * 0.05f, centre.Y + radius * 0.1f),
                    ]);
                    brush.Outline(lump, colour, 0.8f);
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
        // The sides are upright for 7 units and then draw in. The tip's radius stays 0.02 whatever
        // the scale.
        yield return new Turned(
            node.At,
            node.Colour("colour", "#e0b85a"),
            [(0, 0.2f * scale), (7 * scale, 0.2f * scale), (12 * scale, 0.12f * scale), (15 * scale, 0.02f)]
        );
    }
}
