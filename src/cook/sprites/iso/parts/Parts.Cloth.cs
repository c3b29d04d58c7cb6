/*
 * Draws things made of cloth: a flag, an awning and a tent. Each iterator reads its settings from
 * the node, then yields solids whose callbacks capture those values and paint once they are handed
 * a brush. The flag is laid out in screen points around its foot, while the awning and the tent
 * place their corners in the scene and have them projected. Within a callback the order counts, as
 * later fills cover earlier ones.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    private static readonly SKColor Cream = Tones.Parse("#f3e7cd");

    // A pole with a cloth: `kind` is flag, pennant or banner (hanging from a crossbar).
    private static IEnumerable<Solid> Flag(Node node)
    {
        var height = node.Number("height", 30);
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "banner");
        // Text other than "banner" and "pennant" ends up as the plain flag, so a misspelt kind
        // raises no error here.
        var kind = node.Text("kind", "flag");
        var trim = node.Colour("trim", "ridge");
        yield return new Mark(
            node.At,
            0.05f,
            height,
            (brush, foot) =>
            {
                var top = new SKPoint(foot.X, foot.Y - height);
                brush.Pole(foot, top, Wood, 1.5f);
                brush.Outline(top, 1.2f, 1.2f, 1);
                brush.Disc(top, 1.2f, 1.2f, trim);
                var (w, h) = (15 * scale, 10 * scale);
                if (kind == "banner")
                {
                    // The middle of the lower edge ends higher than its corners, which cuts a
                    // notch: at scale 1, it lies 13.5 below the top and the corners 17.
                    using var cloth = Brush.Polygon([
                        new(top.X - w * 0.36f, top.Y + 3),
                        new(top.X + w * 0.36f, top.Y + 3),
                        new(top.X + w * 0.36f, top.Y + h * 1.7f),
                        new(top.X, top.Y + h * 1.35f),
                        new(top.X - w * 0.36f, top.Y + h * 1.7f),
                    ]);
                    brush.Outline(cloth, 0.8f);
                    brush.Fill(cloth, colour);
                    // The shade and the stripe are both larger than the cloth, and the clip trims
                    // them to its shape.
                    brush.Canvas.Save();
                    brush.Canvas.ClipPath(cloth, antialias: true);
                    brush.Rect(top.X + w * 0.08f, top.Y, w, h * 2, colour.Times(0.8f));
                    brush.Rect(top.X - w, top.Y + 5.5f, w * 2, 1.4f, trim);
                    brush.Canvas.Restore();
                    // The crossbar reaches 0.45 of `w` to each side and the cloth only 0.36, so
                    // before Restore the clip would cut off its ends.
                    brush.Pole(new SKPoint(top.X - w * 0.45f, top.Y + 3), new SKPoint(top.X + w * 0.45f, top.Y + 3), Wood, 1.2f);
                    return;
                }
                using var builder = new SKPathBuilder();
                builder.MoveTo(top.X + 0.8f, top.Y + 1.5f);
                builder.CubicTo(top.X + w * 0.35f, top.Y - 1.5f, top.X + w * 0.6f, top.Y + 5, top.X + w, top.Y + 1.5f);
                if (kind == "pennant")
                    builder.LineTo(top.X + 0.8f, top.Y + 1 + h);
                else
                {
                    builder.LineTo(top.X + w * 0.86f, top.Y + 1.5f + h / 2);
                    builder.LineTo(top.X + w, top.Y + 1.5f + h);
                    // This is the upper edge in reverse and `h` lower, so both edges wave in
                    // parallel.
                    builder.CubicTo(top.X + w * 0.6f, top.Y + h + 5, top.X + w * 0.35f, top.Y + h - 1.5f, top.X + 0.8f, top.Y + 1.5f + h);
                }
                builder.Close();
                using var flag = builder.Detach();
                brush.Outline(flag, 0.8f);
                brush.Fill(flag, colour);
                brush.Canvas.Save();
                brush.Canvas.ClipPath(flag, antialias: true);
                brush.Rect(top.X + w * 0.45f, top.Y - 2, w, h + 8, colour.Times(0.84f));
                brush.Canvas.Restore();
            },
            0.08f
        );
    }

    // A striped canopy on four posts over a counter.
    private static IEnumerable<Solid> Awning(Node node)
    {
        var size = Size(node, 0.8f, 0.6f, 15);
        var at = node.At;
        var colour = node.Colour("colour", "banner");
        var goods = node.Colour("goods", "#c9524a");
        // The counter is inset by 0.06 on each side, which leaves room for the posts. Width and
        // depth have to exceed 0.12 for anything to remain.
        yield return new Box(
            at + new Vector3(0.06f, 0.06f, 0),
            new Vector3(size.X - 0.12f, size.Y - 0.12f, 6),
            Wood,
            Cream,
            detail: brush =>
            {
                for (var i = 0; i < 3; i++)
                    Round(
                        brush,
                        Grid.Project(at + new Vector3(size.X * (0.25f + i * 0.25f), 0.17f, 7.5f)),
                        2.2f,
                        i == 1 ? goods.Mix(SKColors.White, 0.4f) : goods
                    );
            }
        );
        foreach (var (x, y) in new[] { (0f, 0f), (size.X - 0.05f, 0f), (0f, size.Y - 0.05f), (size.X - 0.05f, size.Y - 0.05f) })
            yield return new Box(at + new Vector3(x, y, 0), new Vector3(0.05f, 0.05f, size.Z), Wood);
        // The roof starts where the posts end and overhangs by 0.06 on each side, so it is 0.12
        // larger in all.
        var low = at + new Vector3(-0.06f, -0.06f, size.Z);
        var (wide, deep) = (size.X + 0.12f, size.Y + 0.12f);
        yield return new Stack(
            low,
            new Vector3(wide, deep, 6),
            brush =>
            {
                Vector3 front = low,
                    right = low + new Vector3(wide, 0, 0),
                    left = low + new Vector3(0, deep, 0),
                    back = low + new Vector3(wide, deep, 0);
                var ridge = new Vector3(0, 0, 6);
                Vector3 ridgeNear = (front + left) / 2 + ridge,
                    ridgeFar = (right + back) / 2 + ridge;
                brush.Solid([
                    new Face([back, left, ridgeNear, ridgeFar], colour),
                    new Face([left, front, ridgeNear], colour) { Tone = 1 },
                    new Face([front, right, ridgeFar, ridgeNear], colour) { Tone = 0.98f },
                ]);
                // `| 1` makes the count odd, so that both ends keep the cloth's own colour. The
                // default width gives 0.92 * 6 = 5.52, thus 5 stripes, of which 1 and 3 turn
                // cream.
                var stripes = Math.Max(3, (int)(wide * 6) | 1);
                for (var i = 1; i < stripes; i += 2)
                {
                    float a = i / (float)stripes,
                        b = (i + 1) / (float)stripes;
                    // Equal fractions along the eaves and the ridge keep the stripe in line with
                    // the slope. It comes after the faces, which would otherwise cover it.
                    using var stripe = Brush.PathOf([
                        Vector3.Lerp(front, right, a),
                        Vector3.Lerp(front, right, b),
                        Vector3.Lerp(ridgeNear, ridgeFar, b),
                        Vector3.Lerp(ridgeNear, ridgeFar, a),
                    ]);
                    brush.Fill(stripe, Cream);
                }
            }
        );
    }

    // A worn ridge tent. Its cloth sags between the poles, is sewn from several lengths, patched, and held by pegs. Its open entrance
    // looks to the left, and shows a little light at night. `trim` is the colour of its hem.
    private static IEnumerable<Solid> Tent(Node node)
    {
        var size = Size(node, 0.9f, 0.9f, 24);
        var at = node.At;
        var colour = node.Colour("colour", "#c98a4a");
        var trim = node.Has("trim") ? node.Colour("trim", "") : colour.Times(0.86f);
        var pane = node.Style.Pane;
        yield return new Stack(at, size, brush => DrawTent(brush, at, size, colour, trim, pane));
    }

    /// <summary>
    /// Places each detail by fractions of the tent's side or front, so that all of it scales with
    /// `size` and follows the sag. The ridge drops by 7% in the middle: with a height of 24, to
    /// about 22.3.
    /// </summary>
    private static void DrawTent(Brush brush, Vector3 at, Vector3 size, SKColor cloth, SKColor trim, SKColor pane)
    {
        // The number of lengths that the cloth is sewn from. Each is as wide as the distance between two pegs.
        const int Lengths = 3;
        // As a multiple of `Lengths`, this puts samples right on the seams, where the hem touches
        // the ground: step 4 gives sin(π) = 0. Step 2, midway between two pegs, gives 1 and lifts
        // the hem by 0.07.
        const int Steps = 12;
        var hem = new Vector3[Steps + 1];
        var ridge = new Vector3[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var part = i / (float)Steps;
            hem[i] = OnSide(part, 0.07f * MathF.Abs(MathF.Sin(part * Lengths * MathF.PI)));
            // Filled from its end, so that the hem followed by the ridge forms one outline that
            // does not cross itself.
            ridge[Steps - i] = OnSide(part, 1);
        }
        Vector3 front = at,
            left = at + new Vector3(0, size.Y, 0),
            near = OnSide(0, 1);
        brush.Solid([
            new Face([.. hem, .. ridge], cloth) { Tone = 0.82f, BothSides = true },
            new Face([left, front, near], cloth) { Tone = 1.04f },
        ]);

        // Where two lengths meet, the cloth has a fold with a dark side and a light one.
        for (var i = 1; i < Lengths; i++)
        {
            var seam = i / (float)Lengths;
            Fill([OnSide(seam - 0.01f, 0.98f), OnSide(seam - 0.13f, 0.04f), OnSide(seam, 0)], cloth.Lit(0.7f));
            Fill([OnSide(seam, 0.98f), OnSide(seam, 0), OnSide(seam + 0.09f, 0.05f)], cloth.Lit(0.94f));
        }
        // The edge at the entrance gets only the light half of a fold, as the dark half would lie
        // off the cloth.
        Fill([OnSide(0, 0.97f), OnSide(0, 0), OnSide(0.08f, 0.04f)], cloth.Lit(0.94f));
        Fill([OnSide(0.7f, 0.34f), OnSide(0.88f, 0.36f), OnSide(0.87f, 0.6f), OnSide(0.71f, 0.58f)], cloth.Lit(0.94f));
        // The band's lower edge follows the hem and its upper one stays at 0.15, so it narrows
        // from 0.15 at the pegs to 0.08 between them. The second half runs backwards to close the
        // outline.
        Fill([.. hem, .. hem.Select((_, i) => OnSide(1 - i / (float)Steps, 0.15f))], trim.Lit(0.78f));

        // Both flaps of the entrance are drawn aside.
        Fill([OnGable(0.24f, 0), OnGable(0.74f, 0), OnGable(0.5f, 0.8f)], Tones.Outline);
        // The pane lies within the dark opening and has to follow it. The flaps come next, as they
        // overlap the opening's sides.
        Fill([OnGable(0.36f, 0), OnGable(0.66f, 0), OnGable(0.52f, 0.52f)], pane);
        Fill([OnGable(0.14f, 0), OnGable(0.28f, 0), OnGable(0.34f, 0.3f), OnGable(0.5f, 0.84f)], cloth.Lit(0.86f));
        Fill([OnGable(0.7f, 0), OnGable(0.86f, 0), OnGable(0.5f, 0.84f), OnGable(0.64f, 0.3f)], cloth.Lit(1.14f));
        Fill([front, OnGable(0.1f, 0), OnGable(0.5f, 0.9f), near], trim.Lit(1.04f));
        Fill([left, OnGable(0.9f, 0), OnGable(0.5f, 0.9f), near], trim.Lit(1.04f));

        // Ropes and pegs.
        for (var i = 0; i <= Lengths; i++)
        {
            // Three lengths need four ropes, hence `<=`. The pegs stand 0.16 of the depth in front
            // of the hem, outside the box given to the Stack.
            var (held, peg) = (OnSide(i / (float)Lengths, 0.3f), at + new Vector3(size.X * i / Lengths, -size.Y * 0.16f, 0));
            brush.Line(held, peg, Tones.Outline.WithAlpha(150), 0.6f);
            brush.Line(peg, peg + new Vector3(0, 0, 2.4f), Wood.Times(0.7f), 1.1f);
        }
        // The tip of the pole comes last, so that it lies over the cloth.
        brush.Pole(Grid.Project(near + new Vector3(0, 0, -1)), Grid.Project(near + new Vector3(0, 0, 4)), Wood, 1.2f);

        void Fill(ReadOnlySpan<Vector3> corners, SKColor colour)
        {
            using var path = Brush.PathOf(corners);
            brush.Fill(path, colour);
        }

        // Returns a point on the side of the tent: `along` its ridge, and `up` from the hem (0) to the ridge (1). The ridge sags between
        // its poles.
        Vector3 OnSide(float along, float up) =>
            at + new Vector3(size.X * along, size.Y * up / 2, size.Z * up * (1 - 0.07f * MathF.Sin(along * MathF.PI)));

        // Returns a point on the front of the tent: `across` from the front corner to the left one, and `up` to the ridge, towards which
        // the front narrows.
        Vector3 OnGable(float across, float up) => at + new Vector3(0, size.Y * (0.5f + (across - 0.5f) * (1 - up)), size.Z * up);
    }
}
