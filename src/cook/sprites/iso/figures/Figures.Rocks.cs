using System.Numerics;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    /// <summary>A boulder that has got up: a cross face in the stone, moss and a toadstool on top, and two stones for fists.</summary>
    private static void Rock(Model model, Node node, Motion motion)
    {
        var stone = node.Colour("skin", "#9a9fa6");
        var moss = node.Colour("hair", "#6f9a55");
        var blow = motion.Blow;
        var lean = blow > 0.4f ? 1.6f : 0;
        var bob = motion.Bob;
        foreach (var side in new[] { -1f, 1f })
        {
            var phase = side < 0 ? 0 : 0.5f;
            var foot = V(side * 4.4f, motion.Swing(phase) * 2.6f + 0.6f, 1.9f + motion.Rise(phase) * 1.6f);
            model.Limb(V(side * 3.8f, 0, 6), foot, 2.7f, stone.Times(0.82f));
        }

        var middle = V(0, lean, 13 + bob);
        model.Limb(V(0, 0, 10.5f + bob), middle + V(0, 0, 3), 9.2f, stone);
        model.Ball(middle + V(-3.4f, 0, 6.8f), 5.4f, moss, 1.2f);
        model.Ball(middle + V(3.6f, 0, 6.4f), 5, moss, 1.2f);
        model.Ball(middle + V(0, 0, 7.8f), 5.8f, moss, 1.3f);
        model.Limb(middle + V(1.5f, 0, 13), middle + V(1.5f, 0, 15), 0.9f, Bone, 1.4f);
        model.Ball(middle + V(1.5f, 0, 16), 2, Tones.Parse("#c9524a"), 1.5f);
        StoneFace(model, middle);

        // The right fist comes down on the enemy.
        var swing = blow < 0 ? V(0, -motion.Swing() * 2.4f, 0) : V(0, 2 + blow * 7, MathF.Sin((0.25f + blow * 0.75f) * MathF.PI) * 15 - 2);
        model.Ball(V(11.6f, 2.4f, 8 + bob) + swing, 4, stone.Times(0.94f));
        model.Ball(V(-11.6f, 2.4f + motion.Swing() * 2.4f, 8 + bob), 4, stone.Times(0.94f));
    }

    private static void StoneFace(Model model, Vector3 middle)
    {
        const float Front = 6.8f;
        var scale = model.Size;
        foreach (var side in new[] { -1f, 1f })
            if (model.IsSeen(V(side * 4, Front, 0)))
                model.Free(
                    middle + V(side * 3.9f, Front, 1.6f),
                    (brush, at, outline) =>
                    {
                        if (outline)
                            return;
                        brush.Disc(at, 1.9f * scale, 1.6f * scale, Tones.Parse("#f0c23c"));
                        brush.Disc(at, 0.7f * scale, 0.9f * scale, Tones.Outline);
                        var brow = at + new SkiaSharp.SKPoint(0, -1.9f * scale);
                        brush.Line(
                            brow + new SkiaSharp.SKPoint(-2.2f * scale, 0),
                            brow + new SkiaSharp.SKPoint(2.2f * scale, 0),
                            Tones.Outline,
                            1.3f * scale
                        );
                    },
                    8
                );
        // From the side the mouth is hidden.
        if (model.IsSeen(V(-4, Front, 0)) && model.IsSeen(V(4, Front, 0)))
            model.Free(
                middle + V(0, Front + 1, -3.4f),
                (brush, at, outline) =>
                {
                    if (!outline)
                        brush.Disc(at, 3 * scale, 0.9f * scale, Tones.Outline);
                },
                8
            );
    }
}
