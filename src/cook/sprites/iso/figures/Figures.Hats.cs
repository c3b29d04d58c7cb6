/*
 * Adds a hat, or bare hair, to a model whose head sits at a given point. A switch on the hat's
 * name picks the pieces: each known name first calls the local function Cap, which hands the model
 * a callback that paints a flat, clipped shape with a brush, and most then add balls, limbs or a
 * disc at offsets from the head. In these offsets X runs across the figure, positive Y to its
 * front and Z upwards. The overload of Hat that takes a Dress builds its hats from solids around
 * the origin and shares no steps with this one.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    /// <summary>
    /// The name "none" still paints a cap, in the colour of the hair, so a bare head needs this
    /// call too. A name without a case, or null, throws before anything is added. That holds as
    /// well for "bun", "cap" and the commanders' hats, which only the other overload knows.
    /// </summary>
    private static void Hat(Model model, string hat, Vector3 head, SKColor hair)
    {
        // A cap covers the upper half of the head, whatever way it looks.
        void Cap(SKColor colour, float wide, float down) =>
            model.Free(
                head,
                (brush, at, outline) =>
                {
                    // `wide` is in the model's units, and Size brings it to the measure in which
                    // `at` is given.
                    var radius = wide * model.Size;
                    // Seen from behind, hair and helmets reach down the neck.
                    if (!model.IsSeen(V(0, 4, 0)))
                        down = MathF.Max(down, 42);
                    using var builder = new SKPathBuilder();
                    // Skia measures angles clockwise from the right, so 180 is the left end and
                    // the sweep runs over the top. With `down` = 8 the arc goes from 172 to 368
                    // degrees, ending 8 degrees below the middle on both sides. Close then joins
                    // the ends with a straight lower edge.
                    builder.AddArc(new SKRect(at.X - radius, at.Y - radius, at.X + radius, at.Y + radius), 180 - down, 180 + 2 * down);
                    builder.Close();
                    using var path = builder.Detach();
                    // The callback serves two passes. The outline pass needs only the silhouette,
                    // and must leave before the colours are painted.
                    if (outline)
                    {
                        brush.Outline(path, 1.1f);
                        return;
                    }
                    // The line comes before the fill, which covers whatever part of it lies inside
                    // the path.
                    brush.Stroke(path, Tones.Outline.WithAlpha(170), 1);
                    brush.Fill(path, colour);
                    // The clip keeps the shade inside the cap. Without the matching Restore it
                    // would also cut off what is drawn later on the same canvas.
                    brush.Canvas.Save();
                    brush.Canvas.ClipPath(path, antialias: true);
                    // The shade starts at 0.15 of the radius right of the middle (0.75 - 0.6) and
                    // runs past the right edge, where the clip ends it.
                    brush.Disc(new SKPoint(at.X + radius * 0.75f, at.Y - radius * 0.1f), radius * 0.6f, radius, colour.Times(0.76f));
                    brush.Canvas.Restore();
                },
                4
            );

        switch (hat)
        {
            case "none":
                Cap(hair, 5.2f, 8);
                break;
            case "hood":
                Cap(Side.Times(0.9f), 5.7f, 22);
                break;
            case "helm":
                Cap(Steel, 5.5f, 12);
                break;
            case "horns":
                Cap(Tones.Parse("#8a8f9b"), 5.5f, 8);
                foreach (var side in new[] { -1f, 1f })
                    model.Limb(head + V(side * 5, 0, 2.4f), head + V(side * 7.6f, 0, 6.6f), 1.1f, Bone, 1);
                break;
            case "crest":
                Cap(Steel, 5.5f, 12);
                // The square of `i` bends the row over the head: the middle ball is at height 7.4,
                // the first and last at 5.4.
                for (var i = -2; i <= 2; i++)
                    model.Ball(head + V(0, i * 1.9f, 7.4f - i * i * 0.5f), 1.7f, Side, 5);
                break;
            case "crown":
                Cap(Gold, 5.6f, 10);
                for (var i = -2; i <= 2; i++)
                    model.Ball(head + V(0, i * 2.1f, 8 - i * i * 0.55f), 2, Side, 5);
                break;
            case "straw":
                // With `down` = 0 the cap is exactly a half circle when seen from the front, and
                // the disc below adds the brim.
                Cap(Tones.Parse("#e3c27a"), 4.6f, 0);
                model.Disc(head + V(0, 0, 1.8f), Vector3.UnitZ, 7.4f, Tones.Parse("#e9cd8c"), Tones.Parse("#d1ab5c"), 2);
                break;
            case "scarf":
                Cap(Side, 5.3f, 16);
                break;
            case "turban":
                Cap(Bone, 6.1f, 4);
                model.Limb(head + V(-3.4f, 2.6f, 3.6f), head + V(3.4f, 2.6f, 5), 1.3f, Side, 5);
                model.Limb(head + V(-2, -4.4f, 1), head + V(-3, -6.4f, -6), 1.4f, Bone, 0.5f);
                break;
            case "headcloth":
                Cap(Side, 5.7f, 34);
                model.Limb(head + V(-4.6f, 0, 3.4f), head + V(4.6f, 0, 3.4f), 0.8f, Tones.Parse("#2f2a30"), 5);
                model.Limb(head + V(0, -4, -1), head + V(0, -5.6f, -9), 2.6f, Side.Times(0.9f), 0.4f);
                break;
            case "fur":
                Cap(hair, 6.3f, 30);
                for (var i = -2; i <= 2; i++)
                    model.Ball(head + V(i * 2.3f, 3.4f, 4.4f - i * i * 0.5f), 1.7f, hair.Mix(SKColors.White, 0.4f), 5);
                break;
            case "pelt":
                // A beast's head worn over one's own.
                Cap(hair, 6.2f, 26);
                model.Limb(head + V(0, 1, 5.2f), head + V(0, 6.4f, 3.8f), 2, hair.Times(1.1f), 5);
                model.Ball(head + V(0, 7.6f, 3.8f), 1, Tones.Outline, 5.5f);
                foreach (var side in new[] { -1f, 1f })
                    model.Limb(head + V(side * 3.4f, -0.6f, 5), head + V(side * 4.2f, -1.2f, 8), 1.3f, hair.Times(0.85f), 4);
                break;
            case "tusks":
                Cap(Tones.Parse("#7c6a58"), 5.8f, 10);
                model.Limb(head + V(0, -3, 5.6f), head + V(0, 3.6f, 5), 1, Gold, 5);
                foreach (var side in new[] { -1f, 1f })
                {
                    model.Limb(head + V(side * 5, 0, 2), head + V(side * 10.2f, 1, 3.4f), 1.9f, Bone, 1);
                    model.Limb(head + V(side * 10.2f, 1, 3.4f), head + V(side * 11.6f, 2.4f, 9.4f), 1.3f, Bone, 1);
                }
                break;
            case "jackal":
                var dark = Tones.Parse("#39424f");
                Cap(dark, 6, 24);
                model.Limb(head + V(0, 2, 0.6f), head + V(0, 9, -1.2f), 2.3f, dark.Times(1.25f), 5);
                model.Ball(head + V(0, 10.4f, -0.8f), 1.1f, Tones.Outline, 5.5f);
                foreach (var side in new[] { -1f, 1f })
                {
                    model.Limb(head + V(side * 3.2f, -0.6f, 4), head + V(side * 4.6f, -1, 12.4f), 1.5f, dark, 3);
                    model.Limb(head + V(side * 3.2f, 0.2f, 5), head + V(side * 4.3f, 0, 10.4f), 0.7f, Gold, 4);
                    model.Limb(head + V(side * 5, 0, -2), head + V(side * 5.4f, 1, -8), 1.6f, Gold, 2);
                    // Each eye is tested by its own direction, so in a side view one can be left
                    // out while the other is drawn.
                    if (model.IsSeen(V(side * 2.4f, 4, 0)))
                        model.Ball(head + V(side * 2.4f, 5.4f, 2), 0.8f, Tones.Parse("#ffd23c"), 8);
                }
                break;
            case "icicles":
                Cap(Tones.Parse("#8fb6d8"), 5.8f, 10);
                // The icicles spread like a fan: the middle tip is at height 12, the outer tips at
                // 8.4 and further out than their roots.
                for (var i = -2; i <= 2; i++)
                    model.Limb(
                        head + V(i * 2.5f, 1.2f, 4.6f - i * i * 0.3f),
                        head + V(i * 3.8f, 1, 12 - i * i * 0.9f),
                        1.1f,
                        Tones.Parse("#dff2ff"),
                        4
                    );
                break;
            default:
                throw new FormatException($"there is no hat '{hat}'");
        }
    }
}
