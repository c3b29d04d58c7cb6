using System.Numerics;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    /// <summary>Horses, and with other measures camels, wolves and bears.</summary>
    private static void Beast(Model model, Node node, Motion motion)
    {
        var coat = node.Colour("coat", "#9c6b43");
        var mane = node.Colour("mane", "#4a3526");
        var kind = node.Text("beast", "horse");
        var (leg, thick, neck) = kind switch
        {
            "horse" => (1f, 1f, 1f),
            "wolf" => (0.72f, 0.8f, 0.35f),
            "bear" => (0.7f, 1.35f, 0.2f),
            "camel" => (1.3f, 0.95f, 1.5f),
            _ => throw new FormatException($"there is no beast '{kind}'"),
        };
        var isMount = kind is "horse" or "camel";
        var height = 12.5f * leg + motion.Bob * 0.8f;
        foreach (var (side, along, phase) in new[] { (-1f, 6f, 0f), (1f, 6f, 0.5f), (-1f, -6f, 0.5f), (1f, -6f, 0f) })
        {
            var foot = V(side * 2.8f * thick, along + motion.Swing(phase) * 4, 1.6f + motion.Rise(phase) * 2.4f);
            model.Limb(V(side * 2.6f * thick, along, height - 2), foot, 1.7f * thick, coat.Times(0.88f));
            model.Ball(foot, 1.75f * thick, mane, 0.2f);
        }
        model.Limb(V(0, -6.5f, height), V(0, 6, height + 0.5f), 4.7f * thick, coat);
        if (isMount && node.Text("blanket", "true") == "true")
            model.Limb(V(0, -2.6f, height + 0.4f), V(0, 2.2f, height + 0.4f), 5.3f, Side, 0.6f);
        if (kind == "camel")
            model.Ball(V(0, -6, height + 4.4f), 4, coat.Times(1.06f), 0.5f);
        var swing = motion.Swing() * 1.6f;
        model.Limb(V(0, -11, height + 1), V(swing, -15, height - 5 * leg), kind == "bear" ? 1 : 1.5f, kind == "horse" ? mane : coat);
        var strike = motion.Blow >= 0 && !isMount ? MathF.Sin(motion.Blow * MathF.PI) * 4 : 0;
        var poll = V(0, 10 + strike, height + 3 + 7 * neck);
        model.Limb(V(0, 6.5f, height + 1.5f), poll, 2.9f * thick, coat);
        if (!isMount)
            model.Limb(
                Vector3.Lerp(V(0, 6.5f, height + 1.5f), poll, 0.35f),
                Vector3.Lerp(V(0, 6.5f, height + 1.5f), poll, 0.55f),
                3.4f * thick,
                Side,
                0.4f
            );
        if (kind == "horse")
            model.Limb(V(0, 5.6f, height + 4.6f), poll + V(0, -1.4f, 1.8f), 1.4f, mane, 0.4f);
        var muzzle = poll + V(0, kind == "horse" ? 5 : 5.5f, kind == "horse" ? -2.4f : -1);
        model.Ball(poll, 3 * MathF.Max(thick, kind == "horse" ? 0.9f : 1.15f), coat, 0.3f);
        model.Limb(poll, muzzle, 2.1f * thick, coat, 0.5f);
        model.Ball(muzzle + V(0, 1, 0), 1.5f * thick, kind == "horse" ? coat.Times(0.85f) : Tones.Outline, 0.7f);
        foreach (var side in new[] { -1f, 1f })
        {
            model.Limb(
                poll + V(side * 1.9f * thick, -0.5f, 2.4f),
                poll + V(side * 2.3f * thick, -0.7f, 4.8f),
                0.9f,
                kind == "horse" ? coat : mane,
                0.6f
            );
            if (model.IsSeen(V(side * 2.4f, 1.6f, 0)))
                model.Free(
                    poll + V(side * 2.3f * thick, 1.8f, 0.8f),
                    (brush, at, outline) =>
                    {
                        if (!outline)
                            brush.Disc(at, 0.8f * model.Size, 0.8f * model.Size, kind == "horse" ? Tones.Outline : Tones.Parse("#f0b23c"));
                    },
                    4
                );
        }
    }

    /// <summary>A long serpent with wings and a crown of horns; it rears up to strike.</summary>
    private static void Dragon(Model model, Node node, Motion motion)
    {
        var scales = node.Colour("coat", "#4f8f86");
        var belly = node.Colour("mane", "#e3c27a");
        var step = motion.Action == "walk" ? motion.Frame / 6f * MathF.Tau : motion.Frame * 0.5f;
        var rear = motion.Blow < 0 ? 0 : MathF.Sin(motion.Blow * MathF.PI);
        for (var i = 0; i < 11; i++)
        {
            var along = -26 + i * 4.2f;
            var sway = MathF.Sin(step + i * 0.75f) * (6 - i * 0.4f);
            var radius = 1.2f + i * 0.52f;
            model.Ball(V(sway, along, radius + 1), radius, scales);
            if (i > 1)
                model.Ball(V(sway, along, radius * 2 + 1.6f), 1.2f, belly, 1);
        }
        var chest = V(MathF.Sin(step + 7.5f) * 2, 18, 12 + rear * 3);
        model.Ball(chest, 7, scales);
        model.Limb(chest, chest + V(0, 4 + rear * 2, 13), 4.6f, scales);
        model.Limb(chest + V(0, 3.4f, 0), chest + V(0, 7 + rear * 2, 11), 2.8f, belly, 1.5f);
        var head = chest + V(0, 7 + rear * 5, 17 - rear * 2);
        model.Ball(head, 4.8f, scales, 1);
        model.Limb(head, head + V(0, 7, -2), 3.2f, scales, 1.5f);
        if (rear > 0.5f)
            model.Limb(head + V(0, 11, -3), head + V(0, 20, -6), 3, Tones.Parse("#f5a04a"), 3);
        foreach (var side in new[] { -1f, 1f })
        {
            model.Limb(head + V(side * 2.6f, -2, 3.5f), head + V(side * 4.4f, -6, 9), 1.1f, Bone, 1);
            if (model.IsSeen(V(side * 3, 3, 0)))
                model.Free(
                    head + V(side * 3.2f, 3, 1.6f),
                    (brush, at, outline) =>
                    {
                        if (!outline)
                            brush.Disc(at, 1.1f * model.Size, 1.1f * model.Size, Tones.Parse("#f0d23c"));
                    },
                    6
                );
            var flap = MathF.Sin(step * 1 + 0.6f) * 6 + rear * 7;
            var root = chest + V(side * 4, -3, 5);
            model.Plate(
                [
                    root,
                    root + V(side * 13, 2, 13 + flap),
                    root + V(side * 26, -3, 8 + flap * 1.3f),
                    root + V(side * 20, -8, 1 + flap * 0.6f),
                    root + V(side * 12, -11, -1 + flap * 0.3f),
                    root + V(side * 4, -10, -3),
                ],
                scales.Mix(belly, 0.35f).Times(side < 0 ? 1.02f : 0.8f),
                -2
            );
            model.Limb(root, root + V(side * 13, 2, 13 + flap), 1.2f, scales, -1.5f);
            model.Limb(root + V(side * 13, 2, 13 + flap), root + V(side * 26, -3, 8 + flap * 1.3f), 0.9f, scales, -1.5f);
        }
    }
}
