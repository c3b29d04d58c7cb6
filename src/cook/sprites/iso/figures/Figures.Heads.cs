/*
 * Builds a figure's head from solids around the origin: skin, ears, face, beard, veil and
 * headgear. Head reads the choices from the Dress and adds the pieces in turn, placing the
 * features with OnFace, and ends with Hat, which also supplies the hair. Hat combines a few shared
 * pieces, such as Shell for a cut-off cap, Band for the ring on its edge, Helmet, Crest and Horns,
 * and passes names it does not know to CommandersHat. X runs across the face, positive Y to the
 * front and Z upwards, so a caller must have the model's frame at the middle of the head.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    // The radius of a head, in units. Its middle is the origin for everything on it.
    private const float HeadRadius = 6;

    /// <summary>
    /// Solves the head's egg for its depth: the root gives the front of a sphere of radius 6, and
    /// 0.97 matches the flattening in Head. For right = 3 and up = 0 this is sqrt(27) * 0.97, about
    /// 5.04. A point beyond the head's outline would give a negative root, so it is held at 0 and
    /// lands in the plane through the middle.
    /// </summary>
    private static Vector3 OnFace(float right, float up) =>
        V(right, MathF.Sqrt(MathF.Max(0, HeadRadius * HeadRadius - right * right - up * up)) * 0.97f, up);

    /// <summary>
    /// Closed eyes take precedence over the detailed ones for a near view. Nose and Eye start no
    /// part of their own, so their shapes belong to the part begun here, while the beard, the veil
    /// and the hat each begin new ones.
    /// </summary>
    private static void Head(Model model, Dress dress, SKColor skin, bool hasClosedEyes, bool shouts)
    {
        var hair = dress.Colour("hair", "#5a4030");
        model.Part(0.88f);
        model.Egg(default, V(HeadRadius, HeadRadius * 0.97f, HeadRadius), skin);
        foreach (var side in BothSides)
            model.Egg(V(side * HeadRadius, -0.3f, -0.4f), V(1, 1.2f, 1.5f), skin);
        var isFirm = dress.Text("look", "plain") == "firm";
        var isNear = dress.Has("near");
        if (isNear)
            Nose(model, skin);
        foreach (var side in BothSides)
        {
            if (hasClosedEyes)
                model.Limb(OnFace(side * 1.3f, -0.5f), OnFace(side * 3.5f, -0.3f), 0.42f, Dark);
            else if (isNear)
                Eye(model, side, isFirm);
            else
            {
                model.Egg(OnFace(side * 2.35f, -0.2f), V(1.08f, 0.55f, isFirm ? 1.25f : 1.5f), Dark);
                // The shift of -0.35 is not multiplied by `side`, so both glints lie towards the
                // same side, as under one light. The extra 0.4 in depth brings the glint out in
                // front of the dark egg, which would otherwise hide it.
                model.Egg(OnFace(side * 2.35f - 0.35f, 0.45f) + V(0, 0.4f, 0), V(0.42f, 0.3f, 0.5f), White);
            }
            model.Egg(OnFace(side * 3.9f, -2.3f), V(1.15f, 0.4f, 0.9f), skin.Mix(Tones.Parse("#ee6a58"), 0.42f));
            // Brows are left out for a plain look from afar. A firm look lowers only their inner
            // ends, from 2.4 to 1.75, while the outer ends stay at 2.6, so the brows slope down to
            // the nose.
            if (isFirm || isNear)
                model.Limb(
                    OnFace(side * 1.1f, isFirm ? 1.75f : 2.4f) + V(0, 0.1f, 0),
                    OnFace(side * 3.4f, 2.6f) + V(0, 0.1f, 0),
                    0.5f,
                    hair.Times(0.8f)
                );
        }
        if (shouts)
            model.Egg(OnFace(0, -3.2f), V(1.5f, 0.6f, 1.35f), Tones.Parse("#7a2f30"));
        else
            model.Limb(OnFace(-0.9f, -3), OnFace(0.9f, -3), 0.33f, Tones.Parse("#8a3f38"));
        Beard(model, dress.Text("beard", "none"), hair);
        if (dress.Has("veil"))
        {
            model.Part();
            // The veil is slightly larger than the head and keeps only its lower part. Its upper
            // edge rises towards the front, from about 3.1 units below the middle at the back to
            // about 0.2 below it at the face, so it hides the mouth.
            model.Egg(default, V(6.4f, 6.3f, 6.3f), dress.Colour("veil", Bone), new Vector4(0, -0.25f, 1, -0.28f));
        }
        // This call is needed for a bare head as well, because the hat "none" is what adds the
        // hair.
        Hat(model, dress, dress.Text("hat", "none"), hair);
    }

    // Adds an eye like those on the commanders' portraits, for a figure that is seen from near.
    private static void Eye(Model model, float side, bool isFirm)
    {
        // This height also places the lid below, so a narrower eye gets a lower lid: its middle is
        // at 1.3 for an open eye and at 0.95 for a firm one.
        var tall = isFirm ? 1.05f : 1.4f;
        model.Egg(OnFace(side * 2.35f, -0.2f), V(1.5f, 0.5f, tall), White);
        // White, iris, pupil and glint are stacked by growing offsets in depth: 0, 0.3, 0.55 and
        // 0.85. Each must stand out further than the one before, or it would vanish inside it. The
        // iris is never taller than the white, hence the minimum.
        model.Egg(OnFace(side * 2.2f, -0.25f) + V(0, 0.3f, 0), V(0.9f, 0.45f, MathF.Min(tall, 1.15f)), Tones.Parse("#5a3820"));
        model.Egg(OnFace(side * 2.2f, -0.25f) + V(0, 0.55f, 0), V(0.5f, 0.4f, 0.65f), Dark);
        model.Egg(OnFace(side * 2.2f - 0.35f, 0.25f) + V(0, 0.85f, 0), V(0.32f, 0.25f, 0.36f), White);
        model.Rope(
            Dark,
            (OnFace(side * 0.9f, tall - 0.9f) + V(0, 0.2f, 0), 0.25f),
            (OnFace(side * 2.3f, tall - 0.1f) + V(0, 0.2f, 0), 0.36f),
            (OnFace(side * 3.9f, tall - 0.8f) + V(0, 0.2f, 0), 0.3f)
        );
    }

    private static void Nose(Model model, SKColor skin)
    {
        // The limb widens downwards and its lower end stands 0.7 in front of the face, which gives
        // the nose its profile. The darker egg beneath it shades the underside.
        model.Limb(OnFace(0, 0.6f), OnFace(0, -1.3f) + V(0, 0.7f, 0), 0.45f, 0.85f, skin);
        model.Egg(OnFace(0, -2) + V(0, 0.2f, 0), V(0.9f, 0.5f, 0.35f), skin.Times(0.72f));
    }

    /// <summary>
    /// Only "none" adds nothing. "moustache" and "long" have shapes of their own and return early;
    /// any other text gives the full beard, and "braid" adds a plait with a gold ring to it. An
    /// unknown kind therefore does not throw, unlike an unknown hat.
    /// </summary>
    private static void Beard(Model model, string kind, SKColor hair)
    {
        if (kind == "none")
            return;
        model.Part();
        if (kind is "moustache" or "long")
            foreach (var side in BothSides)
                model.Rope(
                    hair,
                    (OnFace(0, -1.9f), 0.8f),
                    (OnFace(side * 2.2f, -2.3f) + V(0, 0.4f, 0), 0.9f),
                    (OnFace(side * 3.2f, -4.2f) + V(0, 0.6f, 0), 0.4f)
                );
        if (kind == "moustache")
        {
            model.Limb(V(0, 4.2f, -4.8f), V(0, 4.6f, -7.4f), 1.1f, 0.4f, hair);
            return;
        }
        if (kind == "long")
        {
            model.Rope(hair, (V(0, 3.8f, -4.4f), 2.2f), (V(0, 5.2f, -8), 1.7f), (V(0, 5.6f, -13.5f), 0.5f));
            return;
        }
        // The last argument cuts off the top of the egg along a slanted plane. The beard's edge
        // falls from about the middle of the head at the back to about 2.5 units below it in
        // front, which leaves the eyes free.
        model.Egg(V(0, 1.1f, -2.4f), V(5.5f, 5.4f, 4.7f), hair, new Vector4(0, 0.3f, 1, 0.28f));
        if (kind == "braid")
        {
            model.Rope(hair, (V(0, 4.4f, -5.6f), 2.9f), (V(0, 5.6f, -9.5f), 1.7f), (V(0, 5.8f, -12), 0.8f));
            model.Part();
            model.Egg(V(0, 5.6f, -9.6f), V(2, 2, 0.8f), Gold);
        }
    }

    // Adds a cap around the head. It ends at the height `end`, which is higher in front by `tilt`. Both are fractions of `radius`.
    private static void Shell(Model model, Func<Vector3, SKColor> colour, float radius, float end, float tilt)
    {
        model.Part();
        // The plane is given in fractions of the egg's radii. What stays is the part where Z is at
        // least `end` + `tilt` * Y. With `end` = -0.12 and `tilt` = 1, as for plain hair, the edge
        // crosses the forehead at 0.64 of the radius above the middle and the neck at 0.76 below
        // it.
        model.Egg(default, V(radius, radius * 0.97f, radius), colour, new Vector4(0, tilt, -1, -end));
    }

    private static void Shell(Model model, SKColor colour, float radius, float end, float tilt) =>
        Shell(model, _ => colour, radius, end, tilt);

    // Adds a ring around the edge of a cap that has the same `radius`, `end` and `tilt`.
    private static void Band(Model model, SKColor colour, float radius, float end, float tilt, float wide, float strong = 0.5f)
    {
        // The ring must lie in the plane that cuts the cap, so its axis is that plane's normal.
        // `up` is the plane's distance from the middle along this axis, hence the division by the
        // normal's length.
        var axis = Vector3.Normalize(V(0, -tilt, 1));
        var up = end / MathF.Sqrt(1 + tilt * tilt) * radius;
        // This is the radius of the circle in which the plane cuts the sphere. For a helmet (6.9,
        // 0.26, 0.28) `up` is about 1.73 and `around` about 6.68. The lower limit of 1 keeps the
        // root valid when the edge is close to the top.
        var around = MathF.Sqrt(MathF.Max(1, radius * radius - up * up));
        model.Part();
        // The ring's two rims lie 0.6 inside the cap's surface so that no gap shows, and its
        // middle stands out by `strong`.
        model.Lathe(
            axis * (up + wide / 2),
            axis * (up - wide / 2),
            colour,
            (0, around - 0.6f),
            (0.15f, around + strong),
            (0.85f, around + strong),
            (1, around - 0.6f)
        );
    }

    /// <summary>
    /// Several hats first add a Shell of hair that shows beneath them. `dress` is read only for the
    /// colour of the hood's edge. Fur and pelt take the colour of the hair as well.
    /// </summary>
    private static void Hat(Model model, Dress dress, string hat, SKColor hair)
    {
        switch (hat)
        {
            case "none":
                Shell(model, hair, 6.5f, -0.12f, 1);
                break;
            case "bun":
                Shell(model, hair, 6.6f, -0.25f, 0.9f);
                model.Part();
                model.Ball(V(0, -5.4f, 4.6f), 2.6f, hair);
                break;
            case "hood":
                Shell(model, hair, 6.3f, 0.42f, 0.1f);
                model.Part();
                // The plane removes the front of the egg to free the face. The test for the edge
                // comes first, so the trim also wins over the dark seam that runs along the
                // middle.
                model.Egg(
                    V(0, -0.5f, 0.2f),
                    V(7.2f, 7, 7.2f),
                    place =>
                        place.Y > 0.3f ? dress.Colour("edge", Side)
                        : MathF.Abs(place.X) < 0.09f || place.Z < -0.42f ? Side.Times(0.72f)
                        : Side,
                    new Vector4(0, 1, -0.35f, 0.34f)
                );
                model.Rope(Side, (V(0, -1.6f, 3), 5.4f), (V(0, -4.6f, 7.2f), 3.2f), (V(0, -9, 9.6f), 0.9f));
                break;
            case "cap":
                // A pointed cap with a feather, and a brim that is longer in front.
                Shell(model, hair, 6.4f, -0.1f, 0.55f);
                model.Part();
                model.Egg(V(0, 1.6f, 2.6f), V(7, 8.6f, 1.2f), Side.Times(0.78f));
                model.Part();
                model.Rope(Side, (V(0, -0.4f, 3), 6), (V(0, -1.6f, 6.6f), 4.2f), (V(0, -5.6f, 10.6f), 1.4f));
                model.Part();
                model.Rope(Bone, (V(5.4f, 2, 4.4f), 0.9f), (V(7.2f, -2.6f, 9.6f), 1.6f), (V(6.8f, -7.4f, 13), 0.4f));
                break;
            case "helm":
                // A pointed helmet with a horse's tail.
                Shell(model, hair, 6.4f, -0.1f, 0.55f);
                Helmet(model, Steel, Gold);
                model.Part();
                model.Limb(V(0, 0, 4.4f), V(0, -0.4f, 10.6f), 4.6f, 0.9f, Steel);
                model.Part();
                model.Rope(
                    Side,
                    (V(0, -0.4f, 10.8f), 1.2f),
                    (V(0, -3.6f, 13), 1.6f),
                    (V(0, -8, 10.6f), 2),
                    (V(0, -10, 4.4f), 1.7f),
                    (V(0, -10, -0.5f), 0.4f)
                );
                break;
            case "crest" or "crown":
                Shell(model, hair, 6.4f, -0.1f, 0.55f);
                // A crown is the crested helmet with its two metals exchanged.
                Helmet(model, hat == "crown" ? Gold : Steel, hat == "crown" ? Steel : Gold);
                Crest(model, Side, 1.12f);
                break;
            case "horns":
                Helmet(model, Iron, Leather);
                Horns(model, Bone, 1);
                break;
            case "straw":
                model.Part();
                // Two entries at the start, with radii 5 and 9.8, form the flat underside of the
                // brim. The profile then draws in to 6 and closes at the top.
                model.Lathe(
                    V(0, -0.4f, 2.4f),
                    V(0, -1, 8.6f),
                    Tones.Parse("#ecca7e"),
                    (0, 5),
                    (0, 9.8f),
                    (0.12f, 9.6f),
                    (0.3f, 6),
                    (0.8f, 4),
                    (1, 0)
                );
                // No cap belongs to this ring; its numbers place it where the brim meets the
                // crown. It lies at a height of about 3.5 with an outer radius of about 6.1, close
                // to the crown's 6.
                Band(model, Tones.Parse("#c8593c"), 6.3f, 0.56f, 0.1f, 1.5f, 0.9f);
                break;
            case "scarf":
                Shell(model, Side, 6.7f, 0.1f, 0.5f);
                model.Part();
                model.Limb(V(0, -5.8f, 0), V(1.5f, -9, -4.5f), 1.8f, 0.8f, Side);
                break;
            case "turban":
                Turban(model, Bone, Side);
                break;
            case "headcloth":
                model.Part();
                model.Egg(V(0, -0.4f, 0), V(7, 6.9f, 7), Side, new Vector4(0, 1, -0.55f, 0.2f));
                model.Limb(V(0, -4.6f, -2), V(0, -5.4f, -8.5f), 3.6f, 3, Side);
                Band(model, Dark, 7, 0.5f, 0.25f, 1.3f);
                break;
            case "fur":
                Shell(model, hair, 7, 0.1f, 0.62f);
                model.Part();
                // Nine tufts follow an arc of about 96 degrees to each side of the front, so they
                // run past the ears. The cosine lifts them from 1.2 at the ends to 3.3 over the
                // forehead.
                for (var i = -4; i <= 4; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * 0.42f);
                    model.Ball(V(sin * 6.3f, cos * 6, 1.4f + cos * 1.9f), 1.9f, hair.Mix(SKColors.White, 0.45f));
                }
                break;
            case "pelt":
                // A beast's head, worn over the figure's own.
                Shell(model, hair, 7.2f, -0.2f, 0.75f);
                model.Limb(V(0, 2.4f, 6), V(0, 8.4f, 4.4f), 3, 1.9f, hair);
                model.Part();
                model.Ball(V(0, 9.8f, 4.6f), 1.2f, Dark);
                foreach (var side in BothSides)
                {
                    model.Part();
                    model.Limb(V(side * 3.6f, -1, 5.6f), V(side * 4.8f, -1.6f, 9.4f), 1.9f, 0.6f, hair.Times(0.85f));
                    model.Egg(V(side * 1.9f, 5.4f, 7.4f), V(0.7f, 0.6f, 0.7f), Gold);
                }
                break;
            case "tusks":
                Helmet(model, Tones.Parse("#8a7866"), Gold);
                Horns(model, Bone, 1.35f);
                break;
            case "jackal":
                Jackal(model);
                break;
            case "icicles":
                Helmet(model, Tones.Parse("#8fb6d8"), Tones.Parse("#5f86ad"));
                // The squares of `i` shorten the outer icicles: the middle one ends at height
                // 13.6, the outer ones at 9.2.
                for (var i = -2; i <= 2; i++)
                {
                    model.Part();
                    model.Limb(
                        V(i * 2.6f, 1.2f, 5 - i * i * 0.4f),
                        V(i * 4.2f, 0.6f, 13.6f - i * i * 1.1f),
                        1.6f,
                        0.3f,
                        Tones.Parse("#e2f4ff")
                    );
                }
                break;
            default:
                // The call both tests the name and adds the hat. Only a name that neither switch
                // knows ends in the exception.
                if (!CommandersHat(model, hat, hair))
                    throw new FormatException($"there is no hat '{hat}'");
                break;
        }
    }

    private static void Helmet(Model model, SKColor metal, SKColor band)
    {
        // Shell and Band need the same radius, end and tilt, or the ring would leave the edge of
        // the metal.
        Shell(model, metal, 6.9f, 0.26f, 0.28f);
        Band(model, band, 6.9f, 0.26f, 0.28f, 1.7f);
    }

    // Adds a comb of hair from the forehead to the neck.
    private static void Crest(Model model, SKColor colour, float high = 1)
    {
        model.Part();
        // The angle is measured from straight up, positive to the front. Nine steps of 0.36 lead
        // from 0.95 before the top to -2.29 behind it, low at the neck. Each limb starts where the
        // last one ended, so the comb has no gaps.
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(0.95f - i * 0.36f);
            var (next, along) = MathF.SinCos(0.95f - (i + 1) * 0.36f);
            var reach = 8.4f + high * 0.9f;
            model.Limb(V(0, sin * reach, cos * reach), V(0, next * reach, along * reach), 1.8f * high, 1.8f * high, colour);
        }
    }

    private static void Horns(Model model, SKColor colour, float size)
    {
        foreach (var side in BothSides)
        {
            model.Part();
            // The root keeps its place on the helmet whatever the size, while its thickness and
            // the other points grow. For a size of 1 the tip is 11.8 out and 10.5 up; for 1.35 it
            // is about 13.8 out and 12.4 up.
            model.Rope(
                colour,
                (V(side * 5.8f, 0, 3), 1.9f * size),
                (V(side * (6 + 4 * size), 0.4f, 3.6f + size), 1.6f * size),
                (V(side * (6.2f + 5.6f * size), 0.8f, 5 + 5.5f * size), 0.4f * size)
            );
        }
    }

    private static void Turban(Model model, SKColor cloth, SKColor fold)
    {
        model.Part();
        // The dark folds are slanted stripes, because X adds to the height before the remainder is
        // taken. In C# the remainder of a negative number is negative, so 10 is added to keep the
        // value above zero across the whole egg.
        model.Egg(
            V(0, -0.3f, 3.9f),
            V(7.9f, 7.6f, 4.9f),
            place => MathF.Abs(((place.Z + place.X * 0.7f) * 1.7f + 10) % 1 - 0.5f) < 0.09f ? cloth.Times(0.7f) : cloth
        );
        model.Limb(V(-3, -6.4f, 2), V(-3.6f, -7.4f, -5), 1.8f, 1.2f, cloth);
        model.Part();
        model.Egg(V(0, 7, 4.4f), V(1.5f, 0.9f, 1.6f), fold);
    }

    private static void Jackal(Model model)
    {
        var dark = Tones.Parse("#39424f");
        Shell(model, dark, 7, -0.4f, 0.7f);
        model.Part();
        model.Limb(V(0, 4, 3.4f), V(0, 10.6f, 0.6f), 3.2f, 1.7f, dark);
        model.Part();
        model.Ball(V(0, 12, 0.8f), 1.2f, Tones.Outline);
        foreach (var side in BothSides)
        {
            model.Part();
            model.Limb(V(side * 3.6f, -0.6f, 4.6f), V(side * 5, -1, 14.5f), 2.2f, 0.6f, dark);
            model.Part();
            model.Limb(V(side * 3.9f, 0.9f, 6.6f), V(side * 4.7f, 0.3f, 11.6f), 1, 0.4f, Gold);
            model.Part();
            // The stripes repeat whenever `place.Y` grows by a quarter: gold for the first half,
            // blue for the second.
            model.Limb(
                V(side * 6.2f, 0.6f, -1),
                V(side * 6.6f, 1.6f, -8.5f),
                2,
                2.3f,
                place => place.Y * 4 % 1 < 0.5f ? Gold : Tones.Parse("#2f6fb0")
            );
            model.Part();
            model.Egg(V(side * 2.4f, 6.7f, 3.4f), V(1.1f, 0.7f, 0.8f), Tones.Parse("#ffd23c"));
        }
    }

    // Adds what one of the player's commanders wears on the head, as on the portrait. Returns false when `hat` is none of these.
    private static bool CommandersHat(Model model, string hat, SKColor hair)
    {
        // Names are compared before anything is added, so after a false result the model is
        // unchanged and the caller can report the name.
        switch (hat)
        {
            case "ranger":
                Shell(model, hair, 6.7f, -0.12f, 1);
                model.Rope(hair, (V(0, -5.6f, 3.4f), 2.1f), (V(1.6f, -9.6f, 2), 2.3f), (V(2.4f, -11, -4), 0.7f));
                // The band shares the radius of the hair but not its edge: with 0.36 it runs
                // around the forehead, about 2.4 units above the middle.
                Band(model, Tones.Parse("#3fc08a"), 6.7f, 0.36f, 0.12f, 1.7f);
                model.Part();
                model.Limb(V(0, -6.8f, 2.6f), V(-3.4f, -9.4f, 0.4f), 1, 1.3f, Tones.Parse("#3fc08a"));
                break;
            case "hoplite":
                // The helmet's cheeks reach down to the beard, and leave the eyes and the mouth free.
                var gold = Tones.Parse("#f2b632");
                model.Part();
                model.Egg(V(0, 0, 0.2f), V(7, 6.9f, 7.2f), gold, new Vector4(0, 1, -0.55f, 0.42f));
                foreach (var side in BothSides)
                    model.Rope(gold, (V(side * 5.4f, 3.6f, 1), 1.5f), (V(side * 5, 4, -3.4f), 1.5f), (V(side * 3.6f, 4.9f, -6), 0.7f));
                model.Limb(V(0, 6.4f, 3.2f), V(0, 6.7f, -0.6f), 1, 0.5f, gold);
                Crest(model, Tones.Parse("#ea5447"), 1.25f);
                break;
            case "viking":
                Shell(model, Steel, 6.9f, 0.26f, 0.2f);
                model.Part();
                // These five limbs form a rib from front to back. `next` is the angle of the
                // following step (1.1 - 0.5 = 0.6), so the pieces join, and the ring added
                // afterwards covers both ends.
                for (var i = 0; i < 5; i++)
                {
                    var (sin, cos) = MathF.SinCos(1.1f - i * 0.5f);
                    var (next, along) = MathF.SinCos(0.6f - i * 0.5f);
                    model.Limb(V(0, sin * 6.9f, cos * 6.9f), V(0, next * 6.9f, along * 6.9f), 0.85f, Gold);
                }
                Band(model, Gold, 6.9f, 0.26f, 0.2f, 1.9f);
                Horns(model, Bone, 1.15f);
                break;
            case "admiral":
                var navy = Tones.Parse("#33436b");
                foreach (var side in BothSides)
                {
                    model.Part();
                    model.Egg(V(side * 6.3f, -0.4f, -2), V(1, 2.6f, 4.4f), Tones.Parse("#ea5447"));
                }
                Shell(model, navy, 7, 0.44f, 0.12f);
                model.Part();
                // The profile widens to the brim's rim at 8.6 and then turns back to 5.8 at 0.85,
                // which gives the brim an underside.
                model.Lathe(
                    V(0, -0.4f, 4.6f),
                    V(0, -0.2f, 3),
                    place => place.Y > 0.45f ? Gold : navy,
                    (0, 5.8f),
                    (0.3f, 6.6f),
                    (1, 8.6f),
                    (0.85f, 5.8f)
                );
                model.Part();
                model.Egg(V(0, 5.6f, 5.8f), V(1.6f, 0.9f, 1.6f), Gold);
                model.Part();
                model.Limb(V(0, 0, 6.8f), V(0, -0.4f, 10.5f), 0.9f, 0.7f, Dark);
                model.Part();
                model.Rope(Tones.Parse("#ea5447"), (V(0, -0.4f, 10.6f), 1.3f), (V(0, -4.4f, 11.6f), 1.8f), (V(0, -8.4f, 9), 0.5f));
                break;
            case "kabuto":
                var indigo = Tones.Parse("#4c5fa3");
                model.Part();
                // The top of the neck guard, at 2.1 with a radius of 6.6, is tucked under the cap
                // of radius 7.1, so no gap opens between them.
                model.Sheet(Fringe(2.1f, 6.6f, -5.5f, 10.4f, 0.95f), place => place.Y * 3 % 1 < 0.2f ? Gold : indigo);
                Shell(model, indigo, 7.1f, 0.24f, 0.15f);
                Band(model, Tones.Parse("#33427a"), 7.1f, 0.24f, 0.15f, 1.6f, 0.9f);
                model.Part();
                foreach (var side in BothSides)
                    model.Rope(
                        Gold,
                        (V(0, 7.4f, 4.4f), 1.5f),
                        (V(side * 3.8f, 7, 6.2f), 1.25f),
                        (V(side * 6, 6, 9.6f), 1),
                        (V(side * 6.2f, 5.4f, 13.4f), 0.25f)
                    );
                model.Part();
                // This disc-like egg sits in front of the point where the two golden horns start,
                // and covers their joint.
                model.Egg(V(0, 8.2f, 4.2f), V(1.7f, 0.9f, 1.7f), Tones.Parse("#ea5447"));
                break;
            case "sage":
                Shell(model, hair, 6.6f, -0.1f, 0.85f);
                Band(model, Gold, 6.6f, 0.5f, 0.18f, 1.8f);
                model.Part();
                // The last entry goes back to 0.9 with a radius of 0, which closes the top
                // slightly below its rim.
                model.Lathe(V(0, -0.6f, 5.8f), V(0, -0.8f, 11), Gold, (0, 3), (1, 3.9f), (0.9f, 0));
                model.Part();
                model.Ball(V(0, -0.6f, 12), 2, Tones.Parse("#ea5447"));
                model.Part();
                model.Egg(V(0, 5.2f, 5.4f), V(1.3f, 0.8f, 1.3f), Tones.Parse("#ea5447"));
                break;
            case "nemes":
                var (yellow, blue) = (Tones.Parse("#f7c23a"), Tones.Parse("#2c6cb4"));
                model.Part();
                model.Sheet(Fringe(4.6f, 6.9f, -8.6f, 9.2f, 0.86f), place => place.Y * 5 % 1 < 0.42f ? blue : yellow);
                model.Part();
                // The stripes fan out by angle around the head. At the middle of the front the
                // angle is 0, so the remainder of 20.5 is 0.5 and a blue stripe lies exactly
                // there, with the others mirrored around it. The 20 keeps the remainder positive,
                // since the angle's share reaches only about -6.9.
                model.Egg(
                    default,
                    V(7.2f, 7, 7.1f),
                    place => MathF.Abs(((MathF.Atan2(place.X, place.Z + 0.2f) * 2.2f + 20.5f) % 1) - 0.5f) < 0.2f ? blue : yellow,
                    new Vector4(0, 0.5f, -1, -0.22f)
                );
                // The band has its own slope. In front it meets the cloth's edge, and towards the
                // back it runs higher than that edge.
                Band(model, Tones.Parse("#fbe39a"), 7.2f, 0.32f, 0.36f, 1.3f);
                model.Part();
                model.Limb(V(0, 7.1f, 4), V(0, 7.6f, 8.4f), 1.3f, 0.9f, Tones.Parse("#2fae9f"));
                break;
            case "maharaja":
                Turban(model, Tones.Parse("#fbf4e2"), Tones.Parse("#ea4a44"));
                model.Part();
                model.Rope(Tones.Parse("#3fae5f"), (V(0, 6.8f, 6.4f), 1), (V(0, 6.2f, 10), 1.9f), (V(0, 4.6f, 13.6f), 0.4f));
                break;
            default:
                return false;
        }
        return true;
    }

    // Returns a cloth that hangs from a hat around the neck and cheeks, and is open in front of the face. It reaches from the height `top`
    // down to `bottom`, with the radii `above` and `below` there. `open` is half the angle of the opening, in radians.
    private static Vector3[][] Fringe(float top, float above, float bottom, float below, float open)
    {
        // Five steps need six rows of points and fourteen need fifteen, hence the + 1 in the
        // arrays and the loops that include the last index.
        const int Rows = 5;
        const int Columns = 14;
        var rows = new Vector3[Rows + 1][];
        for (var y = 0; y <= Rows; y++)
        {
            rows[y] = new Vector3[Columns + 1];
            var down = y / (float)Rows;
            var radius = above + (below - above) * down;
            for (var x = 0; x <= Columns; x++)
            {
                // The columns run from one cheek around the back of the head to the other.
                var (sin, cos) = MathF.SinCos(open + x / (float)Columns * (MathF.Tau - 2 * open));
                // Height and radius change evenly from row to row. For the values 2.1, 6.6, -5.5
                // and 10.4 the second row is at height 0.58 with a radius of 7.36. The factor 0.9
                // makes the cloth narrower from front to back than across.
                rows[y][x] = V(sin * radius, cos * radius * 0.9f, top + (bottom - top) * down);
            }
        }
        return rows;
    }
}
