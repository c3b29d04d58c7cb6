using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    // How far a horse's back rises in a canter, in units.
    private const float CanterHeight = 2.6f;
    private static readonly Motion Still = new("idle", 0, 1);

    private static void Beast(Model model, Dress dress, Motion motion)
    {
        switch (dress.Text("beast", "horse"))
        {
            case "horse":
                Horse(model, dress, motion);
                break;
            case "camel":
                Camel(model, dress, motion);
                break;
            case "wolf":
                Prowler(model, dress, motion, isBear: false);
                break;
            case "bear":
                Prowler(model, dress, motion, isBear: true);
                break;
            case var other:
                throw new FormatException($"there is no beast '{other}'");
        }
    }

    // Adds four legs that trot: diagonal ones move together. `hip` is the height of the hips, `apart` the distance of the legs from the
    // middle, `fore` and `hind` are their places along the body, and `strong` is a factor of their thickness.
    private static void AddLegs(
        Model model,
        Motion motion,
        float hip,
        float apart,
        float fore,
        float hind,
        float strong,
        SKColor coat,
        SKColor sock,
        SKColor hoof
    )
    {
        foreach (var (side, isFore, phase) in new[] { (-1f, true, 0f), (1f, true, 0.5f), (-1f, false, 0.5f), (1f, false, 0f) })
        {
            var along = isFore ? fore : hind;
            var swing = motion.Swing(phase);
            var rise = motion.Rise(phase);
            var foot = V(side * apart, along + swing * 5.2f, 1.5f + rise * 3);
            var knee = V(side * apart, along + swing * 2.4f + (isFore ? 1 + rise * 2.4f : -1.4f - rise * 0.6f), hip * 0.47f + rise * 1.7f);
            // The legs of a beast that lies on its side are stretched out along the ground. Long ones are folded.
            if (motion.Lies)
            {
                var (stretch, isUpper, fold) = (isFore ? 1 : -1, side > 0, hip - 11.5f);
                knee += V(0, (isUpper ? 2.5f : 5.5f) * stretch, 1.5f + fold / 2);
                foot += V(0, (isUpper ? 5 : 10) * stretch, (isUpper ? 1 : 3) + fold);
            }
            // A beast that rears stands on its bent hind legs and paws the air.
            if (motion.Joy > 0)
            {
                knee += (isFore ? V(0, 3.6f + side, 3.6f) : V(0, 2.6f, 0)) * motion.Joy;
                foot += (isFore ? V(0, 2 + 2 * side, 6.4f + side) : V(0, 4.4f, 0.6f)) * motion.Joy;
            }
            model.Part();
            model.Rope(coat, (V(side * apart * 0.9f, along, hip), 2.9f * strong), (knee, 1.75f * strong));
            model.Limb(knee, foot + V(0, 0, 1.4f), 1.7f * strong, 1.5f * strong, place => place.Y > 0.5f ? sock : coat);
            model.Part();
            model.Egg(foot + V(0, 0.5f, 0), V(1.9f * strong, 2.3f * strong, 1.6f), hoof);
        }
    }

    private static void Horse(Model model, Dress dress, Motion motion)
    {
        // The game darkens fallen figures, so their coat is lighter here.
        var coat = dress.Colour("coat", "#9c6b43").Mix(Bone, motion.Lies ? 0.25f : 0);
        var mane = dress.Colour("mane", "#4a3526");
        var sock = dress.Colour("sock", coat);
        var up = motion.Canter * CanterHeight;
        var nod = motion.Swing(0.15f) * 0.5f - motion.Nod * 1.7f;
        // The head of a fallen horse lies on the ground too. A horse bows its head when it walks home beaten or draws a wagon.
        var sunk =
            motion.Lies ? V(0, 3, -13)
            : motion.Trudges ? V(0, 2.2f, -6)
            : dress.Text("body", "man") == "wagon" ? V(0, 2.6f, -5)
            : default;
        AddLegs(model, motion, 11.5f + up, 3, 6.4f, -6.6f, 1, coat, sock, Tones.Parse("#4a3a30"));

        model.Part();
        model.Limb(V(0, -6.2f, 13 + up), V(0, 6, 13.4f + up), 5.4f, 5.3f, coat);
        model.Egg(V(0, -7.2f, 13.4f + up), V(5.2f, 4.8f, 5.4f), coat);
        model.Limb(V(0, 7, 15 + up), V(0, 12.4f, 22 + up + nod) + sunk, 4.5f, 3.1f, coat);

        // The head, with a darker muzzle.
        model.Part();
        var (poll, muzzle) = (V(0, 13, 23.6f + up + nod) + sunk, V(0, 18.6f, 18.6f + up + nod) + sunk);
        model.Limb(poll, muzzle, 3.5f, 2.5f, coat);
        model.Egg(muzzle + V(0, 0.9f, -0.3f), V(2.3f, 2.1f, 2.1f), coat.Mix(Tones.Parse("#3a2c28"), 0.3f));
        foreach (var side in BothSides)
        {
            if (motion.Lies)
                model.Limb(poll + V(side * 3.3f, 1, -0.6f), poll + V(side * 3.1f, 3.4f, -0.9f), 0.55f, Dark);
            else
                model.Egg(poll + V(side * 3.15f, 2.2f, -0.1f), V(0.65f, 1, 1.25f), Dark);
            model.Egg(muzzle + V(side * 1.4f, 2.3f, 0.4f), V(0.5f, 0.5f, 0.5f), Dark);
        }
        foreach (var side in BothSides)
        {
            model.Part();
            model.Limb(poll + V(side * 1.9f, -0.6f, 2.6f), poll + V(side * 2.6f, -0.8f, 6), 1.35f, 0.4f, coat);
        }

        model.Part();
        var flow = motion.Sway * 0.9f;
        model.Rope(
            mane,
            (poll + V(0, 1.4f, 3), 1.3f),
            (poll + V(0, -1.8f, 2.6f), 1.9f),
            (V(0, 8.4f - flow, 21.6f + up) + sunk * 0.6f, 2.2f),
            (V(0, 4.6f - flow, 18.4f + up), 1.4f)
        );
        model.Part();
        model.Rope(
            mane,
            (V(0, -11.4f, 15.5f + up), 1.2f),
            (V(flow * 0.6f, -14.4f, 14 + up), 2.1f),
            (V(flow, -16 - MathF.Abs(flow), 8.4f + up), 2),
            (V(flow * 1.3f, -16.4f - MathF.Abs(flow), 4.6f), 0.5f)
        );
        if (dress.Text("blanket", "side") == "none")
            return;
        // A saddle cloth in the colour of the owner's side, with a hem.
        var hem = dress.Colour("hem", Gold);
        var isLong = dress.Text("blanket", "side") == "long" && !motion.Lies;
        model.Part();
        if (isLong)
            AddLongCloth(model, up, hem);
        else
            Saddle(
                model,
                V(0, -1.6f, 13.3f + up),
                6.2f,
                motion.Lies ? 7 : 5.9f,
                place => place.Y > 0.84f || MathF.Abs(place.X - 0.5f) > 0.44f ? hem : Side
            );
        if (motion.Lies)
            return;
        model.Part();
        model.Rope(
            dress.Colour("trim", "#7a5433"),
            (V(-4.6f, 6.6f, 17.6f + up), 0.75f),
            (V(-4.4f, 10.4f, 13.6f + up), 0.75f),
            (V(0, 12, 12.6f + up), 0.75f),
            (V(4.4f, 10.4f, 13.6f + up), 0.75f),
            (V(4.6f, 6.6f, 17.6f + up), 0.75f)
        );
    }

    // Adds a cloth that covers a horse from its breast to its tail, so that the owner's colour is seen from every side.
    private static void AddLongCloth(Model model, float up, SKColor hem)
    {
        Saddle(model, V(0, -2.6f, 13.3f + up), 6.6f, 8.6f, place => place.Y > 0.86f || place.X < 0.07f ? hem : Side);
        model.Part();
        model.Egg(V(0, 6.6f, 13 + up), V(6.1f, 5.8f, 6), place => place.Z < -0.62f ? hem : Side);
    }

    // Adds a cloth that hangs down on both sides of a beast's back.
    private static void Saddle(Model model, Vector3 middle, float radius, float half, Func<Vector3, SKColor> colour)
    {
        foreach (var side in BothSides)
        {
            var rows = new Vector3[8][];
            for (var y = 0; y < rows.Length; y++)
            {
                var (sin, cos) = MathF.SinCos(y / 7f * 1.95f);
                rows[y] = new Vector3[6];
                for (var x = 0; x < 6; x++)
                    rows[y][x] = middle + V(side * sin * radius, (x / 5f * 2 - 1) * half, cos * radius);
            }
            model.Sheet(rows, colour);
        }
    }

    private static void Camel(Model model, Dress dress, Motion motion)
    {
        var coat = dress.Colour("coat", "#d1a566");
        var mane = dress.Colour("mane", "#a87a44");
        var up = motion.Canter * CanterHeight;
        AddLegs(model, motion.Cheers ? Still : motion, 16 + up, 3, 6.4f, -6.6f, 0.9f, coat, coat, mane);
        model.Part();
        model.Limb(V(0, -6.2f, 17.4f + up), V(0, 6, 17.8f + up), 5.2f, 5, coat);
        model.Limb(V(0, -7, 20 + up), V(0, -7, 24 + up), 4, 2.6f, coat);
        // The neck of a fallen camel lies on the ground too.
        var (nape, poll) = motion.Lies ? (V(0, 19, 11), V(0, 20.5f, 10)) : (V(0, 14.6f, 26 + up), V(0, 14.8f, 28 + up));
        model.Rope(coat, (V(0, 8, 17 + up), 3.4f), (V(0, 13, (motion.Lies ? 15 : 18) + up), 2.5f), (nape, 2.2f));
        model.Part();
        model.Limb(poll, poll + V(0, 5.4f, -2.2f), 2.9f, 2.2f, coat);
        foreach (var side in BothSides)
        {
            model.Egg(poll + V(side * 2.6f, 2, 0.4f), V(0.6f, 0.9f, motion.Lies ? 0.4f : 1.1f), Dark);
            model.Limb(poll + V(side * 2, -0.8f, 2), poll + V(side * 2.8f, -1.4f, 4), 1, 0.5f, mane);
        }
        model.Part();
        model.Limb(V(0, -11, 18 + up), V(motion.Sway, -13, 11 + up), 0.9f, 1.4f, mane);
        model.Part();
        Saddle(model, V(0, 0.4f, 17.8f + up), 6, 4.6f, place => place.Y > 0.84f ? Gold : Side);
    }

    // Adds a wolf or a bear. Both thrust their heads forward when they attack.
    private static void Prowler(Model model, Dress dress, Motion motion, bool isBear)
    {
        var coat = dress.Colour("coat", "#8b93a1");
        var mane = dress.Colour("mane", "#4f5663");
        var bulk = isBear ? 1.42f : 1;
        if (motion.Lies)
        {
            FallenProwler(model, coat, mane, bulk, isBear);
            return;
        }
        var up = motion.Bob * 0.7f;
        var leap = motion.Blow < 0 || motion.Cheers ? 0 : MathF.Sin(motion.Blow * MathF.PI);
        // A bear that has won stands up on its hind legs, and a wolf stays on its paws.
        if (isBear)
            model.Frame = Rears(motion.Joy);
        AddLegs(model, motion.Cheers && !isBear ? Still : motion, 8.2f + up, 2.8f * bulk, 6, -6, 0.85f * bulk, coat, mane, mane);
        model.Part();
        model.Limb(V(0, -6, 9.4f + up), V(0, 5.6f, 10.2f + up + leap * 2), 4 * bulk, 4.7f * bulk, coat);
        if (!isBear)
        {
            model.Part();
            model.Egg(V(0, 6.4f, 11.4f + up + leap * 2), V(5, 4, 4.8f), mane.Mix(coat, 0.35f));
        }
        var poll = V(0, 11.4f + leap * 4, (isBear ? 12.4f : 14.6f) + up + leap * 2) + V(0, -2.4f, 4) * (isBear ? 0 : motion.Joy);
        var body = model.Frame;
        // A wolf that has won throws its head back and howls. A bear does so only a little.
        model.Frame =
            Matrix4x4.CreateTranslation(-poll)
            * Matrix4x4.CreateRotationX(motion.Joy * (isBear ? 0.2f : 1.4f))
            * Matrix4x4.CreateTranslation(poll)
            * body;
        model.Part();
        model.Ball(poll, isBear ? 5 : 4, coat);
        var muzzle = poll + V(0, isBear ? 5 : 6, -1.6f);
        model.Limb(poll + V(0, 2, -1), muzzle, isBear ? 3 : 2.5f, isBear ? 2.3f : 1.5f, isBear ? coat : coat.Mix(SKColors.White, 0.35f));
        model.Ball(muzzle + V(0, isBear ? 2 : 1.4f, 0.8f), isBear ? 1.3f : 1, Dark);
        foreach (var side in BothSides)
        {
            model.Egg(poll + V(side * 2, isBear ? 4 : 3.2f, 1.2f), V(0.9f, 0.7f, 0.9f), Tones.Parse("#f6c23c"));
            model.Egg(poll + V(side * 2, isBear ? 4.6f : 3.8f, 1.1f), V(0.45f, 0.4f, 0.6f), Dark);
        }
        if (motion.Joy > 0)
        {
            model.Part();
            var jaw = muzzle + V(0, -1.6f, -2.2f - 2 * motion.Joy);
            model.Limb(poll + V(0, 2, -2.6f), jaw, isBear ? 2.2f : 1.7f, isBear ? 1.7f : 0.9f, Tones.Parse("#b8404c"));
        }
        foreach (var side in BothSides)
        {
            model.Part();
            if (isBear)
                model.Ball(poll + V(side * 3.7f, -0.6f, 3.8f), 1.8f, coat);
            else
                model.Limb(poll + V(side * 2.2f, -0.6f, 2.8f), poll + V(side * 2.9f, -1, 6.4f), 1.4f, 0.3f, mane);
        }
        model.Frame = body;
        model.Part();
        if (isBear)
            model.Ball(V(0, -11.6f, 11 + up), 1.8f, coat);
        else
            model.Rope(
                mane,
                (V(0, -9.4f, 11 + up), 1.4f),
                (V(motion.Sway, -13.4f, 10 + up), 2.2f),
                (V(motion.Sway * 1.6f, -17, 7 + up), 0.5f)
            );
        // A collar in the colour of the owner's side.
        model.Part();
        var (from, to) = (V(0, 5.6f, 10.2f + up + leap * 2), poll);
        model.Limb(Vector3.Lerp(from, to, 0.36f), Vector3.Lerp(from, to, 0.5f), isBear ? 5.9f : 4.5f, isBear ? 5.7f : 4.3f, Side);
    }

    // Adds a fallen wolf or bear. It lies on its back with its light belly and its paws up, its head on the ground and its tongue out.
    private static void FallenProwler(Model model, SKColor coat, SKColor mane, float bulk, bool isBear)
    {
        var light = coat.Mix(Bone, 0.72f);
        model.Frame = Matrix4x4.CreateRotationY(0.45f);
        model.Part();
        model.Rope(mane, (V(0, -10, 3.5f), 1.4f), (V(2, -14.5f, 2.6f), 2.6f), (V(4, -19, 2), 0.6f));
        model.Part();
        model.Limb(V(0, -6.5f, 4.5f), V(0, 5.6f, 5), 4.2f * bulk, 4.9f * bulk, coat);
        model.Limb(V(0, -5.5f, 6.2f), V(0, 5, 6.8f), 3.4f * bulk, 4 * bulk, light);
        foreach (var side in BothSides)
        foreach (var way in BothSides)
        {
            var bent = side * way;
            var hip = V(side * 3 * bulk, way * 5.6f - 0.6f, 6.5f);
            var knee = hip + V(side * 1.4f, way * 1.6f + bent, 6);
            var foot = knee + V(side * 0.4f, way * 3.6f, 3 + bent);
            model.Part();
            model.Rope(coat, (hip, 2.7f * bulk), (knee, 1.8f * bulk), (foot, 1.5f * bulk));
            model.Ball(foot + V(0, way * 0.6f, -0.2f), 1.8f * bulk, mane);
        }
        var poll = V(0, isBear ? 14 : 13.4f, 4);
        var muzzle = poll + V(0.6f, isBear ? 5.5f : 6.5f, 1);
        foreach (var side in BothSides)
        {
            model.Part();
            model.Limb(poll + V(side * 2.6f, -0.6f, -1.6f), poll + V(side * 7, -3, -5), isBear ? 2 : 1.9f, isBear ? 1.6f : 0.3f, mane);
        }
        model.Part();
        model.Ball(poll, isBear ? 5.2f : 4.7f, coat);
        model.Limb(poll + V(0, 2, 0.4f), muzzle, isBear ? 3 : 2.6f, isBear ? 2.3f : 1.6f, light);
        model.Ball(muzzle + V(0, 1.4f, -0.8f), 1.1f, Dark);
        foreach (var side in BothSides)
            model.Limb(poll + V(side * 4.5f, 0.2f, 1.8f), poll + V(side * 3.8f, 2.8f, 2.2f), 0.65f, Dark);
        model.Part();
        model.Rope(
            Tones.Parse("#e8697a"),
            (muzzle + V(1, -1.4f, 0.4f), 1),
            (muzzle + V(4, -0.6f, -1), 1.3f),
            (muzzle + V(4.6f, -0.6f, -3), 1.1f)
        );
        // A collar in the colour of the owner's side.
        model.Part();
        model.Limb(V(0, 7.6f, 5), V(0, 8.8f, 4.6f), 4.7f * bulk, 4.5f * bulk, Side);
    }
}
