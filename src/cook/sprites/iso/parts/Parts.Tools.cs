/*
 * Builds small props and moving figures for an isometric map from a node's settings. Each builder
 * is a lazy iterator that reads its settings when enumerated and yields one Mark, which holds a
 * place, sizes and a drawing callback. Nothing is painted until that callback receives a brush and
 * a foot point. Apart from the contact shadow, callbacks draw through `brush.At` in small local
 * units, where negative y is up. Painting order stands in for depth, so later shapes cover earlier
 * ones. The sizes given to Mark lie outside `brush.At`, so the scaled props multiply them by
 * `scale` themselves.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    private static readonly SKColor Steel = Tones.Parse("#c9d0dc");

    // An archery target: a round board on legs, which faces the viewer's left.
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
                        // The legs come first so that the board hides where they meet, at its
                        // centre.
                        brush.Pole(new SKPoint(-3, 1), new SKPoint(0, -12), Wood, 1.5f);
                        brush.Pole(new SKPoint(6, -1), new SKPoint(1, -12), Wood, 1.5f);
                        var centre = new SKPoint(0, -12);
                        // This copy, shifted right by 1.6, peeps out behind the face and gives the
                        // board its thickness.
                        brush.Outline(new SKPoint(1.6f, -12.4f), 6.4f, 7.8f);
                        brush.Outline(centre, 6.4f, 7.8f);
                        // The discs shrink from 6.4 to 1.4 wide, and each leaves a ring of the one
                        // below it visible, so their order can't change. They are taller than
                        // wide, which makes the board look turned aside.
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

    // Spears and shields on a stand.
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
                            // The three spears stand at x = -6, 0 and 6 with their feet at y =
                            // 2.5, 0 and -2.5, so the row climbs to the right, nearly parallel to
                            // the rail drawn below.
                            var x = i * 6f;
                            brush.Pole(new SKPoint(x, -i * 2.5f), new SKPoint(x + 1.5f, -19 - i * 2.5f), Wood, 1.2f);
                            // The head starts at -18, one unit below the shaft's end at -19, so no
                            // gap shows between them.
                            using var tip = Brush.Polygon([
                                new(x - 0.6f, -18 - i * 2.5f),
                                new(x + 1.7f, -24 - i * 2.5f),
                                new(x + 3.6f, -18 - i * 2.5f),
                            ]);
                            brush.Outline(tip, 0.8f);
                            brush.Fill(tip, Steel);
                        }
                        brush.Pole(new SKPoint(-9, -5), new SKPoint(9, -13), Wood, 1.6f);
                        // The shields are painted last so that they hang in front of the rail and
                        // the spears.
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
        // Only the exact text `true` gives a bowl; any other value gives crossed logs.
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
                            // Lifts the canvas for the flames that follow, so that one set of
                            // flame coordinates serves both the bowl and the logs.
                            brush.Canvas.Translate(0, -9);
                        }
                        else
                        {
                            brush.Pole(new SKPoint(-5, 0), new SKPoint(5, -2), Wood, 2.4f);
                            brush.Pole(new SKPoint(-5, -2), new SKPoint(5, 0), Wood, 2.4f);
                        }
                        // Drawn from largest to smallest, so the paler inner flames stay visible.
                        // The base stays at y = -2.5 for all three, while the tips shrink with
                        // `size` to -15, -9.9 and -5.1.
                        foreach (var (size, colour) in new[] { (1f, "#ff7a00"), (0.66f, "#ffae00"), (0.34f, "#ffdc00") })
                        {
                            using var builder = new SKPathBuilder();
                            builder.MoveTo(-4.5f * size, -2.5f);
                            builder.CubicTo(-6 * size, -8 * size - 1, -1 * size, -9 * size, 0.5f, -15 * size);
                            builder.CubicTo(3 * size, -10 * size, 6 * size, -7 * size, 4.5f * size, -2.5f);
                            builder.QuadTo(0, 0.5f, -4.5f * size, -2.5f);
                            using var flame = builder.Detach();
                            // Only the outermost flame gets an edge, stroked before the fill so
                            // that the fill covers its inner half. Dividing by `scale` counters
                            // the scale given to `brush.At`: at scale 2 the width passed is 0.6.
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

    // A statue: a plain standing figure in one colour.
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
                        // Follows the robe's right edge but starts near its middle, so it darkens
                        // only the side away from the light.
                        using var dark = SKPath.ParseSvgPathData("M0.6,0 L0.8,-17.4 Q5,-17 3.6,-13 L5,0 Z");
                        brush.Pole(new SKPoint(9, -10), new SKPoint(9, -27), colour.Times(0.9f), 1.3f);
                        // Both outlines go down before either fill; otherwise the robe's outline
                        // would cut across the arm at the shoulder.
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

    // A moving figure, such as a soldier, in one picture of its movement. `facing` runs from 0 (up the map) to 4 (down); `action` and
    // `frame` name the picture.
    private static IEnumerable<Solid> Trooper(Node node)
    {
        var dress = new Dress(node.Variables);
        var model = Figures.Make(dress);
        // The size of the shadow follows the figure's `scale`, yet `brush.At` below gets 1: the
        // model was made from the same dress, which carries that setting.
        var shade = dress.Number("shade", 0.24f) * dress.Number("scale", 1);
        yield return new Mark(
            node.At,
            0.3f,
            8,
            (brush, foot) =>
            {
                // Painted before the model, so the feet stand on the dark patch, and outside
                // `brush.At`, because it works from `foot` itself.
                DrawContact(brush, foot, shade);
                brush.At(foot, 1, () => model.Draw(brush));
            },
            shade
        );
    }

    // Darkens the ground right below a figure's feet, without which it would seem to float.
    private static void DrawContact(Brush brush, SKPoint foot, float shade)
    {
        // A shade of zero or less turns the patch off.
        if (shade <= 0)
            return;
        // Half the oval's width and height; at the default shade of 0.24 they are 0.192 and about
        // 0.082 of `Grid.HalfWidth`.
        var (wide, high) = (shade * Grid.HalfWidth * 0.8f, shade * Grid.HalfWidth * 0.34f);
        using var builder = new SKPathBuilder();
        builder.AddOval(new SKRect(foot.X - wide, foot.Y - high, foot.X + wide, foot.Y + high));
        using var path = builder.Detach();
        brush.Soft(path, Tones.Shadow.WithAlpha(150), 0.9f);
    }
}
