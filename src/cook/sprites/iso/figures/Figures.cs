using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

/// <summary>The people, beasts and engines that march over the map and walk through the city.</summary>
public static partial class Figures
{
    // Takes the colour of the owner's side when the game draws it.
    internal static readonly SKColor Side = new(255, 0, 255);
    private static readonly SKColor Steel = Tones.Parse("#c9d1dd"),
        Iron = Tones.Parse("#8d95a5"),
        Wood = Tones.Parse("#a0703f"),
        Leather = Tones.Parse("#7a5433"),
        Gold = Tones.Parse("#f0bb3e"),
        Bone = Tones.Parse("#f8efd9"),
        Dark = Tones.Parse("#2a2530"),
        White = Tones.Parse("#ffffff");

    // Of a beast that has fallen one sees the back and a side, with the cloth on them; a man shows his face.
    private static readonly Matrix4x4 OnItsSide = Matrix4x4.CreateRotationY(-0.7f) * Matrix4x4.CreateTranslation(0, 0, -4),
        OnTheBack = Matrix4x4.CreateRotationZ(MathF.PI - 0.6f);

    // In eighths of a turn, from straight away or towards the viewer. From behind a rider's cape hides more of his horse.
    // Of a wagon one sees the open end, and the horse before it with its legs.
    private const float LeastTurn = 0.66f,
        LeastTurnAway = 0.86f,
        LeastWagonsTurn = 1.15f;

    // Of who walks: how far a foot is before him and how high it is lifted, and by how much of a turn he leans over the leg that stands.
    private const float StepLength = 6.4f,
        StepHeight = 3.6f,
        Waddle = 0.085f;

    // Down a cape, where its hem begins, and how deep its folds are, of which it has three.
    private const float HemFrom = 0.86f,
        FoldsFrom = 0.22f,
        FoldTone = 0.74f;

    // A horse that rears turns by so much about its hind hooves, its rider by half of that.
    private const float Rearing = 0.72f,
        HindHooves = -5;

    // From the side one sees it best.
    private const float RearingFacing = 2.45f;

    // Who sits on a log has his feet so far below.
    private const float LogHeight = 4.4f;

    // From who stands to who has fallen: rolled over about his length, and aslant on the ground.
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

    private static Vector3 V(float right, float forward, float up) => new(right, forward, up);

    private static readonly float[] BothSides = [-1, 1];

    public static Model Make(Dress dress)
    {
        var action = dress.Text("action", "idle");
        var motion = new Motion(action, (int)dress.Number("frame", 0), (int)dress.Number("frames", Motion.UsualLength(action)));
        var model = new Model(FindFacing(dress, motion))
        {
            Size = dress.Number("scale", 1),
            Bold = dress.Number("bold", 1),
            Piece = dress.Text("piece", ""),
        };
        switch (dress.Text("body", "man"))
        {
            case "man":
                Man(model, dress, motion, seated: false);
                break;
            case "rider" when motion.Sits:
                Man(model, dress, motion, seated: false);
                break;
            // One horse of three lies beside its rider, the others have run away.
            case "rider" when motion.LiesOnHisFace || motion.LiesOnHisSide:
                Man(model, dress, motion, seated: false);
                break;
            case "rider" when motion.Lies:
                model.Frame = OnItsSide;
                Beast(model, dress, motion);
                model.Frame = Matrix4x4.CreateTranslation(18, -12, 0);
                Man(model, dress, motion, seated: false);
                break;
            case "rider":
                var isCamel = dress.Text("beast", "horse") == "camel";
                var joy = isCamel ? 0 : motion.Joy;
                var rears = Rears(joy);
                model.Frame = rears;
                Beast(model, dress, motion);
                var saddle = isCamel ? 15f : 9.4f;
                model.Frame =
                    Matrix4x4.CreateRotationX(-joy * Rearing / 2)
                    * Matrix4x4.CreateTranslation(0, -1.5f, saddle + motion.Canter * CanterHeight)
                    * rears;
                Man(model, dress, motion, seated: true);
                break;
            case "beast":
                Beast(model, dress, motion);
                break;
            case "catapult":
                model.Frame = motion.Lies ? Matrix4x4.CreateRotationX(-0.45f) * Matrix4x4.CreateTranslation(0, 0, 5) : model.Frame;
                Catapult(model, motion);
                break;
            case "wagon":
                Wagon(model, dress, motion);
                break;
            case "rock":
                Rock(model, dress, motion);
                break;
            case "dragon":
                Dragon(model);
                break;
            case var other:
                throw new FormatException($"there is no body '{other}'");
        }
        return model;
    }

    private static Matrix4x4 Rears(float joy) =>
        Matrix4x4.CreateTranslation(0, -HindHooves, 0)
        * Matrix4x4.CreateRotationX(joy * Rearing)
        * Matrix4x4.CreateTranslation(0, HindHooves, 0);

    // Straight from before or behind, a rider hides his horse, and a wagon or an engine has no length: there they turn a little aside.
    private static float FindFacing(Dress dress, Motion motion)
    {
        var facing = dress.Number("facing", 4);
        return dress.Text("body", "man") switch
        {
            "dragon" => DragonsFacing,
            "wagon" => Math.Clamp(facing, LeastWagonsTurn, 4 - LeastTurn),
            "rider" when motion.Cheers => RearingFacing,
            "rider" or "catapult" when !motion.Sits => Math.Clamp(facing, LeastTurnAway, 4 - LeastTurn),
            _ => facing,
        };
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

        // The skirt of the tunic, then the chest, a belt between them.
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

        // From the side one sees the right hand: on the march some hold their shield or bow there, and their sword in the other one.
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
            model.Frame = OnTheBack * body;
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
        // Heads look up a little, towards the player. From behind they are smaller and bowed, so that they leave neck and shoulders to be seen.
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

    /// <summary>Broad shoulders and a neck, which one sees from behind.</summary>
    private static void Neck(Model model, Vector3 chest, float girth, SKColor armour, SKColor skin)
    {
        model.Part();
        model.Limb(chest + V(-3.6f * girth, -0.4f, 0.6f), chest + V(3.6f * girth, -0.4f, 0.6f), 3, armour);
        model.Part();
        model.Limb(chest + V(0, -0.2f, 2), chest + V(0, 0.6f, 6), 2.6f, skin);
    }

    /// <summary>On the march a tall shield hangs on the back, where it is seen from behind.</summary>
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
            // One leg is drawn up, the other one stretched out; on his side both are bent.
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
            // A blow needs a firm stand: one foot ahead.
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

    /// <summary>One hand lies on a knee, the other one holds a mug.</summary>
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
        const int Rows = 7,
            Columns = 8;
        var rows = new Vector3[Rows + 1][];
        var isFast = motion.Action == "walk";
        var wave = motion.Turn;
        // A rider's leaves his horse's rump and tail free.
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
                // It lies around the shoulders, and hangs in folds below.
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
        // Who wears a large one has a collar of fur.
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

    /// <summary>Rolled up, across his back.</summary>
    private static void Blanket(Model model, float bob)
    {
        var (left, right) = (V(-5.6f, -6, 15.4f + bob), V(5.6f, -6, 15.4f + bob));
        model.Part();
        model.Limb(left, right, 2.5f, 2.5f, place => place.Y is > 0.2f and < 0.3f or > 0.7f and < 0.8f ? Bone : Dark.Mix(Leather, 0.75f));
    }

    private static void Catapult(Model model, Motion motion)
    {
        // Two spokes further with each step, so that the wheel turns without a jump.
        var roll = motion.Action == "walk" ? motion.Turn / 3 : 0;
        foreach (var side in BothSides)
        {
            model.Part();
            model.Block(V(side * 6 - 1.3f, -13, 5), V(side * 6 + 1.3f, 13, 8.4f), Wood);
            foreach (var foot in new[] { 5f, -6 })
            {
                model.Part();
                model.Limb(V(side * 6, foot, 7), V(side * 5, 0, 21), 1.5f, Wood);
            }
            foreach (var along in new[] { -9f, 9f })
                Wheel(model, V(side * 8.4f, along, 5.2f), side, 5.4f, roll, Side);
        }
        foreach (var along in new[] { -10.3f, 10.3f })
        {
            model.Part();
            model.Block(V(-6, along - 1.4f, 5.5f), V(6, along + 1.4f, 8.4f), Wood);
        }
        model.Part();
        model.Limb(V(-5.8f, 0, 20.8f), V(5.8f, 0, 20.8f), 1.9f, Leather);
        // The arm lies back while it is loaded and stands up after the shot.
        var angle =
            motion.Blow < 0
                ? 0.95f
                : motion.Frame switch
                {
                    0 => 0.35f,
                    1 => 1.2f,
                    2 => 2.1f,
                    _ => 1.9f,
                };
        var way = V(0, -MathF.Cos(angle), MathF.Sin(angle));
        var hub = V(0, 0, 13);
        model.Part();
        model.Limb(hub - way * 3, hub + way * 17, 1.6f, 1.2f, Tones.Parse("#c99a5f"));
        model.Part();
        model.Ball(hub + way * 18, 3.3f, Leather);
        if (motion.Blow < 0 || motion.Frame < 2)
        {
            model.Part();
            model.Ball(hub + way * 18 + V(0, 0, 2.6f), 3.5f, Iron);
        }
        Pole(model, V(-7, -13, 7), V(-7, -13, 31));
        Cloth(model, V(-7, -13, 30.5f), motion, 0.62f, "none");
    }

    /// <summary>A wheel with a rim, spokes and a hub in the given colour.</summary>
    private static void Wheel(Model model, Vector3 at, float side, float radius, float roll, SKColor hub)
    {
        model.Part();
        model.Disc(
            at,
            V(side, 0, 0),
            radius,
            place =>
            {
                if (place.Y > 0.72f)
                    return Leather;
                if (place.Y < 0.34f)
                    return hub;
                var spoke = (place.X * 6 + roll / MathF.Tau * 6 + 60) % 1;
                return spoke < 0.34f ? Leather : Tones.Parse("#d8ab6c");
            },
            0.9f
        );
    }

    private static void Wagon(Model model, Dress dress, Motion motion)
    {
        // Two spokes further with each step, so that the wheel turns without a jump.
        var roll = motion.Action == "walk" ? motion.Turn / 3 : 0;
        model.Frame = Matrix4x4.CreateTranslation(0, 15, 0);
        Beast(model, dress, motion);
        var up = motion.Canter * CanterHeight;
        model.Part();
        model.Limb(V(0, 7.2f, 14.6f + up), V(0, 8, 15.7f + up), 5.4f, 5.2f, Side);
        model.Frame = Matrix4x4.CreateTranslation(0, -15, 0);
        foreach (var side in BothSides)
        {
            model.Part();
            model.Limb(V(side * 5, 11, 8), V(side * 5.4f, 36, 12), 0.9f, Wood);
            foreach (var along in new[] { -8f, 7f })
                Wheel(model, V(side * 8.2f, along, 5.4f), side, 5.6f, roll, Leather);
        }
        model.Part();
        model.Block(V(-6.8f, -12, 6), V(6.8f, 11, 11), Wood);
        model.Part();
        // The cover's rings: its dark inside, its open end, and cloth with a band in the middle.
        model.Lathe(
            V(0, -12.5f, 12.6f),
            V(0, 9.5f, 12.6f),
            place =>
                place.Y < 0.16f ? Dark.Mix(Leather, 0.45f)
                : place.Y is > 0.5f and < 0.67f ? Side
                : Bone,
            (0.08f, 0),
            (0.08f, 6.1f),
            (0, 7.6f),
            (0.32f, 7.9f),
            (0.62f, 7.9f),
            (1, 7.4f),
            (1, 0)
        );
    }
}
