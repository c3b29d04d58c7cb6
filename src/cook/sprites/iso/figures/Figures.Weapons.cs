/*
 * Adds a figure's weapon, shield and banner to its model, and works out where its hands must be to
 * hold them. Hands first chooses a pose from the motion: at rest, striking or cheering. Its switch
 * then draws the weapon along `way`, the direction of the shaft or blade, and `back`, which is
 * square to it. Staff and Bow choose poses of their own, so the hands they return replace the
 * first choice. Shield is not called from Hands but takes a hand's place as an argument, and Cloth
 * asks IsOnEmblem for the colour of each point.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    // Adds what the figure holds, and returns the places of both hands.
    private static (Vector3 Right, Vector3 Left) Hands(Model model, Dress dress, Motion motion, float lean, float bob, bool isTurned)
    {
        // A figure that trudges carries nothing, whatever its dress says. For the others, a name
        // that the switch below does not know ends in an exception.
        var weapon = motion.Trudges ? "none" : dress.Text("weapon", "none");
        // How much larger than life the weapon is. A kind of soldier is recognised by it.
        var heft = dress.Number("heft", 1);
        // Below 0, no blow is under way. From 0 on, it is how far the blow has gone.
        var blow = motion.Blow;
        // A blow goes from behind the shoulder over the head to the front.
        var angle = blow < 0 ? 2.25f : 2.3f - blow * 2.5f;
        // In a blow the hand runs on an arc of radius 5 about a point at height 16. At blow 0 the
        // angle is 2.3, so the hand is 3.3 behind that point and 3.7 above it; at blow 1 the angle
        // is -0.2, and it is 4.9 ahead and 1 below.
        var hand =
            blow < 0
                ? V(7.8f, 2.6f - motion.Swing() * 1.2f, 11.6f + bob)
                : V(6.6f, 2 + lean + MathF.Cos(angle) * 5, 16 + MathF.Sin(angle) * 5);
        // At rest the weapon is shouldered, so that it hides no face.
        var way = Vector3.Normalize(V(blow < 0 ? 0.25f : 0.08f, MathF.Cos(angle), MathF.Sin(angle)));
        // The swing has the opposite sign to that of the right hand, so the arms move in turn.
        var left = V(-7, 1.8f + motion.Swing() * 2.4f, 10.6f + bob);
        if (dress.Text("shield", "none") != "none")
            left = V(-6.4f, 4.4f, 12.2f + bob);
        // A figure that cheers holds its weapon up beside its head, where it hides no face.
        if (motion.Cheers)
        {
            // Sideways is measured across the view here, not across the figure, so the raised
            // hands stay clear of the head whichever way the figure looks.
            var aside = -model.Broadside.Across;
            hand = aside * (9 - motion.Joy) + V(0, 0, 19 + 5 * motion.Joy);
            way = Vector3.Normalize(aside * (0.5f - 0.45f * motion.Joy) + V(0, 0, 1));
            left = -aside * 8.6f + V(0, 0, dress.Text("shield", "none") == "none" ? 18 + 6 * motion.Joy : 13 + 2 * motion.Joy);
        }
        // Square to `way`: the products -y * z and z * y cancel out. In a blow it points away from
        // the swing, so whatever lies at minus `back` strikes first. The cross product cannot be
        // zero, because the `way` of a figure that cheers points upwards and the other vector is
        // level.
        var back = motion.Cheers ? Vector3.Normalize(Vector3.Cross(way, V(0.3f, 1, 0))) : V(0, -way.Z, way.Y);
        switch (weapon)
        {
            case "sword" when heft > 1 && blow < 0:
                // A large sword is held upright in front of the shoulder, so that all of it is seen.
                hand = V(7.6f, 6.8f, 12 + bob);
                way = Vector3.Normalize(V(0.16f, 0.2f, 1));
                // `back` was worked out from the old `way`, so it is worked out again here. With
                // the old one, the guard would not be square to the blade.
                Blade(model, hand, way, V(0, -way.Z, way.Y), 0, 14 * heft, 1.35f * heft);
                break;
            case "sword":
                Blade(model, hand, way, back, 0, 14 * heft, 1.35f * heft);
                break;
            case "sabre":
                Blade(model, hand, way, back, 3.4f);
                break;
            case "katana":
                Blade(model, hand, way, back, 1.6f, 15.5f, 0.9f);
                break;
            case "axe":
                Pole(model, hand - way * 4.5f, hand + way * 13);
                model.Part();
                // The blade of the axe lies at minus `back`, the side that leads in a blow. The
                // iron spike below is on the other side.
                model.Plate(
                    [
                        hand + way * 7.4f - back * 0.6f,
                        hand + way * 4.6f - back * 6.4f,
                        hand + way * 8.6f - back * 7.4f,
                        hand + way * 13.4f - back * 6.2f,
                        hand + way * 11.4f - back * 0.6f,
                    ],
                    Steel
                );
                model.Part();
                model.Limb(hand + way * 9.4f + back * 0.4f, hand + way * 9.6f + back * 3.4f, 1.5f, 0.5f, Iron);
                break;
            // With no blow, the shaft points down from a hand at height 15.5. The middle of the
            // head is then at about 15.5 - 13 * 0.97 = 2.9, a little less than its radius of 3.4.
            case "maul":
                // At rest, the head of the maul stands on the ground.
                if (blow < 0)
                    (hand, way) = (V(7.4f, 3.5f - motion.Swing() * 1.5f, 15.5f + bob), Vector3.Normalize(V(0.1f, 0.22f, -1)));
                // `way` may just have changed, so `back` must follow it before the head is laid
                // across the shaft.
                back = V(0, -way.Z, way.Y);
                Pole(model, hand - way * 4, hand + way * 13);
                model.Part();
                model.Limb(hand + way * 13 + back * 4, hand + way * 13 - back * 4, 3.4f, Tones.Parse("#a9d3ee"));
                break;
            case "hammer":
                Pole(model, hand - way * 2, hand + way * 9);
                model.Part();
                model.Limb(hand + way * 9 + back * 2.8f, hand + way * 9 - back * 2.8f, 1.9f, Iron);
                break;
            case "club":
                model.Part();
                model.Limb(hand - way * 2, hand + way * 13, 1, 3, Wood);
                break;
            case "spear" or "lance" or "trident" or "lotus":
                // Staff has its own poses for the march and the thrust. Only the pose of a figure
                // that cheers is handed on to it.
                hand = Staff(model, weapon, motion, bob, heft, motion.Cheers ? (hand, way) : null);
                break;
            case "fan":
                Fan(model, hand, blow < 0 ? Vector3.Normalize(V(0.35f, 0.25f, 1)) : way);
                break;
            case "bow":
                (hand, left) = Bow(model, motion, bob, heft, isTurned, motion.Cheers ? (hand, left) : null);
                break;
            case "flag":
                hand = V(6, 3, 12 + bob);
                // Lengthens the pole and enlarges the cloth together. At 1, the top is 30 above
                // the hand.
                var flag = dress.Number("flag", 1);
                // The top of the pole swings with each step, and the cloth follows it.
                var top = V(motion.Swing() * 2.4f, -motion.Rise(0.25f) * 1.6f, 15 + 15 * flag);
                // A figure that cheers swings its flag from one side to the other.
                if (motion.Cheers)
                    (hand, top) = (V(5, 4, 16), V(0, 0, 13 + 15 * flag) + model.Broadside.Across * 13 * (motion.Joy * 2 - 1));
                Pole(model, hand - V(0, 0, 11), hand + top);
                model.Part();
                model.Ball(hand + top + V(0, 0, 0.8f), 1.5f, Gold);
                Cloth(model, hand + top - V(0, 0, 0.6f), motion, 1.35f * flag, dress.Text("emblem", "none"));
                break;
            case "none":
                hand = blow < 0 ? V(7, 1.8f - motion.Swing() * 2.4f, 10.6f + bob) : V(6.5f, 5, 18);
                break;
            default:
                throw new FormatException($"there is no weapon '{weapon}'");
        }
        return (hand, left);
    }

    /// <summary>
    /// The colour is null by default because a default value must be a constant, which Wood is not.
    /// </summary>
    private static void Pole(Model model, Vector3 from, Vector3 to, SKColor? colour = null, float radius = 0.72f)
    {
        model.Part();
        model.Limb(from, to, radius, colour ?? Wood);
    }

    // Adds a sword. `bend` is how far its tip lies behind that of a straight one.
    private static void Blade(Model model, Vector3 hand, Vector3 way, Vector3 back, float bend, float length = 14, float wide = 1.35f)
    {
        model.Part();
        const int Steps = 5;
        // The bend grows with the square of the share, so the blade leaves the guard straight and
        // curves more and more. With a bend of 3.4, its middle lies 0.85 back and its tip 3.4.
        Vector3 On(float share) => hand + way * (2 + share * length) + back * (bend * share * share);
        for (var i = 0; i < Steps; i++)
        {
            var (from, to) = (i / (float)Steps, (i + 1f) / Steps);
            // A sabre is broadest near its tip.
            float Width(float share) => (share > 0.99f ? 0.3f : wide) * (1 + (bend > 2 ? 0.45f * share : 0));
            // Only the very end, at share 1, gets the narrow 0.3, so the last fifth of the blade
            // tapers to a point. A sabre is 1.35 * 1.36 = 1.84 at share 0.8 and 0.3 * 1.45 = 0.44
            // at the tip. A katana's bend of 1.6 is too small for this broadening.
            model.Limb(On(from), On(to), Width(from), Width(to), Steel);
        }
        model.Part();
        model.Limb(hand + way * 2 + back * 2.3f, hand + way * 2 - back * 2.3f, 0.95f, Gold);
        model.Part();
        model.Limb(hand, hand - way * 2.2f, 0.9f, Leather);
    }

    // Adds a weapon with a long shaft, and returns the place of the hand. It is held upright on the march, and thrust instead of swung.
    // `raised` is where a figure that cheers holds it, or null.
    private static Vector3 Staff(Model model, string kind, Motion motion, float bob, float heft, (Vector3 Hand, Vector3 Way)? raised)
    {
        var blow = motion.Blow;
        // Goes from -2 at the start through 6 at half the blow and back to -2, so the hand draws
        // back, thrusts and returns.
        var thrust = blow < 0 ? 0 : MathF.Sin(blow * MathF.PI) * 8 - 2;
        var hand = blow < 0 ? V(8.2f, 0.6f, 12 + bob) : V(7, 2.6f + thrust, 12.6f + bob);
        var way = blow < 0 ? Vector3.Normalize(V(0.14f, -0.42f, 1)) : Vector3.Normalize(V(0, 1, -0.08f));
        if (raised is not null)
            (hand, way) = raised.Value;
        // Heft lengthens and thickens the shaft of every kind, but the heads of the trident and
        // the lotus keep their size.
        var reach = (kind == "lance" ? 21f : 17.5f) * heft;
        var tip = hand + way * reach;
        Pole(
            model,
            hand - way * 10,
            tip,
            kind == "lotus" ? Gold
                : kind == "trident" ? Tones.Parse("#8f2f36")
                : Wood,
            0.72f * heft
        );
        var across = V(1, 0, 0);
        switch (kind)
        {
            case "trident":
                model.Part();
                foreach (var side in new[] { -2.6f, 0, 2.6f })
                    model.Rope(
                        Steel,
                        (tip, 0.8f),
                        (tip + across * side + way * 1.6f, 0.8f),
                        (tip + across * side + way * (side == 0 ? 8 : 6), 0.35f)
                    );
                model.Part();
                model.Ball(tip - way * 1.5f, 1.9f, Tones.Parse("#e8584c"));
                break;
            case "lotus":
                foreach (var side in new[] { -1f, 1, 0 })
                {
                    model.Part();
                    model.Limb(tip, tip + way * 4 + across * side * 4.4f, 1.4f, 0.6f, Tones.Parse(side == 0 ? "#f8efd9" : "#2f6fb0"));
                }
                model.Part();
                model.Ball(tip + way * 5.6f, 3.2f, Tones.Parse("#7fe0f4"));
                break;
            default:
                model.Part();
                model.Rope(Steel, (tip, 0.8f * heft), (tip + way * 1.6f * heft, 1.7f * heft), (tip + way * 6 * heft, 0.25f));
                if (kind == "lance")
                {
                    model.Part();
                    var wave = motion.Swing() * 0.8f;
                    // The pennant's upper and lower edges, from the shaft backwards. At heft 1 it
                    // narrows from 6.5 through 5.8 to 1.6. The wave has opposite signs in the
                    // middle and at the end, so the cloth ripples.
                    model.Sheet(
                        [
                            [
                                tip - way * 1.5f,
                                tip - way * 1.2f + V(0, -5.5f * heft, 0.5f + wave),
                                tip - way * 3 * heft + V(0, -12 * heft, -wave),
                            ],
                            [
                                tip - way * 8 * heft,
                                tip - way * 7 * heft + V(0, -5.5f * heft, 0.5f + wave),
                                tip - way * 4.6f * heft + V(0, -12 * heft, -wave),
                            ],
                        ],
                        Side
                    );
                }
                break;
        }
        return hand;
    }

    private static void Fan(Model model, Vector3 hand, Vector3 way)
    {
        Pole(model, hand - way * 2, hand + way * 3.5f, Gold);
        for (var i = -2; i <= 2; i++)
        {
            // The feathers spread to the right and left of `way`. The outer ones droop a little
            // and are shorter: 7.4, 8.4 and 9.4 in the middle.
            var feather = Vector3.Normalize(way + V(i * 0.42f, 0, -MathF.Abs(i) * 0.1f));
            var (root, tip) = (hand + way * 3, hand + way * 3 + feather * (9.4f - MathF.Abs(i)));
            model.Part(0.86f);
            model.Limb(root, tip, 1, 1.9f, White);
            model.Limb(tip + feather * 0.6f, tip + feather * 2.4f, 1.5f, 0.6f, Tones.Parse("#7f93ad"));
        }
        model.Part();
        model.Ball(hand + way * 3.6f, 1.5f, Gold);
    }

    private static (Vector3 Right, Vector3 Left) Bow(
        Model model,
        Motion motion,
        float bob,
        float heft,
        bool isTurned,
        (Vector3 Right, Vector3 Left)? raised
    )
    {
        // A raised bow is drawn as one at rest, without a pull or an arrow, even if a blow is
        // under way.
        var blow = raised is null ? motion.Blow : -1;
        // The cord is drawn back until 0.9 of the blow, by up to 11.7, and then springs straight.
        var pull = blow is >= 0 and < 0.9f ? blow * 13 : 0;
        // At rest, a large bow is held beside the figure. It hides no face there, and shows its broad side.
        var isBeside = heft > 1 && blow < 0;
        // To draw the bow, the figure lifts it with a straight arm.
        var lift = blow < 0 ? 0 : MathF.Min(1, 2 * blow);
        var ahead = isBeside ? model.Broadside.Across : Vector3.Normalize(V(0, 1, 0.45f * lift));
        var up = isBeside ? Vector3.UnitZ : V(0, -ahead.Z, ahead.Y);
        // Mirrors the bow to the figure's other side. `up` is vertical here and needs no change.
        if (isBeside && isTurned)
            ahead.X = -ahead.X;
        var grip =
            raised is { } hands ? hands.Left
            : isBeside ? ahead * 11.6f + V(0, 0, 12 + bob)
            : blow < 0 ? V(-8.4f, 2.4f, 12 + bob)
            : V(-4.4f, 2, 14.5f) + ahead * (8 + 8.5f * lift);
        var wood = heft > 1 ? Tones.Parse("#d99a45") : Wood;
        // The thickness grows with the square of the heft: at 1.5, the bow is 1.5 times as long
        // but 2.25 times as thick.
        var (half, strong) = (10.5f * heft, heft * heft);
        model.Part();
        model.Rope(
            wood,
            (grip - ahead * 3.4f * heft + up * half, 0.6f * strong),
            (grip - ahead * 0.6f + up * half * 0.63f, 0.95f * strong),
            (grip + ahead * 0.5f, 1.15f * strong),
            (grip - ahead * 0.6f - up * half * 0.63f, 0.95f * strong),
            (grip - ahead * 3.4f * heft - up * half, 0.6f * strong)
        );
        // Without a pull, this lies on the line between the bow's two ends, so the cord is
        // straight.
        var nock = grip - ahead * (3.4f * heft + pull);
        var cord = 0.25f * heft;
        model.Rope(Bone, (grip - ahead * 3.4f * heft + up * half, cord), (nock, cord), (grip - ahead * 3.4f * heft - up * half, cord));
        if (blow is >= 0 and < 0.9f)
            Pole(model, nock, grip + ahead * 5, Bone, 0.5f * heft);
        if (raised is not null)
            return raised.Value;
        var hand = grip - ahead * 0.4f;
        // The bow is on the figure's right side, so the right hand holds it and the left one hangs
        // free.
        if (isBeside && grip.X > 0)
            return (hand, V(-6.8f, 2.2f - motion.Swing() * 2, 10.8f + bob));
        // The right hand follows the cord while it is drawn. After the shot it stays 9 behind the
        // straight cord instead of springing forward with it.
        var right =
            blow < 0
                ? V(6.8f, 2.2f - motion.Swing() * 2, 10.8f + bob)
                : (blow < 0.9f ? nock : grip - ahead * (3.4f * heft + 9)) + V(2, 0, 0);
        return (right, hand);
    }

    /// <summary>
    /// The shield "none" matches no case, so nothing is added.
    /// </summary>
    private static void Shield(Model model, Dress dress, Vector3 hand)
    {
        var face = dress.Colour("face", Side);
        var rim = dress.Colour("rim", Steel);
        switch (dress.Text("shield", "none"))
        {
            case "round":
                model.Part();
                model.Disc(
                    hand + V(-1.6f, 1.6f, -0.4f),
                    V(-0.8f, 1, 0.12f),
                    6.4f,
                    place =>
                        place.Y switch
                        {
                            > 0.78f or < 0.24f => rim,
                            _ => face,
                        },
                    0.7f
                );
                break;
            case "tall":
                model.Part();
                // The shield is bent around the figure, and turned outwards a little.
                var rows = new Vector3[5][];
                for (var y = 0; y < rows.Length; y++)
                {
                    rows[y] = new Vector3[5];
                    for (var x = 0; x < 5; x++)
                    {
                        var across = x / 2f - 1;
                        // `across` runs from -1 to 1. The forward offset is -2 at the left edge,
                        // 2.2 in the middle and 3.8 at the right edge: the square bends the
                        // shield, and the last term turns it.
                        rows[y][x] = hand + V(-1.8f + across * 4.1f, 2.2f - across * across * 1.3f + across * 2.9f, 7.6f - y * 3.7f);
                    }
                }
                // The rim is tested first, then the boss. Halving the sideways part makes up for
                // the shield being taller than it is broad, so the boss looks about round.
                model.Sheet(
                    rows,
                    place =>
                        place.X is < 0.14f or > 0.86f || place.Y is < 0.1f or > 0.9f ? rim
                        : (place.X - 0.5f) * (place.X - 0.5f) * 0.5f + (place.Y - 0.5f) * (place.Y - 0.5f) < 0.014f ? Gold
                        : face
                );
                break;
        }
    }

    // True when a point of a banner belongs to its emblem, which lies between -1 and 1 in both `x` and `y`.
    private static bool IsOnEmblem(string emblem, float x, float y)
    {
        var radius = MathF.Sqrt(x * x + y * y);
        // Zero is straight up, since `y` grows downwards, and the angle grows towards the right.
        var angle = MathF.Atan2(x, -y);
        switch (emblem)
        {
            case "star":
                // `point` is the angle to the star's nearest point, and `notch` the one between a point and the notch beside it. The edge
                // is straight between the two.
                var (point, notch) = (MathF.Abs((angle / MathF.Tau * 5 + 10.5f) % 1 - 0.5f) * MathF.Tau / 5, MathF.PI / 5);
                // This gives 0.9 at a point of the star and 0.38 at a notch. The 10.5 above keeps
                // the remainder positive for negative angles and puts a point straight up.
                return radius < 0.9f * 0.38f * MathF.Sin(notch) / (0.9f * MathF.Sin(point) + 0.38f * MathF.Sin(notch - point));
            case "flake":
                // Zero along the middle of each of six arms, and growing with the radius beside
                // it, so that an arm keeps about the same breadth outwards.
                var arm = MathF.Abs(((angle / MathF.Tau * 6 + 12.5f) % 1) - 0.5f) * 2 * radius;
                return radius < 0.85f && arm < 0.2f;
            case "tusks":
                var head = x * x * 3.2f + (y - 0.15f) * (y - 0.15f) * 1.6f < 0.5f;
                // The horns are a ring from 0.59 to 0.89, cut off below and open at the top, where
                // `x` is within 0.28 of the middle.
                var horn = MathF.Abs(radius - 0.74f) < 0.15f && y < 0.1f && MathF.Abs(x) > 0.28f;
                return head || horn;
            case "jackal":
                // The face narrows from 0.62 on each side to about 0.1 at the chin. Above it, two
                // ears around 0.46 on each side narrow to nothing at -1.
                return y > -0.2f
                    ? MathF.Abs(x) < 0.62f - (y + 0.2f) * 0.5f && y < 0.85f
                    : MathF.Abs(MathF.Abs(x) - 0.46f) < 0.2f * (y + 1) / 0.8f;
            default:
                return false;
        }
    }

    // Adds a banner. It shows its broad side, whichever way its bearer looks.
    private static void Cloth(Model model, Vector3 top, Motion motion, float size, string emblem)
    {
        var wave = motion.Turn;
        var strong = motion.Action == "walk" ? 1.9f : 1.3f;
        var (wide, high) = (17 * size, 11.5f * size);
        var (across, down) = model.Broadside;
        const int Rows = 4;
        const int Columns = 9;
        var rows = new Vector3[Rows + 1][];
        for (var y = 0; y <= Rows; y++)
        {
            rows[y] = new Vector3[Columns + 1];
            for (var x = 0; x <= Columns; x++)
            {
                // Both run from 0 to 1. At the free end, the length is 1 at the upper and lower
                // edges but 0.8 halfway down.
                var (along, below) = (x / (float)Columns, y / (float)Rows);
                // The end of the banner is notched.
                var length = along * (1 - 0.2f * (1 - MathF.Abs(below * 2 - 1)) * along);
                // The factor `along` keeps the cloth still at the pole and lets it wave most at
                // its free end.
                var lift = MathF.Sin(wave - along * 5) * along * strong * size;
                rows[y][x] = top + across * (length * wide) + down * (below * high - lift) + V(0, 0, 0);
            }
        }
        model.Part(1);
        model.Sheet(
            rows,
            place =>
            {
                var fold = MathF.Sin(wave - place.X * 5 - 0.8f);
                // Multiplying by the ratio of width to height keeps the emblem from being
                // stretched. It reaches 1 / 2.5 = 0.4 of the banner's height from its middle.
                if (IsOnEmblem(emblem, (place.X - 0.42f) * wide / high * 2.5f, (place.Y - 0.5f) * 2.5f))
                    return Bone;
                // The light stripes at the upper and lower edges belong to banners with an emblem.
                // The darker folds move with the same wave as the cloth, a little behind it.
                return place.Y is < 0.09f or > 0.91f && emblem != "none" ? Bone
                    : fold > 0.35f ? Side.Times(0.8f)
                    : Side;
            }
        );
    }
}
