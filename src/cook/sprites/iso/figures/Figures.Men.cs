using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    // How far a walking figure's foot reaches ahead, in units.
    private const float StepLength = 6.4f;

    // How high a walking figure lifts its feet, in units.
    private const float StepHeight = 3.6f;

    // How far a walking figure leans over the leg that it stands on, in radians.
    private const float Waddle = 0.085f;

    // Where the hem of a cape begins, as a fraction of the cape's length.
    private const float HemFrom = 0.86f;

    // Where the folds of a cape begin, as a fraction of the cape's length.
    private const float FoldsFrom = 0.22f;

    // The brightness of a cape's folds, as a fraction of its colour's.
    private const float FoldTone = 0.74f;

    // How much lower a figure is when it sits on a log, in units.
    private const float LogHeight = 4.4f;

    // Turns a shield to where it hangs on the back during a march.
    private static readonly Matrix4x4 ShieldOnBack = Matrix4x4.CreateRotationZ(MathF.PI - 0.6f);

    // Returns the transform that lays a standing figure on the ground, rolled over about its length and aslant.
    private static Matrix4x4 Lying(Motion motion)
    {
        var (roll, aslant, height) =
            motion.LiesOnHisFace ? (2.7f, 0.34f, 5)
            : motion.LiesOnHisSide ? (1.2f, -0.3f, 5.4f)
            : (0.12f, 0.2f, 5);
        return Matrix4x4.CreateRotationX(MathF.PI / 2 - 0.12f)
            * Matrix4x4.CreateTranslation(0, 14, 0)
            * Matrix4x4.CreateRotationY(roll)
            * Matrix4x4.CreateRotationZ(aslant)
            * Matrix4x4.CreateTranslation(0, 0, height);
    }

    private static void Man(Model model, Dress dress, Motion motion, bool seated)
    {
        var skin = dress.Colour("skin", "#f0c49a");
        var cloth = dress.Colour("cloth", Side);
        var armour = dress.Colour("armour", cloth);
        var sleeve = dress.Colour("sleeve", armour);
        var edge = dress.Colour("edge", cloth);
        var legs = dress.Colour("legs", "#6a5a4a");
        var boots = dress.Colour("boots", "#5a3f2b");
        var trim = dress.Colour("trim", "#7a5433");
        var bob = seated ? 0 : motion.Bob;
        var girth = dress.Number("girth", 1);
        var robe = dress.Text("robe", "tunic");

        var lean = motion.Blow > 0.4f ? 1.4f : 0;
        if (motion.Lies)
            model.Frame = Lying(motion) * model.Frame;
        if (motion.Sits)
        {
            model.Frame = Matrix4x4.CreateTranslation(0, 0, -LogHeight) * model.Frame;
            Log(model);
        }
        Legs(model, motion, seated, robe, cloth, legs, boots);
        if (!seated)
            model.Frame = Matrix4x4.CreateRotationY(motion.Lean * Waddle) * model.Frame;

        // The skirt of the tunic and the chest, with a belt between them.
        model.Part();
        if (seated || motion.Sits)
            model.Limb(V(0, 0, 9.6f), V(0, 0, 11.5f), 5.2f * girth, 4.8f * girth, cloth);
        else if (robe == "tunic")
            model.Lathe(
                V(0, 0, 12.4f + bob),
                V(0, 0, 6.9f + bob * 0.5f),
                place => place.Y is > 0.54f and < 0.7f ? edge : cloth,
                (0, 3.6f * girth),
                (0.3f, 4.7f * girth),
                (1, 5.7f * girth),
                (0.96f, 0)
            );
        model.Part();
        model.Limb(V(0, lean * 0.5f, 12.4f + bob), V(0, lean, 15.8f + bob), 4.7f * girth, 4 * girth, armour);
        model.Part();
        model.Egg(V(0, lean * 0.4f, 11.4f + bob), V(5.1f * girth, 5 * girth, 1.25f), trim);
        if (dress.Has("pads"))
            foreach (var side in BothSides)
            {
                model.Part();
                model.Egg(V(side * 5.2f * girth, lean, 16.6f + bob), V(2.6f, 2.7f, 2), dress.Colour("pads", Gold));
            }
        if (dress.Has("cape"))
            Cape(model, dress, motion, seated, bob, girth);

        // From the side, only the right hand is seen. So on the march some figures hold their shield or bow in it, and their sword in the
        // left hand.
        var body = model.Frame;
        var isTurned = dress.Has("turned") && motion.Blow < 0;
        if (isTurned)
            model.Frame = Matrix4x4.CreateScale(-1, 1, 1) * body;
        var (right, left) =
            motion.Sits ? Resting(model, motion)
            : motion.Trudges ? (V(3, 6.6f, 12), V(-3, 6.6f, 12))
            : motion.LiesOnHisFace ? (V(8.5f, 2, 23), V(-9.5f, 2.5f, 12))
            : motion.LiesOnHisSide ? (V(4, 8.5f, 17), V(-3, 9, 12.5f))
            : motion.Lies ? (V(10.5f, -1.5f, 20), V(-11.5f, -1, 17.5f))
            : Hands(model, dress, motion, lean, bob, isTurned);
        Arm(model, V(4.9f * girth, lean, 15.9f + bob), right, sleeve, skin);
        Arm(model, V(-4.9f * girth, lean, 15.9f + bob), left, sleeve, skin);
        if (IsShouldered(model, dress, motion))
        {
            model.Frame = ShieldOnBack * body;
            Shield(model, dress, V(-1.9f, 3.7f, 10.6f + bob));
        }
        else if (motion.LiesOnHisFace)
            Shield(model, dress, V(2, 6, 13));
        else if (motion is { Sits: false, Lies: false, Trudges: false })
            Shield(model, dress, left);
        model.Frame = body;
        if (dress.Text("load", "none") == "basket")
        {
            model.Part();
            model.Lathe(V(0, -7, 10 + bob), V(0, -7.4f, 17 + bob), Tones.Parse("#c99a5f"), (0, 0), (0, 3), (1, 4.2f));
            model.Egg(V(0, -7.4f, 17 + bob), V(3.6f, 3.6f, 1.8f), Tones.Parse("#d9663c"));
        }
        if (dress.Text("load", "none") == "quiver" && !motion.Lies)
            Quiver(model, bob, dress.Number("heft", 1));
        if (dress.Text("load", "none") == "blanket" && !motion.Lies)
            Blanket(model, bob);

        var outer = model.Frame;
        var head = dress.Number("head", 1);
        // Heads look up a little, towards the player. From behind they are smaller and bowed, so that the neck and shoulders are seen.
        var (size, nod, raised) = (head, 0.2f, V(0, 0, 0));
        if (model.IsAway && !motion.Lies)
        {
            (size, nod, raised) = (head * 0.84f, -0.2f, V(0, 1, 2.7f));
            Neck(model, V(0, lean, 15.8f + bob), girth, armour, skin);
        }
        if (motion.Trudges)
            (nod, raised) = (-0.55f, V(0, 2.4f, -1.8f));
        model.Frame =
            Matrix4x4.CreateScale(size)
            * Matrix4x4.CreateRotationX(nod)
            * Matrix4x4.CreateRotationZ(-model.Glance)
            * Matrix4x4.CreateTranslation(raised + V(0, lean * 1.3f, 22.4f + bob + (head - 1) * 4))
            * outer;
        Head(model, dress, skin, hasClosedEyes: motion.Lies || motion.Trudges, shouts: motion.Cheers);
        model.Frame = outer;
    }

    // Adds broad shoulders and a neck, for a figure that is seen from behind.
    private static void Neck(Model model, Vector3 chest, float girth, SKColor armour, SKColor skin)
    {
        model.Part();
        model.Limb(chest + V(-3.6f * girth, -0.4f, 0.6f), chest + V(3.6f * girth, -0.4f, 0.6f), 3, armour);
        model.Part();
        model.Limb(chest + V(0, -0.2f, 2), chest + V(0, 0.6f, 6), 2.6f, skin);
    }

    // True when the figure's tall shield hangs on its back. It does so on the march, when the figure is seen from behind.
    private static bool IsShouldered(Model model, Dress dress, Motion motion) =>
        model.IsAway && motion is { Sits: false, Lies: false, Blow: < 0 } && dress.Text("shield", "none") == "tall";

    private static void Legs(Model model, Motion motion, bool seated, string robe, SKColor cloth, SKColor legs, SKColor boots)
    {
        if (!seated && robe == "long")
        {
            model.Part();
            var sway = motion.Swing() * 0.8f;
            model.Lathe(V(0, 0, 12.4f), V(sway, 0, 0.8f), cloth, (0, 3.4f), (0.4f, 5), (1, 6), (0.97f, 0));
            return;
        }
        foreach (var side in BothSides)
        {
            model.Part();
            if (motion.Sits)
            {
                var (knee, foot) = (V(side * 4, 7, 10.4f), V(side * 3.6f, 9.6f, LogHeight + 1.7f));
                model.Rope(legs, (V(side * 2.7f, 0.5f, 9.4f), 2.6f), (knee, 2.2f), (foot, 1.8f));
                model.Part();
                model.Limb(Vector3.Lerp(knee, foot, 0.6f), foot, 2.1f, 1.9f, boots);
                model.Egg(foot + V(0, 1.3f, -0.2f), V(1.95f, 3, 1.55f), boots);
                continue;
            }
            // A fallen figure has one leg drawn up and the other stretched out. On its side, both are bent.
            if (motion.Lies)
            {
                var isBent = side > 0;
                var (knee, foot) = isBent ? (V(5, 4.5f, 5.4f), V(5.4f, 0.5f, 3.4f)) : (V(-5, -0.8f, 5.4f), V(-4.8f, -1.6f, -0.4f));
                if (motion.LiesOnHisSide)
                    (knee, foot) = isBent ? (V(3, 6.4f, 6.4f), V(3, 3.4f, 1)) : (V(-2.4f, 3, 4), V(-2.6f, -1, -0.6f));
                if (motion.LiesOnHisFace)
                    (knee, foot) = (V(side * 4, isBent ? 0.5f : -0.6f, 4), V(side * 5, isBent ? -3.5f : -1, 0));
                model.Rope(legs, (V(side * 2.3f, 0, 8.4f), 2.4f), (knee, 2.1f), (foot, 1.8f));
                model.Part();
                model.Egg(foot + V(side * 0.6f, 0.9f, -0.6f), V(2, 2.7f, 1.8f), boots);
                continue;
            }
            if (seated)
            {
                model.Rope(legs, (V(side * 3, 0, 9.6f), 2.6f), (V(side * 6.2f, 3.4f, 7), 2.3f), (V(side * 6.7f, 2.2f, 2.6f), 1.8f));
                model.Part();
                model.Limb(V(side * 6.7f, 2.2f, 2.4f), V(side * 6.7f, 2.3f, 0.8f), 2.05f, 1.9f, boots);
                model.Egg(V(side * 6.8f, 3.6f, 0.2f), V(1.8f, 2.9f, 1.5f), boots);
                continue;
            }
            var phase = side < 0 ? 0 : 0.5f;
            // A figure that strikes stands firmly, with one foot ahead.
            var ahead = motion.Blow >= 0 ? -side * 2.6f : motion.Swing(phase) * StepLength;
            var rise = motion.Rise(phase) * StepHeight;
            model.Limb(V(side * 2.3f, 0, 8.4f), V(side * 2.6f, ahead, 3 + rise), 2.3f, 1.9f, legs);
            model.Part();
            model.Limb(V(side * 2.6f, ahead, 3.4f + rise), V(side * 2.6f, ahead, 1.8f + rise), 2.15f, 2, boots);
            model.Egg(V(side * 2.7f, ahead + 1.1f, 1.5f + rise), V(1.95f, 3, 1.55f), boots);
        }
    }

    private static void Log(Model model)
    {
        model.Part();
        model.Limb(V(-7.5f, -1.5f, LogHeight + 2.4f), V(7.5f, -1.5f, LogHeight + 2.4f), 2.6f, Wood);
        foreach (var side in BothSides)
            model.Egg(V(side * 9.4f, -1.5f, LogHeight + 2.4f), V(0.9f, 1.9f, 1.9f), Tones.Parse("#e0b478"));
    }

    // Adds the mug of a sitting figure, and returns the places of both hands: one holds the mug, the other lies on a knee.
    private static (Vector3 Right, Vector3 Left) Resting(Model model, Motion motion)
    {
        var mug = motion.Drinks ? V(2.6f, 8.4f, 18.5f) : V(6.4f, 7.4f, 13.6f);
        model.Part();
        model.Limb(mug + V(0, 0.6f, -1.4f), mug + V(0, 0.6f, 2), 1.9f, 2, Tones.Parse("#d8a45e"));
        model.Egg(mug + V(0, 0.6f, 3.2f), V(1.9f, 1.9f, 0.9f), Bone);
        return (mug + V(0.8f, -0.8f, 0), V(-4.6f, 6.2f, 12.2f));
    }

    private static void Arm(Model model, Vector3 shoulder, Vector3 hand, SKColor sleeve, SKColor skin)
    {
        var side = MathF.Sign(shoulder.X);
        var elbow = (shoulder + hand) / 2 + V(side * 1.1f, -0.8f, -0.7f);
        model.Part();
        model.Rope(sleeve, (shoulder, 2.1f), (elbow, 1.9f), (Vector3.Lerp(elbow, hand, 0.7f), 1.7f));
        model.Part();
        model.Ball(hand, 1.85f, skin);
    }

    private static void Cape(Model model, Dress dress, Motion motion, bool seated, float bob, float girth)
    {
        var colour = dress.Colour("cape", Side);
        var hem = dress.Colour("hem", colour);
        const int Rows = 7;
        const int Columns = 8;
        var rows = new Vector3[Rows + 1][];
        var isFast = motion.Action == "walk";
        var wave = motion.Turn;
        // A rider's cape is shorter, so that his horse's rump and tail are seen.
        var size = dress.Number("mantle", 1);
        var length = size * (seated ? 7.6f : 13);
        var flies = seated ? 3.6f : 2.6f + (isFast ? 4.4f : 0);
        for (var y = 0; y <= Rows; y++)
        {
            rows[y] = new Vector3[Columns + 1];
            var down = y / (float)Rows;
            for (var x = 0; x <= Columns; x++)
            {
                var across = x / (float)Columns * 2 - 1;
                // The cape lies around the shoulders, and hangs in folds below.
                var round = MathF.Sqrt(1 - across * across * 0.8f);
                var wide = (5.4f + down * 3.6f) * girth * size;
                var fold = MathF.Cos(across * 9) * down * 0.7f;
                var flutter = MathF.Sin(wave - down * 4 + across) * down * (isFast ? 1.5f : 0.3f);
                rows[y][x] = V(
                    across * wide,
                    -3.4f * round - 1.4f - down * flies - fold,
                    18 + bob - down * length + flutter + (isFast ? down * 1.5f : 0)
                );
            }
        }
        model.Part(0.8f);
        model.Sheet(
            rows,
            place =>
                place.Y > HemFrom ? hem
                : place.Y > FoldsFrom && MathF.Cos((place.X * 2 - 1) * 9) < -0.45f ? colour.Times(FoldTone)
                : colour
        );
        if (size <= 1)
            return;
        // A large cape has a collar of fur.
        model.Part();
        for (var x = 1; x < Columns; x++)
            model.Limb(rows[0][x - 1] + V(0, -0.4f, 0.4f), rows[0][x] + V(0, -0.4f, 0.4f), 1.9f, Bone);
    }

    private static void Quiver(Model model, float bob, float heft)
    {
        var back = -5.4f - (heft - 1) * 2;
        model.Part();
        model.Limb(
            V(2.5f, back, 9.5f + bob),
            V(-2.6f, back - 0.2f, 18 + bob),
            1.9f * heft,
            2.1f * heft,
            place => place.Y is > 0.66f and < 0.84f ? Side : Leather
        );
        foreach (var shift in new[] { -1.2f, 0.2f, 1.5f })
        {
            model.Part();
            model.Limb(
                V(-3 + shift * heft, back - 0.4f, 18.5f + bob),
                V(-4.4f + shift * heft, back - 0.6f, 18.5f + 3.1f * heft + bob),
                0.9f * heft,
                heft,
                Tones.Parse("#f4f1e6")
            );
        }
    }

    // Adds a rolled blanket across the figure's back.
    private static void Blanket(Model model, float bob)
    {
        var (left, right) = (V(-5.6f, -6, 15.4f + bob), V(5.6f, -6, 15.4f + bob));
        model.Part();
        model.Limb(left, right, 2.5f, 2.5f, place => place.Y is > 0.2f and < 0.3f or > 0.7f and < 0.8f ? Bone : Dark.Mix(Leather, 0.75f));
    }
}
