/*
 * Builds fortifications: a wall, whose settings go to a single Bulwark, and a round tower of two
 * Turned solids, the body and a wider crown. Callbacks paint windows or a banner on the body, and
 * a sunken floor and teeth on the crown. The crown's profile, its rim and the feet of its teeth
 * share the height of 4 above the body, so these numbers have to change together.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // A thick wall with a walk on top. Its front runs from `at` to `at` plus `to`. `gate` is the width of a gate in the wall, which may be
    // `open`.
    private static IEnumerable<Solid> Wall(Node node)
    {
        var to = node.Numbers("to", 2, 0);
        // Without `gate`, the width passed on is 0. Any `open` above 0 counts as open.
        yield return new Bulwark(node.At, new Vector2(to[0], to[1]), node.Number("width", 0.6f), node.Number("height", 26))
        {
            Wall = node.Colour("colour", "wall"),
            Walk = node.Colour("walk", "#c8b694"),
            Road = node.Colour("road", "#dcb987"),
            Gate = node.Number("gate", 0),
            IsOpen = node.Number("open", 0) > 0,
        };
    }

    // A round tower around `at`, whose open floor lies within a ring of teeth. A `banner` may hang on its front.
    private static IEnumerable<Solid> Turret(Node node)
    {
        var (foot, radius, height) = (node.At, node.Number("radius", 0.5f), node.Number("height", 44));
        var wall = node.Colour("colour", "wall");
        var floor = node.Colour("walk", "#c8b694");
        var (style, crown) = (node.Style, radius * 1.15f);
        SKColor? banner = node.Has("banner") ? node.Colour("banner", "banner") : null;
        // The profile pairs a height with a radius. With a radius of 0.5, the foot narrows from
        // 0.54 at the ground to 0.5 at 5 units up.
        yield return new Turned(
            foot,
            wall,
            [(0, radius * 1.08f), (5, radius), (height, radius)],
            wall,
            brush =>
            {
                // A banner takes the place of the windows.
                if (banner is not { } cloth)
                    RoundWindows(brush, foot, radius, height, style);
                else
                    DrawBanner(brush, Grid.Project(foot + new Vector3(0, 0, height - 4)), radius, height * 0.56f, cloth, style.Ridge);
            }
        )
        {
            Course = 5.2f,
        };
        var top = foot + new Vector3(0, 0, height);
        yield return new Turned(
            top,
            wall,
            [(-3, radius), (0, crown), (4, crown)],
            wall,
            brush =>
            {
                // The floor lies lower than the ring of teeth, so that the inner side of the ring is seen.
                var rim = Grid.Project(top + new Vector3(0, 0, 4));
                // The dark disc stands for the ring's inner wall. The floor is drawn 3.4 lower,
                // which leaves a dark crescent at the back, and the clip keeps it off the near
                // rim.
                var (wide, high) = ((crown - 0.1f) * Grid.Round, (crown - 0.1f) * Grid.Round / 2);
                brush.Disc(rim, wide, high, wall.Lit(0.62f));
                brush.Canvas.Save();
                using var hole = new SKPathBuilder();
                hole.AddOval(new SKRect(rim.X - wide, rim.Y - high, rim.X + wide, rim.Y + high));
                using var inside = hole.Detach();
                brush.Canvas.ClipPath(inside, antialias: true);
                brush.Disc(new SKPoint(rim.X, rim.Y + 3.4f), wide, high, floor.Lit(1.04f));
                brush.Disc(new SKPoint(rim.X - wide * 0.5f, rim.Y + 3.4f), wide * 0.62f, high * 1.1f, floor.Times(0.6f).WithAlpha(90));
                brush.Canvas.Restore();
                const int teeth = 11;
                // Far teeth come first, so that nearer ones cover them. They follow Restore, as
                // they rise out of the clipped oval.
                foreach (var turn in Enumerable.Range(0, teeth).Select(static i => (i + 0.5f) * MathF.Tau / teeth).OrderByDescending(Depth))
                    brush.Solid(Prism.Faces(Tooth(turn, MathF.Tau / teeth * 0.58f), 4.6f, wall, wall));
            }
        );

        // This is x + y on a unit circle: about 1.41 at an eighth of a turn, the farthest point,
        // and -1.41 opposite.
        static float Depth(float turn) => MathF.Cos(turn) + MathF.Sin(turn);

        Vector3[] Tooth(float turn, float width) =>
            [
                On(turn - width / 2, crown - 0.11f),
                On(turn - width / 2, crown),
                On(turn + width / 2, crown),
                On(turn + width / 2, crown - 0.11f),
            ];

        Vector3 On(float turn, float reach) => top + new Vector3(MathF.Cos(turn) * reach, MathF.Sin(turn) * reach, 4);
    }

    // Draws a banner that hangs around the front of a round tower.
    private static void DrawBanner(Brush brush, SKPoint top, float radius, float length, SKColor colour, SKColor trim)
    {
        // `top` lies on the tower's axis, and `sag` leads from there down to the front of the
        // wall, as circles appear half as high as wide.
        var (half, sag) = (radius * Grid.Round * 0.36f, radius * Grid.Round * 0.5f);
        using var builder = new SKPathBuilder();
        builder.MoveTo(top.X - half, top.Y + sag * 0.9f);
        // The control point at 1.1 pulls the middle of the curve to exactly `sag`: 0.5 * 0.9 + 0.5
        // * 1.1 = 1.
        builder.QuadTo(top.X, top.Y + sag * 1.1f, top.X + half, top.Y + sag * 0.9f);
        builder.LineTo(top.X + half, top.Y + sag * 0.9f + length);
        builder.LineTo(top.X, top.Y + sag + length * 0.82f);
        builder.LineTo(top.X - half, top.Y + sag * 0.9f + length);
        builder.Close();
        using var cloth = builder.Detach();
        brush.Outline(cloth, 0.9f);
        brush.Fill(cloth, colour);
        brush.Canvas.Save();
        brush.Canvas.ClipPath(cloth, antialias: true);
        brush.Rect(top.X + half * 0.3f, top.Y, half, length + sag * 2, colour.Times(0.8f));
        brush.Rect(top.X - half, top.Y + sag + 2.6f, half * 2, 1.5f, trim);
        brush.Canvas.Restore();
        // The pole juts out by 1.2 on each side, so it has to wait until the clip is gone.
        brush.Pole(
            new SKPoint(top.X - half - 1.2f, top.Y + sag * 0.92f),
            new SKPoint(top.X + half + 1.2f, top.Y + sag * 0.92f),
            Wood,
            1.3f
        );
    }
}
