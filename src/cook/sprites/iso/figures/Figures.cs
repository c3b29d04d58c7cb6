using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>The people, beasts and engines that march over the map and walk through the city.</summary>
public static class Figures
{
    // Takes the colour of the owner's side when the game draws it.
    private static readonly SKColor Side = new(255, 0, 255);
    private static readonly SKColor Steel = Tones.Parse("#c5ccd8"),
        Wood = Tones.Parse("#a0703f"),
        Leather = Tones.Parse("#7a5433"),
        Gold = Tones.Parse("#e3b55c"),
        Bone = Tones.Parse("#f3e7cd");

    private static Vector3 V(float right, float forward, float up) => new(right, forward, up);

    public static Model Make(Node node)
    {
        var motion = new Motion(node.Text("action", "idle"), (int)node.Number("frame", 0));
        var model = new Model((int)node.Number("facing", 4)) { Size = node.Number("scale", 1) };
        switch (node.Text("body", "man"))
        {
            case "man":
                Man(model, node, motion, seated: false);
                break;
            case "rider":
                Beast(model, node, motion);
                model.Offset = V(0, -1, 9.5f) * model.Size;
                Man(model, node, motion, seated: true);
                break;
            case "beast":
                Beast(model, node, motion);
                break;
            case "catapult":
                Catapult(model, motion);
                break;
            case "wagon":
                Wagon(model, node, motion);
                break;
            case "dragon":
                Dragon(model, node, motion);
                break;
            case var other:
                throw new FormatException($"there is no body '{other}'");
        }
        return model;
    }

    private static void Man(Model model, Node node, Motion motion, bool seated)
    {
        var skin = node.Colour("skin", "#f0c49a");
        var cloth = node.Has("cloth") ? node.Colour("cloth", "#ffffff") : Side;
        var armour = node.Has("armour") ? node.Colour("armour", "#ffffff") : cloth;
        var legs = node.Colour("legs", "#6a5a4a");
        var bob = seated ? motion.Bob * 0.8f : motion.Bob;
        var weapon = node.Text("weapon", "none");
        var blow = motion.Blow;

        if (seated)
            foreach (var side in new[] { -1f, 1f })
                model.Limb(V(side * 3, 0, 6), V(side * 5.6f, 2.5f, 0.5f), 1.9f, legs);
        else if (node.Text("skirt", "false") == "true")
            model.Limb(V(0, 0, 4.5f), V(0, 0, 9), 4.6f, cloth);
        else
            foreach (var side in new[] { -1f, 1f })
            {
                var phase = side < 0 ? 0 : 0.5f;
                // A blow needs a firm stand: one foot ahead.
                var ahead = blow >= 0 ? -side * 2.4f : motion.Swing(phase) * 3.8f;
                model.Limb(V(side * 2.3f, 0, 8.5f), V(side * 2.4f, ahead, 1.8f + motion.Rise(phase) * 2), 2, legs);
            }

        var lean = blow > 0.4f ? 1.4f : 0;
        model.Limb(V(0, 0, 9.5f + bob), V(0, lean * 0.6f, 12 + bob), 4.7f, cloth);
        model.Limb(V(0, lean * 0.6f, 13 + bob), V(0, lean, 16 + bob), 4.5f, armour, 0.3f);
        if (node.Text("cape", "false") == "true")
        {
            var wave = motion.Swing() * 1.4f;
            model.Plate(
                [
                    V(-4, -3.4f, 17 + bob),
                    V(4, -3.4f, 17 + bob),
                    V(5.2f, -7.5f - wave, 5),
                    V(0, -8.6f - wave, 3.6f),
                    V(-5.2f, -7.5f - wave, 5),
                ],
                Side.Times(0.86f)
            );
        }

        var right = Weapon(model, weapon, motion, lean, bob);
        var left = weapon == "bow" ? V(-2.5f, 8, 15 + bob) : V(-6.2f, 1.5f + motion.Swing() * 2.6f, 10.5f + bob);
        if (node.Text("shield", "none") != "none")
            left = V(-5.8f, 4.2f, 12 + bob);
        model.Limb(V(4.8f, lean, 16 + bob), right, 1.7f, armour == cloth ? cloth.Times(0.9f) : armour);
        model.Limb(V(-4.8f, lean, 16 + bob), left, 1.7f, armour == cloth ? cloth.Times(0.9f) : armour);
        model.Ball(right, 1.7f, skin);
        model.Ball(left, 1.7f, skin);
        switch (node.Text("shield", "none"))
        {
            case "round":
                model.Disc(left + V(-0.6f, 1.4f, 0), V(-0.5f, 1, 0.1f), 5.6f, Side, Steel, 1.5f);
                break;
            case "tall":
                model.Plate(
                    [
                        left + V(-3.8f, 1, -6),
                        left + V(2.8f, 2.6f, -6),
                        left + V(2.8f, 2.6f, 5),
                        left + V(-0.5f, 2, 6.6f),
                        left + V(-3.8f, 1, 5),
                    ],
                    Side,
                    1.5f
                );
                break;
        }

        var head = V(0, lean * 1.2f, 22.4f + bob);
        model.Ball(head, 4.9f, skin);
        Face(model, head, node);
        Hat(model, node.Text("hat", "none"), head, node.Has("hair") ? node.Colour("hair", "#5a4030") : Tones.Parse("#5a4030"));
        if (node.Text("load", "none") == "basket")
            model.Ball(V(0, -6, 14 + bob), 3.8f, Tones.Parse("#c99a5f"));
    }

    private static void Face(Model model, Vector3 head, Node node)
    {
        foreach (var side in new[] { -1.8f, 1.8f })
            if (model.IsSeen(V(side, 4.6f, 0)))
                model.Free(
                    head + V(side, 4.2f, 0.2f),
                    (brush, at, outline) =>
                    {
                        if (!outline)
                            brush.Disc(at, 0.8f * model.Size, 1.1f * model.Size, Tones.Outline);
                    },
                    6
                );
        if (node.Text("beard", "false") == "true" && model.IsSeen(V(0, 4, 0)))
            model.Ball(head + V(0, 3, -3.2f), 3, node.Colour("hair", "#8a5a36"), 2);
    }

    private static void Hat(Model model, string hat, Vector3 head, SKColor hair)
    {
        // A cap covers the upper half of the head, whatever way it looks.
        void Cap(SKColor colour, float wide, float down) =>
            model.Free(
                head,
                (brush, at, outline) =>
                {
                    var radius = wide * model.Size;
                    // Seen from behind, hair and helmets reach down the neck.
                    if (!model.IsSeen(V(0, 4, 0)))
                        down = MathF.Max(down, 42);
                    using var builder = new SKPathBuilder();
                    builder.AddArc(new SKRect(at.X - radius, at.Y - radius, at.X + radius, at.Y + radius), 180 - down, 180 + 2 * down);
                    builder.Close();
                    using var path = builder.Detach();
                    if (outline)
                    {
                        brush.Outline(path, 1.1f);
                        return;
                    }
                    brush.Stroke(path, Tones.Outline.WithAlpha(170), 1);
                    brush.Fill(path, colour);
                    brush.Canvas.Save();
                    brush.Canvas.ClipPath(path, antialias: true);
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
                for (var i = -2; i <= 2; i++)
                    model.Ball(head + V(0, i * 1.9f, 7.4f - i * i * 0.5f), 1.7f, Side, 5);
                break;
            case "crown":
                Cap(Gold, 5.6f, 10);
                for (var i = -2; i <= 2; i++)
                    model.Ball(head + V(0, i * 2.1f, 8 - i * i * 0.55f), 2, Side, 5);
                break;
            case "straw":
                Cap(Tones.Parse("#e3c27a"), 4.6f, 0);
                model.Disc(head + V(0, 0, 1.8f), Vector3.UnitZ, 7.4f, Tones.Parse("#e9cd8c"), Tones.Parse("#d1ab5c"), 2);
                break;
            case "scarf":
                Cap(Side, 5.3f, 16);
                break;
            default:
                throw new FormatException($"there is no hat '{hat}'");
        }
    }

    /// <summary>Draws what the right hand holds and answers where the hand is.</summary>
    private static Vector3 Weapon(Model model, string weapon, Motion motion, float lean, float bob)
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
                model.Limb(hand - V(0, 0, 11), hand + V(0, 0, 26), 0.8f, Wood, 0.5f);
                var wave = motion.Action == "walk" ? motion.Swing() : motion.Frame * 0.6f;
                model.Free(hand + V(0, 0, 25), (brush, top, outline) => Cloth(brush, top, wave, 1.35f * model.Size, outline), 1);
                break;
            case "none":
                hand = blow < 0 ? V(6.2f, 1.5f - motion.Swing() * 2.6f, 10.5f + bob) : V(6, 5, 17);
                break;
            default:
                throw new FormatException($"there is no weapon '{weapon}'");
        }
        return hand;
    }

    private static void Cloth(Brush brush, SKPoint top, float wave, float size, bool outline)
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
    }

    /// <summary>Horses, and with other measures wolves and bears.</summary>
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
            _ => throw new FormatException($"there is no beast '{kind}'"),
        };
        var height = 12.5f * leg + motion.Bob * 0.8f;
        foreach (var (side, along, phase) in new[] { (-1f, 6f, 0f), (1f, 6f, 0.5f), (-1f, -6f, 0.5f), (1f, -6f, 0f) })
        {
            var foot = V(side * 2.8f * thick, along + motion.Swing(phase) * 4, 1.6f + motion.Rise(phase) * 2.4f);
            model.Limb(V(side * 2.6f * thick, along, height - 2), foot, 1.7f * thick, coat.Times(0.88f));
            model.Ball(foot, 1.75f * thick, mane, 0.2f);
        }
        model.Limb(V(0, -6.5f, height), V(0, 6, height + 0.5f), 4.7f * thick, coat);
        if (kind == "horse" && node.Text("blanket", "true") == "true")
            model.Limb(V(0, -2.6f, height + 0.4f), V(0, 2.2f, height + 0.4f), 5.3f, Side, 0.6f);
        var swing = motion.Swing() * 1.6f;
        model.Limb(V(0, -11, height + 1), V(swing, -15, height - 5 * leg), kind == "bear" ? 1 : 1.5f, kind == "horse" ? mane : coat);
        var strike = motion.Blow >= 0 && kind != "horse" ? MathF.Sin(motion.Blow * MathF.PI) * 4 : 0;
        var poll = V(0, 10 + strike, height + 3 + 7 * neck);
        model.Limb(V(0, 6.5f, height + 1.5f), poll, 2.9f * thick, coat);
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

    private static void Catapult(Model model, Motion motion)
    {
        var roll = motion.Action == "walk" ? motion.Frame * MathF.Tau / 24 : 0;
        foreach (var side in new[] { -1f, 1f })
        {
            model.Block(V(side * 6 - 1.1f, -13, 5), V(side * 6 + 1.1f, 13, 8), Wood);
            model.Limb(V(side * 6, 4, 7), V(side * 5, 0, 21), 1.3f, Wood);
            model.Limb(V(side * 6, -5, 7), V(side * 5, 0, 21), 1.3f, Wood);
            foreach (var along in new[] { -9f, 9f })
                model.Disc(V(side * 8.2f, along, 5), V(side, 0, 0), 5, Side, Leather, 1, 4, roll);
        }
        model.Block(V(-6, 9, 5.5f), V(6, 11.5f, 8), Wood);
        model.Block(V(-6, -11.5f, 5.5f), V(6, -9, 8), Wood);
        model.Limb(V(-5.4f, 0, 20.5f), V(5.4f, 0, 20.5f), 1.5f, Leather);
        // The arm lies back while it is loaded and stands up after the shot.
        var angle =
            motion.Blow < 0
                ? 0.5f
                : motion.Frame switch
                {
                    0 => 0.35f,
                    1 => 1.2f,
                    2 => 2.1f,
                    _ => 1.9f,
                };
        var way = V(0, -MathF.Cos(angle), MathF.Sin(angle));
        var hub = V(0, 0, 13);
        model.Limb(hub - way * 3, hub + way * 17, 1.3f, Tones.Parse("#c99a5f"), 1);
        model.Ball(hub + way * 18, 3, Leather, 1.2f);
        if (motion.Blow < 0 || motion.Frame < 2)
            model.Ball(hub + way * 18 + V(0, 0, 2.4f), 3.1f, Tones.Parse("#8d95a5"), 1.6f);
        model.Limb(V(-7, -13, 7), V(-7, -13, 30), 0.7f, Wood);
        model.Free(V(-7, -13, 30), (brush, top, outline) => Cloth(brush, top, motion.Swing() * 0.7f, 0.62f * model.Size, outline), 1);
    }

    private static void Wagon(Model model, Node node, Motion motion)
    {
        var roll = motion.Action == "walk" ? motion.Frame * MathF.Tau / 24 : 0;
        model.Offset = V(0, 13, 0) * model.Size;
        Beast(model, node, motion);
        model.Offset = V(0, -12, 0) * model.Size;
        foreach (var side in new[] { -1f, 1f })
        {
            model.Limb(V(side * 4, 11, 7), V(side * 4, 26, 9), 0.8f, Wood);
            foreach (var along in new[] { -8f, 7f })
                model.Disc(V(side * 8, along, 5.2f), V(side, 0, 0), 5.2f, Tones.Parse("#c99a5f"), Leather, 1, 4, roll);
        }
        model.Block(V(-6.5f, -12, 6), V(6.5f, 11, 11), Wood);
        model.Limb(V(0, -8, 14), V(0, 7, 14), 7.2f, Bone, 1);
        model.Limb(V(0, -1.5f, 14.2f), V(0, 1.5f, 14.2f), 7.5f, Side, 1.5f);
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
