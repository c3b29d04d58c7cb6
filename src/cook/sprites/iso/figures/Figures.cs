using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>The people, beasts and engines that march over the map and walk through the city.</summary>
public static partial class Figures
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
                model.Offset = V(0, -1, node.Text("beast", "horse") == "camel" ? 13.5f : 9.5f) * model.Size;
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
            case "rock":
                Rock(model, node, motion);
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
        var girth = node.Number("girth", 1);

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
        model.Limb(V(0, 0, 9.5f + bob), V(0, lean * 0.6f, 12 + bob), 4.7f * girth, cloth);
        model.Limb(V(0, lean * 0.6f, 13 + bob), V(0, lean, 16 + bob), 4.5f * girth, armour, 0.3f);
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

        var right = Weapon(model, weapon, motion, lean, bob, node.Text("emblem", "none"), node.Number("flag", 1));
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
        if (node.Text("veil", "false") == "true" && model.IsSeen(V(0, 4, 0)))
            model.Limb(head + V(-1.6f, 2.6f, -2.4f), head + V(1.6f, 2.6f, -2.4f), 2.9f, node.Colour("armour", "#f3e7cd"), 2);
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
}
