using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    // What a banner can bear, around its middle.
    private static readonly Dictionary<string, string> Signs = new()
    {
        ["tusks"] = "M-6,-5.4 Q-5.6,-0.6 -2.6,-0.4 L-1.7,4.4 H1.7 L2.6,-0.4 Q5.6,-0.6 6,-5.4 Q4,-2.6 0,-2.6 Q-4,-2.6 -6,-5.4Z",
        ["jackal"] = "M-3.6,-4.8 L-1.2,-1.8 H1.2 L3.6,-4.8 L3.4,0.4 L1,4.4 H-1 L-3.4,0.4Z",
        ["flake"] =
            "M-0.7,-4.8 H0.7 V-1.2 L3.8,-3 L4.5,-1.8 L1.4,0 L4.5,1.8 L3.8,3 L0.7,1.2 V4.8 H-0.7 V1.2 L-3.8,3 L-4.5,1.8 L-1.4,0 L-4.5,-1.8 L-3.8,-3 L-0.7,-1.2Z",
        ["star"] = "M0,-5 L1.3,-1.6 L4.8,-1.5 L2,0.7 L2.9,4 L0,2.1 L-2.9,4 L-2,0.7 L-4.8,-1.5 L-1.3,-1.6Z",
    };

    /// <summary>Draws what the right hand holds and answers where the hand is.</summary>
    private static Vector3 Weapon(Model model, string weapon, Motion motion, float lean, float bob, string emblem, float flag)
    {
        var blow = motion.Blow;
        // From behind the shoulder over the head to the front.
        var angle = blow < 0 ? 1.15f : 2.3f - blow * 2.5f;
        var hand =
            blow < 0
                ? V(6.2f, 2.5f - motion.Swing() * 2.2f, 10.5f + bob)
                : V(5.5f, 2 + lean + MathF.Cos(angle) * 5, 15 + MathF.Sin(angle) * 5);
        var way = V(0, MathF.Cos(angle), MathF.Sin(angle));
        switch (weapon)
        {
            case "sword":
                model.Limb(hand + way * 1.5f, hand + way * 12.5f, 1, Steel, 0.5f);
                model.Limb(hand + way * 2 + V(-1.8f, 0, 0), hand + way * 2 + V(1.8f, 0, 0), 0.7f, Gold, 0.6f);
                break;
            case "sabre":
                // Broadest before its tip, and bent backwards.
                Vector3 On(float along, float back) => hand + way * along + V(0, -way.Z, way.Y) * back;
                model.Plate(
                    [On(1, 0.8f), On(6, 1.5f), On(11, 4), On(14.5f, 7.4f), On(12.4f, 0.6f), On(7, -1.7f), On(1, -0.8f)],
                    Steel,
                    0.6f
                );
                model.Limb(hand + way * 1.2f + V(-1.8f, 0, 0), hand + way * 1.2f + V(1.8f, 0, 0), 0.8f, Gold, 0.7f);
                break;
            case "axe":
                model.Limb(hand - way * 3, hand + way * 11, 0.9f, Wood, 0.4f);
                var edge = V(0, -way.Z, way.Y);
                model.Plate(
                    [
                        hand + way * 7 - edge * 0.5f,
                        hand + way * 6 - edge * 5.5f,
                        hand + way * 12.5f - edge * 5.5f,
                        hand + way * 11 - edge * 0.5f,
                    ],
                    Steel,
                    0.6f
                );
                break;
            case "maul":
                // At rest its head stands on the ground.
                if (blow < 0)
                    (hand, way) = (V(7, 3.5f - motion.Swing() * 1.5f, 15.5f + bob), Vector3.Normalize(V(0.1f, 0.22f, -1)));
                model.Limb(hand - way * 4, hand + way * 13, 1, Wood, 0.4f);
                model.Limb(
                    hand + way * 13 + V(0, -way.Z, way.Y) * 4,
                    hand + way * 13 - V(0, -way.Z, way.Y) * 4,
                    3.2f,
                    Tones.Parse("#a9d3ee"),
                    0.5f
                );
                break;
            case "hammer" or "club":
                model.Limb(hand - way * 2, hand + way * 9, 0.9f, Wood, 0.4f);
                if (weapon == "hammer")
                    model.Limb(
                        hand + way * 9 + V(0, -way.Z, way.Y) * 2.6f,
                        hand + way * 9 - V(0, -way.Z, way.Y) * 2.6f,
                        1.8f,
                        Tones.Parse("#8d95a5"),
                        0.5f
                    );
                else
                    model.Limb(hand + way * 5, hand + way * 13, 2.6f, Wood, 0.5f);
                break;
            case "spear" or "lance":
                // Thrust instead of swung.
                var thrust = blow < 0 ? 0 : MathF.Sin(blow * MathF.PI) * 8 - 2;
                hand = V(6, 2 + thrust, 12.5f + bob);
                way = blow < 0 ? Vector3.Normalize(V(0, 0.25f, 1)) : Vector3.Normalize(V(0, 1, -0.08f));
                var reach = weapon == "lance" ? 19 : 16;
                model.Limb(hand - way * 9, hand + way * reach, 0.7f, Wood, 0.5f);
                model.Limb(hand + way * reach, hand + way * (reach + 3.4f), 1.1f, Steel, 0.6f);
                if (weapon == "lance")
                    model.Plate(
                        [hand + way * (reach - 1), hand + way * (reach - 1) + V(0, -5, -1.5f), hand + way * (reach - 5)],
                        Side,
                        0.6f
                    );
                break;
            case "bow":
                var pull = blow is >= 0 and < 0.9f ? blow * 6 : 0;
                var grip = V(-2.5f, 8.6f, 15 + bob);
                Vector3[] arc =
                [
                    grip + V(0, -2.6f, 8),
                    grip + V(0, -0.4f, 5),
                    grip + V(0, 0.6f, 0),
                    grip + V(0, -0.4f, -5),
                    grip + V(0, -2.6f, -8),
                ];
                for (var i = 1; i < arc.Length; i++)
                    model.Limb(arc[i - 1], arc[i], 0.8f, Wood, 1);
                var nock = grip + V(0, -2.6f - pull, 0);
                model.Limb(arc[0], nock, 0.25f, Bone, 1);
                model.Limb(nock, arc[^1], 0.25f, Bone, 1);
                hand = blow < 0 ? V(5.5f, 3, 11 + bob) : V(1.5f, 5 - pull, 15 + bob);
                if (blow is >= 0 and < 0.9f)
                    model.Limb(nock, grip + V(0, 3, 0), 0.5f, Steel, 1.2f);
                break;
            case "flag":
                hand = V(5.5f, 3, 12 + bob);
                var high = 11 + 15 * flag;
                model.Limb(hand - V(0, 0, 11), hand + V(0, 0, high), 0.8f, Wood, 0.5f);
                var wave = motion.Action == "walk" ? motion.Swing() : motion.Frame * 0.6f;
                model.Free(
                    hand + V(0, 0, high - 1),
                    (brush, top, outline) => Cloth(brush, top, wave, 1.35f * flag * model.Size, outline, emblem),
                    1
                );
                break;
            case "none":
                hand = blow < 0 ? V(6.2f, 1.5f - motion.Swing() * 2.6f, 10.5f + bob) : V(6, 5, 17);
                break;
            default:
                throw new FormatException($"there is no weapon '{weapon}'");
        }
        return hand;
    }

    private static void Cloth(Brush brush, SKPoint top, float wave, float size, bool outline, string emblem = "none")
    {
        var (w, h) = (17 * size, 11 * size);
        using var builder = new SKPathBuilder();
        builder.MoveTo(top);
        builder.CubicTo(top.X + w * 0.35f, top.Y - 2 * wave, top.X + w * 0.65f, top.Y + 3 * wave, top.X + w, top.Y + wave);
        builder.LineTo(top.X + w * 0.82f, top.Y + h / 2 + wave);
        builder.LineTo(top.X + w, top.Y + h + wave);
        builder.CubicTo(top.X + w * 0.65f, top.Y + h + 3 * wave, top.X + w * 0.35f, top.Y + h - 2 * wave, top.X, top.Y + h);
        builder.Close();
        using var path = builder.Detach();
        if (outline)
        {
            brush.Outline(path, 1.1f);
            return;
        }
        brush.Fill(path, Side);
        brush.Canvas.Save();
        brush.Canvas.ClipPath(path, antialias: true);
        brush.Rect(top.X + w * 0.5f, top.Y - 4, w, h + 12, Side.Times(0.82f));
        brush.Canvas.Restore();
        if (emblem == "none")
            return;
        using var sign = SKPath.ParseSvgPathData(Signs[emblem]);
        brush.At(new SKPoint(top.X + w * 0.42f, top.Y + h * 0.52f + wave * 0.6f), size, () => brush.Fill(sign, Bone));
    }
}
