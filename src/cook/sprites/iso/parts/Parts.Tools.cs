using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    private static readonly SKColor Wood = Tones.Parse("#a97c4f"),
        Steel = Tones.Parse("#c9d0dc"),
        Cream = Tones.Parse("#f3e7cd");

    /// <summary>A pole with a cloth: `kind` is flag, pennant or banner (hanging from a crossbar).</summary>
    private static IEnumerable<Solid> Flag(Node node)
    {
        var height = node.Number("height", 30);
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "banner");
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
                    using var cloth = Brush.Polygon([
                        new(top.X - w * 0.36f, top.Y + 3),
                        new(top.X + w * 0.36f, top.Y + 3),
                        new(top.X + w * 0.36f, top.Y + h * 1.7f),
                        new(top.X, top.Y + h * 1.35f),
                        new(top.X - w * 0.36f, top.Y + h * 1.7f),
                    ]);
                    brush.Outline(cloth, 0.8f);
                    brush.Fill(cloth, colour);
                    brush.Canvas.Save();
                    brush.Canvas.ClipPath(cloth, antialias: true);
                    brush.Rect(top.X + w * 0.08f, top.Y, w, h * 2, colour.Times(0.8f));
                    brush.Rect(top.X - w, top.Y + 5.5f, w * 2, 1.4f, trim);
                    brush.Canvas.Restore();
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

    /// <summary>A striped canopy on four posts over a counter.</summary>
    private static IEnumerable<Solid> Awning(Node node)
    {
        var size = Size(node, 0.8f, 0.6f, 15);
        var at = node.At;
        var colour = node.Colour("colour", "banner");
        var goods = node.Colour("goods", "#c9524a");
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
                var stripes = Math.Max(3, (int)(wide * 6) | 1);
                for (var i = 1; i < stripes; i += 2)
                {
                    float a = i / (float)stripes,
                        b = (i + 1) / (float)stripes;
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

    /// <summary>
    /// A ridge tent that has seen some rain: its cloth sags between the poles, is sewn from lengths, patched, and held by pegs. Its open entrance
    /// looks to the left; by night there is a little light in it. `trim` is the colour of its hem.
    /// </summary>
    private static IEnumerable<Solid> Tent(Node node)
    {
        var size = Size(node, 0.9f, 0.9f, 24);
        var at = node.At;
        var colour = node.Colour("colour", "#c98a4a");
        var trim = node.Has("trim") ? node.Colour("trim", "") : colour.Times(0.86f);
        var pane = node.Style.Pane;
        yield return new Stack(at, size, brush => DrawTent(brush, at, size, colour, trim, pane));
    }

    private static void DrawTent(Brush brush, Vector3 at, Vector3 size, SKColor cloth, SKColor trim, SKColor pane)
    {
        // Lengths of cloth, from one peg to the next.
        const int Lengths = 3;
        const int Steps = 12;
        var hem = new Vector3[Steps + 1];
        var ridge = new Vector3[Steps + 1];
        for (var i = 0; i <= Steps; i++)
        {
            var part = i / (float)Steps;
            hem[i] = OnSide(part, 0.07f * MathF.Abs(MathF.Sin(part * Lengths * MathF.PI)));
            ridge[Steps - i] = OnSide(part, 1);
        }
        Vector3 front = at,
            left = at + new Vector3(0, size.Y, 0),
            near = OnSide(0, 1);
        brush.Solid([
            new Face([.. hem, .. ridge], cloth) { Tone = 0.82f, BothSides = true },
            new Face([left, front, near], cloth) { Tone = 1.04f },
        ]);

        // Where two lengths meet, the cloth falls in a fold: a dark side and a light one.
        for (var i = 1; i < Lengths; i++)
        {
            var seam = i / (float)Lengths;
            Fill([OnSide(seam - 0.01f, 0.98f), OnSide(seam - 0.13f, 0.04f), OnSide(seam, 0)], cloth.Lit(0.7f));
            Fill([OnSide(seam, 0.98f), OnSide(seam, 0), OnSide(seam + 0.09f, 0.05f)], cloth.Lit(0.94f));
        }
        Fill([OnSide(0, 0.97f), OnSide(0, 0), OnSide(0.08f, 0.04f)], cloth.Lit(0.94f));
        Fill([OnSide(0.7f, 0.34f), OnSide(0.88f, 0.36f), OnSide(0.87f, 0.6f), OnSide(0.71f, 0.58f)], cloth.Lit(0.94f));
        Fill([.. hem, .. hem.Select((_, i) => OnSide(1 - i / (float)Steps, 0.15f))], trim.Lit(0.78f));

        // Both flaps of the entrance are drawn aside.
        Fill([OnGable(0.24f, 0), OnGable(0.74f, 0), OnGable(0.5f, 0.8f)], Tones.Outline);
        Fill([OnGable(0.36f, 0), OnGable(0.66f, 0), OnGable(0.52f, 0.52f)], pane);
        Fill([OnGable(0.14f, 0), OnGable(0.28f, 0), OnGable(0.34f, 0.3f), OnGable(0.5f, 0.84f)], cloth.Lit(0.86f));
        Fill([OnGable(0.7f, 0), OnGable(0.86f, 0), OnGable(0.5f, 0.84f), OnGable(0.64f, 0.3f)], cloth.Lit(1.14f));
        Fill([front, OnGable(0.1f, 0), OnGable(0.5f, 0.9f), near], trim.Lit(1.04f));
        Fill([left, OnGable(0.9f, 0), OnGable(0.5f, 0.9f), near], trim.Lit(1.04f));

        // Ropes and pegs.
        for (var i = 0; i <= Lengths; i++)
        {
            var (held, peg) = (OnSide(i / (float)Lengths, 0.3f), at + new Vector3(size.X * i / Lengths, -size.Y * 0.16f, 0));
            brush.Line(held, peg, Tones.Outline.WithAlpha(150), 0.6f);
            brush.Line(peg, peg + new Vector3(0, 0, 2.4f), Wood.Times(0.7f), 1.1f);
        }
        brush.Pole(Grid.Project(near + new Vector3(0, 0, -1)), Grid.Project(near + new Vector3(0, 0, 4)), Wood, 1.2f);

        void Fill(ReadOnlySpan<Vector3> corners, SKColor colour)
        {
            using var path = Brush.PathOf(corners);
            brush.Fill(path, colour);
        }

        // Along the ridge, and up from the hem. Between its poles it sags.
        Vector3 OnSide(float along, float up) =>
            at + new Vector3(size.X * along, size.Y * up / 2, size.Z * up * (1 - 0.07f * MathF.Sin(along * MathF.PI)));

        // From the front corner to the left one, and up; there the gable is narrower.
        Vector3 OnGable(float across, float up) => at + new Vector3(0, size.Y * (0.5f + (across - 0.5f) * (1 - up)), size.Z * up);
    }

    /// <summary>Archery butt: a round board on legs with its rings towards the viewer's left.</summary>
    private static IEnumerable<Solid> Target(Node node)
    {
        var scale = node.Number("scale", 1);
        yield return new Mark(
            node.At,
            0.14f * scale,
            20 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        brush.Pole(new SKPoint(-3, 1), new SKPoint(0, -12), Wood, 1.5f);
                        brush.Pole(new SKPoint(6, -1), new SKPoint(1, -12), Wood, 1.5f);
                        var centre = new SKPoint(0, -12);
                        brush.Outline(new SKPoint(1.6f, -12.4f), 6.4f, 7.8f);
                        brush.Outline(centre, 6.4f, 7.8f);
                        brush.Disc(centre, 6.4f, 7.8f, Tones.Parse("#f7f1e3"));
                        brush.Disc(centre, 4.7f, 5.8f, Tones.Parse("#c9524a"));
                        brush.Disc(centre, 3, 3.7f, Tones.Parse("#f7f1e3"));
                        brush.Disc(centre, 1.4f, 1.7f, Tones.Parse("#c9524a"));
                    }
                );
            },
            0.3f * scale
        );
    }

    /// <summary>Spears and shields on a stand.</summary>
    private static IEnumerable<Solid> Rack(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "roof");
        yield return new Mark(
            node.At,
            0.16f * scale,
            20 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        for (var i = -1; i <= 1; i++)
                        {
                            var x = i * 6f;
                            brush.Pole(new SKPoint(x, -i * 2.5f), new SKPoint(x + 1.5f, -19 - i * 2.5f), Wood, 1.2f);
                            using var tip = Brush.Polygon([
                                new(x - 0.6f, -18 - i * 2.5f),
                                new(x + 1.7f, -24 - i * 2.5f),
                                new(x + 3.6f, -18 - i * 2.5f),
                            ]);
                            brush.Outline(tip, 0.8f);
                            brush.Fill(tip, Steel);
                        }
                        brush.Pole(new SKPoint(-9, -5), new SKPoint(9, -13), Wood, 1.6f);
                        Round(brush, new SKPoint(-4, -5.5f), 4.4f, colour);
                        Round(brush, new SKPoint(5, -9.5f), 4.4f, colour);
                    }
                );
            },
            0.3f * scale
        );
    }

    private static IEnumerable<Solid> Fire(Node node)
    {
        var scale = node.Number("scale", 1);
        var bowl = node.Text("bowl", "false") == "true";
        yield return new Mark(
            node.At,
            0.1f * scale,
            14 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        if (bowl)
                        {
                            brush.Pole(new SKPoint(0, 0), new SKPoint(0, -9), Tones.Parse("#7b8496"), 2.4f);
                            brush.Outline(new SKPoint(0, -10), 5, 2.5f);
                            brush.Disc(new SKPoint(0, -10), 5, 2.5f, Tones.Parse("#7b8496"));
                            brush.Canvas.Translate(0, -9);
                        }
                        else
                        {
                            brush.Pole(new SKPoint(-5, 0), new SKPoint(5, -2), Wood, 2.4f);
                            brush.Pole(new SKPoint(-5, -2), new SKPoint(5, 0), Wood, 2.4f);
                        }
                        foreach (var (size, colour) in new[] { (1f, "#ff7a00"), (0.66f, "#ffae00"), (0.34f, "#ffdc00") })
                        {
                            using var builder = new SKPathBuilder();
                            builder.MoveTo(-4.5f * size, -2.5f);
                            builder.CubicTo(-6 * size, -8 * size - 1, -1 * size, -9 * size, 0.5f, -15 * size);
                            builder.CubicTo(3 * size, -10 * size, 6 * size, -7 * size, 4.5f * size, -2.5f);
                            builder.QuadTo(0, 0.5f, -4.5f * size, -2.5f);
                            using var flame = builder.Detach();
                            if (size == 1)
                                brush.Stroke(flame, Tones.Parse("#b8401c"), 1.2f / scale);
                            brush.Fill(flame, Tones.Parse(colour));
                        }
                    }
                );
            },
            0.2f * scale
        );
    }

    /// <summary>A beam from `at` by `to` (cells, cells, units).</summary>
    private static IEnumerable<Solid> Pole(Node node)
    {
        var to = node.Numbers("to", 0, 0, 20);
        var (from, end) = (node.At, node.At + new Vector3(to[0], to[1], to[2]));
        var colour = node.Colour("colour", "#a97c4f");
        var width = node.Number("width", 2.4f);
        var low = Vector3.Min(from, end) - new Vector3(0.03f, 0.03f, 0);
        yield return new Stack(
            low,
            Vector3.Max(from, end) + new Vector3(0.03f, 0.03f, 0.5f) - low,
            brush => brush.Pole(Grid.Project(from), Grid.Project(end), colour, width)
        );
    }

    /// <summary>A flat piece by its corners: "x y z, x y z, ...".</summary>
    private static IEnumerable<Solid> Plate(Node node)
    {
        var at = node.At;
        var corners = node.Text("points", "")
            .Split(',')
            .Select(text =>
            {
                var part = Array.ConvertAll(text.Split(' ', StringSplitOptions.RemoveEmptyEntries), Node.Number);
                return at + new Vector3(part[0], part[1], part.Length > 2 ? part[2] : 0);
            })
            .ToArray();
        var colour = node.Colour("colour", "banner");
        float? tone = node.Has("tone") ? node.Number("tone", 1) : null;
        var low = corners.Aggregate(Vector3.Min);
        yield return new Stack(
            low,
            corners.Aggregate(Vector3.Max) - low + new Vector3(0.02f, 0.02f, 0.5f),
            brush => brush.Solid([new Face(corners, colour) { BothSides = true, Tone = tone ?? 1 }])
        );
    }

    /// <summary>A drawing in the plain of the picture, as an SVG path around the place it stands on.</summary>
    private static IEnumerable<Solid> Shape(Node node)
    {
        var path = SKPath.ParseSvgPathData(node.Text("d", "")) ?? throw new FormatException("'d' is no path");
        var colour = node.Colour("colour", "#f3e7cd");
        var line = node.Number("line", 1.3f);
        var scale = node.Number("scale", 1);
        var face = node.Text("face", "");
        var shade = node.Has("shade") ? SKPath.ParseSvgPathData(node.Text("shade", "")) : null;
        var at = node.At;
        yield return new Mark(
            at,
            node.Number("radius", 0.05f),
            node.Number("height", 8),
            (brush, foot) =>
            {
                void Draw(Brush on)
                {
                    if (line > 0)
                        on.Outline(path, colour, line * 0.75f);
                    on.Fill(path, colour);
                    if (shade is not null)
                        on.Fill(shade, colour.Times(0.78f));
                }
                if (face == "")
                    brush.At(foot, scale, () => Draw(brush));
                else
                    brush.OnWall(
                        face == "left",
                        at,
                        wall =>
                        {
                            wall.Canvas.Scale(1, -1);
                            wall.At(default, scale, () => Draw(wall));
                        }
                    );
            },
            node.Number("shadow", 0)
        );
    }

    /// <summary>
    /// A wooden board with an emblem: on a post, or without `height` on the wall behind it. It hangs in the wall's plane, the left one unless
    /// `face` says right, and looks like nothing that floats over a building.
    /// </summary>
    private static IEnumerable<Solid> Sign(Node node)
    {
        var height = node.Number("height", 0);
        var radius = node.Number("radius", 7.5f);
        var colour = node.Colour("colour", "#94602f");
        var isLeft = node.Text("face", "left") == "left";
        var emblem = Emblems.Find(node.Text("emblem", "star"));
        var at = node.At;
        yield return new Mark(
            at,
            0.05f,
            height + radius,
            (brush, foot) =>
            {
                if (height > 0)
                    brush.Pole(foot, new SKPoint(foot.X, foot.Y - height), Wood, 2.4f);
                brush.OnWall(isLeft, at + new Vector3(0, 0, height), wall => DrawBoard(wall, isLeft, radius, colour, emblem));
            },
            height > 0 ? 0.1f : 0
        );
    }

    private static void DrawBoard(Brush wall, bool isLeft, float radius, SKColor colour, (SKPath Path, SKColor Colour)[] emblem)
    {
        var board = new SKRoundRect(new SKRect(-radius, -radius, radius, radius), radius * 0.24f);
        using var builder = new SKPathBuilder();
        builder.AddRoundRect(board);
        using var path = builder.Detach();
        wall.Outline(path, colour);
        wall.Fill(path, colour.Times(0.66f));
        wall.Canvas.Save();
        wall.Canvas.Scale(1 - 2.6f / radius);
        wall.Fill(path, colour);
        wall.Canvas.Restore();
        wall.Canvas.Save();
        // The wall's v runs upwards, and on a left wall u to the left.
        wall.Canvas.Scale((radius - 2.4f) / (isLeft ? -10 : 10), (2.4f - radius) / 10);
        foreach (var (drawing, fill) in emblem)
        {
            wall.Outline(drawing, colour, 0.5f);
            wall.Fill(drawing, fill);
        }
        wall.Canvas.Restore();
    }

    /// <summary>A statue: a plain standing figure in one colour.</summary>
    private static IEnumerable<Solid> Figure(Node node)
    {
        var scale = node.Number("scale", 1);
        var colour = node.Colour("colour", "#d8d9de");
        yield return new Mark(
            node.At,
            0.1f * scale,
            26 * scale,
            (brush, foot) =>
            {
                brush.At(
                    foot,
                    scale,
                    () =>
                    {
                        using var robe = SKPath.ParseSvgPathData("M-5,0 L-3.6,-13 Q-5,-17 0,-17.5 Q5,-17 3.6,-13 L5,0 Z");
                        using var arm = SKPath.ParseSvgPathData("M2.5,-15.5 L8,-22 L9.8,-20.5 L4.5,-12.5 Z");
                        using var dark = SKPath.ParseSvgPathData("M0.6,0 L0.8,-17.4 Q5,-17 3.6,-13 L5,0 Z");
                        brush.Pole(new SKPoint(9, -10), new SKPoint(9, -27), colour.Times(0.9f), 1.3f);
                        brush.Outline(arm, 1.2f);
                        brush.Outline(robe, 1.2f);
                        brush.Fill(arm, colour.Times(0.86f));
                        brush.Fill(robe, colour);
                        brush.Fill(dark, colour.Times(0.78f));
                        Round(brush, new SKPoint(0, -20.5f), 3.6f, colour);
                    }
                );
            },
            0.24f * scale
        );
    }

    /// <summary>A moving figure at one picture of its flip-book: `facing` 0 (up the map) to 4 (down), `action` and `frame`.</summary>
    private static IEnumerable<Solid> Trooper(Node node)
    {
        var dress = new Dress(node.Variables);
        var model = Figures.Make(dress);
        var shade = dress.Number("shade", 0.24f) * dress.Number("scale", 1);
        yield return new Mark(
            node.At,
            0.3f,
            8,
            (brush, foot) =>
            {
                DrawContact(brush, foot, shade);
                brush.At(foot, 1, () => model.Draw(brush));
            },
            shade
        );
    }

    // Right below the feet the ground is darkest, or people would float above it.
    private static void DrawContact(Brush brush, SKPoint foot, float shade)
    {
        if (shade <= 0)
            return;
        var (wide, high) = (shade * Grid.HalfWidth * 0.8f, shade * Grid.HalfWidth * 0.34f);
        using var builder = new SKPathBuilder();
        builder.AddOval(new SKRect(foot.X - wide, foot.Y - high, foot.X + wide, foot.Y + high));
        using var path = builder.Detach();
        brush.Soft(path, Tones.Shadow.WithAlpha(150), 0.9f);
    }
}
