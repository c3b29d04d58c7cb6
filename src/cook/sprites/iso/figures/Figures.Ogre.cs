/*
 * Draws the ogre from simple solids, posed by the motion it is given. Ogre sets the model's frame
 * for one body part after another: legs in the standing frame, trunk and arms in a bent frame at
 * the hips, and the head in a frame built on the trunk's. Each helper places its solids in
 * whatever frame is current, so the order of calls and frame changes decides where they land.
 * OgresArms picks the pose of the hands and passes the right one to Club.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    // Half the width, depth and height of the ogre's head, by which everything in its face is placed.
    private static readonly Vector3 Skull = V(5.6f, 5.4f, 5.6f);

    /// <summary>
    /// Fur serves both the kilt and the shoulder hide, Strap the belt and bracers, Horn the horns,
    /// tusks, buckle and shoulder spikes, so a change of tone shows in several places. C# fixes no
    /// order for static initializers between the files of a partial class, so these should not read
    /// fields set elsewhere.
    /// </summary>
    private static readonly SKColor Fur = Tones.Parse("#7d5030");
    private static readonly SKColor Strap = Tones.Parse("#4f3322");
    private static readonly SKColor Horn = Tones.Parse("#f6ead0");

    // An ogre: hunched, with a belly, long arms, tusks, a hide over one shoulder and a club full of spikes.
    private static void Ogre(Model model, Dress dress, Motion motion)
    {
        // Only the skin colour comes from the dress; the other colours are fixed or mixed from it.
        var skin = dress.Colour("skin", "#8fae7a");
        if (motion.Lies)
            model.Frame = Lying(motion) * model.Frame;
        // `stoop` is how far the ogre leans forward. It draws itself up for a blow, and throws all its weight into it.
        var blow = motion.Blow;
        // A negative blow means that none is being struck. As a blow goes from 0 to 1, the stoop
        // goes from -0.1, leaning back, to 0.32, leaning forward.
        var stoop =
            motion.Lies ? 0
            : blow < 0 ? 0.16f
            : motion.Cheers ? -0.05f
            : -0.1f + blow * 0.42f;
        var bob = motion.Bob;
        // The legs come before the frame is bent, so the feet stay on the ground while the trunk
        // leans above them.
        OgresLegs(model, motion, skin);

        var standing = model.Frame;
        // The leftmost matrix acts first: the trunk bends and sways about its own origin, and only
        // then is raised to the hips. The 10.5 matches the height at which OgresLegs starts the
        // thighs, so change both together.
        model.Frame =
            Matrix4x4.CreateRotationX(-stoop)
            * Matrix4x4.CreateRotationY(motion.Lean * Waddle)
            * Matrix4x4.CreateTranslation(0, 0, 10.5f + bob)
            * standing;
        OgresTrunk(model, skin);
        OgresArms(model, motion, skin);
        var trunk = model.Frame;
        // However its back is bent, the ogre looks at its enemy.
        model.Frame =
            Matrix4x4.CreateRotationX(stoop * 0.8f + 0.1f)
            * Matrix4x4.CreateRotationZ(-model.Glance * 0.5f)
            * Matrix4x4.CreateTranslation(0, 4, 16.6f)
            * trunk;
        OgresHead(model, skin, isAwake: !motion.Lies, roars: motion.Cheers || blow >= 0);
        model.Frame = standing;
    }

    private static void OgresLegs(Model model, Motion motion, SKColor skin)
    {
        foreach (var side in BothSides)
        {
            var phase = side < 0 ? 0 : 0.5f;
            // During a blow the left foot is 3 ahead and the right 3 behind. Otherwise the feet
            // swing with phases half a unit apart.
            var ahead = motion.Blow >= 0 ? -side * 3f : motion.Swing(phase) * 5;
            var rise = motion.Rise(phase) * 2.8f;
            var foot = V(side * 5.2f, ahead, 1.7f + rise);
            model.Part();
            model.Rope(
                skin,
                (V(side * 3.6f, 0, 10.5f), 3.4f),
                (V(side * 5.4f, ahead * 0.5f + 0.8f, 6 + rise), 3),
                (foot + V(0, -0.6f, 0.8f), 2.7f)
            );
            model.Part();
            model.Limb(foot + V(0, -1.2f, 0), foot + V(side * 0.5f, 2.4f, -0.3f), 2.4f, 2.3f, skin);
            foreach (var toe in new[] { -1.5f, 0.1f, 1.6f })
            {
                model.Part();
                // The middle toe reaches furthest, about 4.27 ahead of the foot's centre against
                // some 3.8 for the outer two, which rounds the front of the foot.
                model.Ball(foot + V(side * 0.5f + toe, 4.3f - MathF.Abs(toe) * 0.3f, -0.6f), 1.15f, skin);
            }
        }
    }

    // Adds the body from the hips, which are the origin here, to the shoulders.
    private static void OgresTrunk(Model model, SKColor skin)
    {
        // A kilt of hide with a torn hem.
        model.Part();
        model.Lathe(V(0, 0.3f, 2.6f), V(0, 0.3f, -3.4f), Fur, (0, 6.8f), (0.35f, 7.9f), (1, 8.5f), (0.95f, 0));
        // Twelve strips, 30 degrees apart, start at -2.6, above the kilt's lower end at -3.4, so
        // no gap shows. Even ones hang longer than odd ones, which makes the hem ragged.
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 12);
            model.Limb(
                V(sin * 7.8f, 0.3f + cos * 7.8f, -2.6f),
                V(sin * 8.3f, 0.3f + cos * 8.3f, i % 2 == 0 ? -5.4f : -4.2f),
                1.5f,
                0.4f,
                Fur
            );
        }
        // A paler belly that hangs over the belt, and above it a broad chest.
        var belly = skin.Mix(Tones.Parse("#e6dca0"), 0.42f);
        model.Part();
        model.Egg(V(0, 0.2f, 2.2f), V(7.5f, 7.2f, 1.7f), Strap);
        model.Part();
        model.Egg(V(0, 2.2f, 6.6f), V(7.8f, 7.4f, 6.2f), place => place.Y > 0.66f ? belly : skin);
        model.Part();
        model.Limb(V(-5.2f, -0.5f, 13.2f), V(5.2f, -0.5f, 13.2f), 5.4f, skin);
        // The belt's buckle is a skull.
        model.Part();
        // The belt reaches 7.4 forward (0.2 + 7.2), so the buckle is centred at 8.3 to stand clear
        // of it.
        model.Egg(V(0, 8.3f, 1.6f), V(2.1f, 1.2f, 1.9f), Horn);
        model.Limb(V(-0.8f, 8.7f, -0.2f), V(0.8f, 8.7f, -0.2f), 0.9f, Horn);
        foreach (var side in BothSides)
            model.Egg(V(side * 0.85f, 9.4f, 1.6f), V(0.5f, 0.4f, 0.6f), Dark);
    }

    private static void OgresArms(Model model, Motion motion, SKColor skin)
    {
        var blow = motion.Blow;
        // The club comes down from behind the ogre's head to its front.
        var angle = 2.2f - MathF.Max(0, blow) * 2.6f;
        // The walking pose, kept unless a case below replaces it. The hands swing in opposite
        // directions, the one with the club less. Lying is tested first, so it wins over cheering
        // and striking.
        var (hand, way) = (V(12.2f, 4 - motion.Swing() * 1.4f, 6.4f), Vector3.Normalize(V(0.34f, -0.1f, 1)));
        var other = V(-12.4f, 4.4f + motion.Swing() * 2.4f, 3.4f);
        if (motion.Lies)
            (hand, way, other) = (V(13, 0, 17), Vector3.Normalize(V(0.6f, 0.1f, 1)), V(-13, 0.4f, 12));
        else if (motion.Cheers)
        {
            hand = V(12, 2, 17 + 4 * motion.Joy);
            way = Vector3.Normalize(V(0.3f, 0, 1));
            other = V(-12, 3, 16 + 5 * motion.Joy);
        }
        else if (blow >= 0)
        {
            hand = V(9.6f, 3 + MathF.Cos(angle) * 7.5f, 14 + MathF.Sin(angle) * 8.5f);
            // Uses the same angle as the hand, so the club turns along with the arm's arc.
            way = Vector3.Normalize(V(0.12f, MathF.Cos(angle), MathF.Sin(angle)));
            other = V(-11.6f, 6 - blow * 5, 8);
        }
        Club(model, hand, way);
        foreach (var (side, end) in new[] { (1f, hand), (-1f, other) })
        {
            var shoulder = V(side * 8.4f, 0.2f, 13.6f);
            // The elbow is the midpoint pushed outwards, back and a little down. Nothing fixes the
            // arm's length, so a hand placed further away stretches the arm.
            var elbow = (shoulder + end) / 2 + V(side * 2.2f, -1.6f, -0.6f);
            var wrist = Vector3.Lerp(elbow, end, 0.72f);
            model.Part();
            model.Rope(skin, (shoulder, 4.2f), (elbow, 3.2f), (wrist, 3));
            model.Part();
            model.Limb(Vector3.Lerp(elbow, end, 0.42f), wrist, 3.3f, 3.2f, place => place.Y is > 0.4f and < 0.6f ? Gold : Strap);
            // A fist, with its knuckles in front.
            model.Part();
            model.Ball(end, 2.9f, skin);
            for (var finger = 0; finger < 3; finger++)
            {
                model.Part();
                model.Ball(end + V(side * (finger - 1) * 1.7f, 2, -0.4f + 0.3f * finger), 1.25f, skin);
            }
        }
        var pad = V(8.6f, -0.2f, 15);
        model.Part();
        model.Egg(pad, V(5.2f, 5.4f, 4.2f), Fur, new Vector4(0, 0, -1, 0.15f));
        // The tufts are rooted just inside the hide's rim, 4.6 against its half width of 5.2, and
        // end outside it, so they seem to grow from its edge.
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 9);
            model.Limb(pad + V(sin * 4.6f, cos * 4.8f, 0), pad + V(sin * 5.6f, cos * 5.8f, -2.4f), 1.5f, 0.3f, Fur);
        }
        foreach (var (x, y) in new[] { (-1.6f, 2.2f), (2.4f, 1.6f), (0.6f, -2.2f) })
        {
            model.Part();
            model.Limb(pad + V(x, y, 3), pad + V(x * 1.5f, y * 1.4f, 6.6f), 1.1f, 0.2f, Horn);
        }
    }

    private static void Club(Model model, Vector3 hand, Vector3 way)
    {
        // `way` must have length 1, as distances along the club are multiples of it. It must not
        // be parallel to (0, 1, 0.01), or the cross product is zero and normalizing it gives NaN.
        // The poses in OgresArms avoid this by always pointing the club somewhat to the right.
        var across = Vector3.Normalize(Vector3.Cross(way, V(0, 1, 0.01f)));
        var before = Vector3.Cross(across, way);
        model.Part();
        model.Rope(Wood, (hand - way * 4.6f, 1.5f), (hand + way * 4, 1.7f), (hand + way * 14, 4.1f), (hand + way * 18.5f, 3.9f));
        model.Part();
        model.Limb(hand + way * 10.6f, hand + way * 12, 3.9f, 4.1f, Iron);
        for (var i = 0; i < 10; i++)
        {
            // Two rings of five spikes, 72 degrees apart. The second is turned by 0.6 radians,
            // about 34 degrees, so its spikes fall between those of the first.
            var (sin, cos) = MathF.SinCos(i % 5 * MathF.Tau / 5 + (i < 5 ? 0 : 0.6f));
            var outward = across * sin + before * cos;
            var root = hand + way * (i < 5 ? 15 : 18.6f) + outward * 3.4f;
            model.Part();
            model.Limb(root, root + outward * 3.4f + way * (i < 5 ? 0 : 1), 1.15f, 0.2f, Steel);
        }
    }

    private static void OgresHead(Model model, SKColor skin, bool isAwake, bool roars)
    {
        // Finds the point on the front of the skull's ellipsoid at the given place, then moves it
        // forward by `before`. For example, On(2.4, 0.7) has a depth of about 4.83. Outside the
        // skull's outline, Max keeps the root from becoming NaN, and the depth is just `before`.
        Vector3 On(float right, float up, float before = 0) =>
            V(
                right,
                Skull.Y * MathF.Sqrt(MathF.Max(0, 1 - right * right / (Skull.X * Skull.X) - up * up / (Skull.Z * Skull.Z))) + before,
                up
            );
        foreach (var side in BothSides)
        {
            // Ears, with a ring in one of them, and horns.
            model.Part();
            model.Rope(skin, (V(side * 4.8f, -0.4f, 0.2f), 1.8f), (V(side * 8, -1, 1.4f), 1.5f), (V(side * 11, -1.8f, 3.4f), 0.3f));
            model.Part();
            model.Rope(
                Horn,
                (V(side * 3.4f, 0, 4), 1.8f),
                (V(side * 6.4f, 0.4f, 6), 1.6f),
                (V(side * 8, 1, 8.8f), 1.1f),
                (V(side * 7.4f, 1.8f, 12), 0.25f)
            );
        }
        model.Part();
        model.Ball(V(-8.6f, -0.4f, -0.6f), 1.2f, Gold);
        model.Part();
        model.Egg(default, Skull, skin);
        model.Part();
        model.Rope(Dark, (V(0, 2.4f, 5), 1.3f), (V(0, 0.4f, 7.4f), 1.7f), (V(0, -2.6f, 8.6f), 0.4f));
        model.Rope(Dark, (V(0, -1, 5.2f), 1.5f), (V(0, -3.6f, 6.6f), 1.5f), (V(0, -6.4f, 6.4f), 0.4f));
        // The jaw stands out from the face. Its tusks reach up to the cheeks.
        var jaw = roars ? -5 : -3.8f;
        model.Part();
        model.Egg(V(0, 1.5f, jaw), V(6.3f, 5.8f, 3.3f), skin);
        model.Part();
        // The mouth and tusks are placed from the jaw, so a roar lowers all of them by 1.2.
        var mouth = jaw + 1.5f;
        if (roars)
            model.Egg(V(0, 6, mouth + 0.4f), V(3.9f, 1.4f, 1.9f), Tones.Parse("#5c2430"));
        else
            model.Limb(V(-3.6f, 6.2f, mouth), V(3.6f, 6.2f, mouth), 0.5f, Tones.Parse("#5c2430"));
        foreach (var side in BothSides)
        {
            model.Part();
            model.Rope(
                Horn,
                (V(side * 3.9f, 5.6f, mouth - 0.8f), 1),
                (V(side * 4.9f, 6.2f, mouth + 1.2f), 0.85f),
                (V(side * 5, 6, mouth + 3), 0.2f)
            );
        }
        // Small eyes below one heavy brow.
        foreach (var side in BothSides)
        {
            if (isAwake)
            {
                model.Part();
                model.Egg(On(side * 2.4f, 0.7f), V(1.75f, 0.8f, 1.4f), Tones.Parse("#ffe27a"));
                // The pupil sits nearer the nose than the eye does, and 0.6 further forward, or
                // the eyeball would hide it.
                model.Egg(On(side * 2.1f, 0.6f, 0.6f), V(0.6f, 0.4f, 0.8f), Dark);
            }
            else
                model.Limb(On(side * 1.2f, 0.6f, 0.2f), On(side * 3.6f, 0.8f, 0.2f), 0.35f, Dark);
            model.Part();
            // The brow's inner end is lower than its outer one, 1.7 against 3, which gives a
            // scowl.
            model.Limb(On(side * 0.6f, 1.7f, 0.6f), On(side * 4.2f, 3, 0.2f), 1.15f, 1, skin.Times(0.86f));
            model.Limb(On(side * 1.3f, 2.1f, 1.5f), On(side * 3.9f, 3.3f, 0.9f), 0.55f, Dark);
        }
        model.Part();
        model.Limb(On(0, 0.8f, 0.4f), On(0, -0.9f, 1.4f), 0.9f, 1.5f, skin.Mix(Tones.Parse("#c9a060"), 0.3f));
    }
}
