using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

// The dragon is as large as it is drawn: its lines are as fine as a soldier's. It is only ever seen from its side, turned a little to the viewer.
public static partial class Figures
{
    private const float DragonsFacing = 2.36f,
        HeadsSize = 1.28f;

    private static readonly SKColor Hide = Tones.Parse("#3f9c92"),
        HideDark = Tones.Parse("#2c7a78"),
        Belly = Tones.Parse("#ffe3a6"),
        BellySeam = Tones.Parse("#dfa95c"),
        Membrane = Tones.Parse("#ef9a4a"),
        MembraneDark = Tones.Parse("#d9743a"),
        Fin = Tones.Parse("#f0863c"),
        Claw = Tones.Parse("#fbf1dc"),
        Gums = Tones.Parse("#a83a3c"),
        Glow = Tones.Parse("#ffd34a"),
        Iris = Tones.Parse("#ffd640");

    /// <summary>
    /// How the dragon holds itself at one picture. Angles are in radians, lengths in units. While it rests all depends on one cosine, so that it
    /// breathes out by the same pictures by which it has breathed in.
    /// </summary>
    private readonly record struct Stance(Motion Motion)
    {
        private float Wave => MathF.Cos(Motion.Turn);
        private bool Idles => Motion.Action == "idle";
        private bool Strikes => Motion.Action == "strike";
        public bool Lies => Motion.Lies;
        public bool IsHurt => Motion.Action == "hurt";

        // A strike picture by picture.
        private float Key(params ReadOnlySpan<float> keys) => Strikes ? keys[Motion.Frame] : 0;

        /// <summary>0 to 1: how far it has drawn back before the flame comes.</summary>
        public float Windup => Key(0.35f, 0.8f, 1, 0.55f, 0, 0, 0, 0, 0, 0);

        /// <summary>0 to 1: how far its head is thrust out while the flame comes.</summary>
        public float Thrust => Key(0, 0, 0, 0.45f, 1, 1.05f, 0.97f, 1.03f, 0.75f, 0.3f);

        /// <summary>How far its mouth is open.</summary>
        public float Jaw =>
            Strikes ? Key(0.05f, 0.1f, 0.2f, 0.5f, 0.74f, 0.78f, 0.72f, 0.76f, 0.4f, 0.12f)
            : IsHurt ? 0.34f
            : Lies ? 0.1f
            : 0.07f + 0.03f * Wave;

        public float Breath =>
            Strikes ? 1.3f * Windup - 0.5f * Thrust
            : Idles ? Wave
            : 0;

        public float Wings =>
            Idles ? 1.5f * Wave
            : Strikes ? 3.4f * Windup - 2 * Thrust
            : IsHurt ? 2.4f
            : Wave * 1.2f;

        public float Tail =>
            Strikes ? Windup * 2 - Thrust
            : Idles ? 2 * Wave * Wave - 1
            : MathF.Sin(Motion.Turn);
    }

    private readonly record struct Knot(Vector3 At, float Wide, float High);

    private static void Dragon(Model model, Motion motion)
    {
        var stance = new Stance(motion);
        var breath = stance.Breath;
        var back = stance.Windup * 10 - stance.Thrust * 7 + (stance.IsHurt ? 9 : 0);
        var drop = stance.Lies ? 17f : 0;
        var bob = motion.Action == "walk" ? motion.Bob : breath * 0.9f;
        Vector3 B(float forward, float up) => V(0, forward - back * 0.5f, up + bob - drop);

        // From the tail's tip over the back to the head.
        var sway = stance.Tail;
        var lift = stance.Lies ? 0f : 1f;
        var rise = stance.Windup * 17 - stance.Thrust * 15 + breath * 2.2f + (stance.IsHurt ? 8 : 0);
        var ahead = stance.Thrust * 17 - stance.Windup * 15 - (stance.IsHurt ? 15 : 0);
        var head = stance.Lies ? V(-4, 82, 9) : V(0, 60 + ahead, 84 + rise);
        Knot[] spine =
        [
            new(V(sway * 4 - 6, -112, 15 + sway * 5 * lift), 1.6f, 1.6f),
            new(V(sway * 4 - 4, -101, 9 + sway * 3 * lift), 3.1f, 3.1f),
            new(V(sway * 3, -86, 6.5f), 4.8f, 4.8f),
            new(V(sway, -66, 10), 7.6f, 7.8f),
            new(B(-46, 27), 12.5f, 13),
            new(B(-26, 39), 17.5f, 18),
            new(B(-4, 40), 18 + breath * 0.4f, 18.5f + breath * 0.5f),
            new(B(18, 43), 19 + breath, 20.5f + breath),
            new(stance.Lies ? V(0, 40, 24) : V(0, 36 + ahead * 0.25f, 56 + bob + rise * 0.2f), 14.5f, 15.5f),
            new(stance.Lies ? V(0, 56, 13) : V(0, 43 + ahead * 0.45f, 70 + rise * 0.6f), 10.6f, 11.4f),
            new(head + (stance.Lies ? V(0, -10, 0) : V(0, -9, -2)), 9.4f, 9.6f),
            new(head, 9, 9),
        ];
        var skin = new Hull(spine);

        Wing(model, stance, side: -1, back, drop);
        Paw(model, motion, stance, side: -1, isFore: false, back, bob, drop);
        Paw(model, motion, stance, side: -1, isFore: true, back, bob, drop);
        model.Part(0.78f);
        skin.Draw(model);
        Spines(model, skin);
        TailTip(model, spine[0].At, spine[1].At);
        Paw(model, motion, stance, side: 1, isFore: false, back, bob, drop);
        Paw(model, motion, stance, side: 1, isFore: true, back, bob, drop);
        Wing(model, stance, side: 1, back, drop);
        DragonsHead(model, stance, head);
    }

    /// <summary>A smooth body around a bent line: its belly has plates, its back scales.</summary>
    private sealed class Hull
    {
        private const int Corners = 28,
            RowsForKnot = 7;

        // By the angle from the belly's middle, in turns; and how long, in units, a plate and a scale are.
        private const float BellysHalf = 0.155f,
            Plate = 6.2f,
            Scale = 7.5f;

        private readonly List<(Vector3 At, Vector3 Up, float Wide, float High)> _rows = [];
        private readonly List<float> _lengths = [];

        public Hull(Knot[] knots)
        {
            for (var i = 0; i < knots.Length - 1; i++)
            {
                for (var step = 0; step < RowsForKnot; step++)
                    _rows.Add(Between(knots, i, step / (float)RowsForKnot));
            }
            _rows.Add(Between(knots, knots.Length - 2, 1));
            var length = 0f;
            for (var i = 0; i < _rows.Count; i++)
            {
                length += i == 0 ? 0 : Vector3.Distance(_rows[i].At, _rows[i - 1].At);
                _lengths.Add(length);
            }
        }

        public float Length => _lengths[^1];

        private static (Vector3, Vector3, float, float) Between(Knot[] knots, int i, float part)
        {
            var (a, b, c, d) = (knots[Math.Max(0, i - 1)], knots[i], knots[i + 1], knots[Math.Min(knots.Length - 1, i + 2)]);
            var at = Curve(a.At, b.At, c.At, d.At, part);
            var way = Curve(a.At, b.At, c.At, d.At, part + 0.02f) - Curve(a.At, b.At, c.At, d.At, part - 0.02f);
            var up = Vector3.Normalize(Vector3.Cross(Vector3.UnitX, way));
            var sizes = Curve(V(a.Wide, a.High, 0), V(b.Wide, b.High, 0), V(c.Wide, c.High, 0), V(d.Wide, d.High, 0), part);
            return (at, up, sizes.X, sizes.Y);
        }

        private static Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
            0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));

        /// <summary>On its back, by the part of the way from the tail to the head, and which way is up there.</summary>
        public (Vector3 At, Vector3 Up, Vector3 Ahead, float High) Ridge(float part)
        {
            var i = _lengths.FindIndex(length => length >= part * Length);
            var row = _rows[i];
            var ahead = Vector3.Normalize(_rows[Math.Min(i + 1, _rows.Count - 1)].At - _rows[Math.Max(i - 1, 0)].At);
            return (row.At + row.Up * row.High, row.Up, ahead, row.High);
        }

        public void Draw(Model model)
        {
            var rows = _rows.ConvertAll(row =>
            {
                var ring = new Vector3[Corners + 1];
                for (var i = 0; i <= Corners; i++)
                {
                    // From the side that nobody sees, over the belly.
                    var (sin, cos) = MathF.SinCos(MathF.PI + i * MathF.Tau / Corners);
                    ring[i] = row.At + Vector3.UnitX * (cos * row.Wide) + row.Up * (sin * row.High);
                }
                return ring;
            });
            model.Sheet([.. rows], ColourAt);
        }

        private SKColor ColourAt(Vector3 place)
        {
            var row = place.Y * (_rows.Count - 1);
            var i = Math.Min((int)row, _rows.Count - 2);
            var along = float.Lerp(_lengths[i], _lengths[i + 1], row - i);
            var girth = _rows[i].High;
            var fromBelly = MathF.Abs(place.X - 0.25f);
            if (fromBelly < BellysHalf)
            {
                var seam = along / Plate % 1;
                return fromBelly > BellysHalf - 0.9f / (girth * MathF.Tau) || seam < 0.15f ? BellySeam : Belly;
            }
            // Towards the back it is darker, and here and there one sees a scale.
            var up = (place.X - 0.25f) * girth * MathF.Tau;
            var line = MathF.Floor(along / Scale);
            var column = MathF.Floor(up / Scale + line % 2 * 0.5f);
            var chance = MathF.Abs(MathF.Sin(line * 12.9898f + column * 78.233f) * 43758.547f) % 1;
            var (x, y) = (along / Scale - line - 0.5f, up / Scale + line % 2 * 0.5f - column - 0.5f);
            var rim = MathF.Sqrt((x + 0.1f) * (x + 0.1f) + y * y);
            if (chance < 0.4f && girth > 6 && x < 0.05f && rim is > 0.3f and < 0.42f)
                return HideDark;
            return place.X > 0.66f ? HideDark.Mix(Hide, 0.45f) : Hide;
        }
    }

    /// <summary>A comb of spikes along the back, largest over the shoulders.</summary>
    private static void Spines(Model model, Hull hull)
    {
        const int Count = 15;
        for (var i = 0; i < Count; i++)
        {
            var (at, up, ahead, high) = hull.Ridge(0.1f + i * 0.84f / Count);
            var size = 3 + 0.4f * MathF.Min(high, 15);
            var tip = at + up * (size * 1.3f) - ahead * (size * 0.7f);
            model.Part();
            model.Limb(at - up * 2, tip, size * 0.55f, 0.5f, Fin);
        }
    }

    private static void TailTip(Model model, Vector3 tip, Vector3 before)
    {
        var way = Vector3.Normalize(tip - before);
        var up = Vector3.Normalize(Vector3.Cross(Vector3.UnitX, way));
        model.Part();
        model.Plate([tip - way * 4, tip + way * 5 + up * 8, tip + way * 22, tip + way * 5 - up * 8], Fin, 0.9f);
    }

    /// <summary>A leg with a strong thigh, a foot with three toes, and claws.</summary>
    private static void Paw(Model model, Motion motion, Stance stance, int side, bool isFore, float back, float bob, float drop)
    {
        var phase = isFore == side > 0 ? 0 : 0.5f;
        var (swing, lifted) = (motion.Swing(phase) * 8, motion.Rise(phase) * 6);
        var (along, apart) = isFore ? (20f, 15f) : (-28f, 16f);
        if (stance.Lies)
            (swing, apart) = (isFore ? 14 : 8, apart + 6);
        var foot = V(side * apart, along + swing + (isFore ? 4 : 2), 4.4f + lifted);
        var hip = V(side * (apart - 4), along - back * 0.5f, (isFore ? 36 : 33) + bob - drop);
        var knee = isFore ? Vector3.Lerp(hip, foot, 0.55f) + V(side * 2, -6, 2) : Vector3.Lerp(hip, foot, 0.5f) + V(side * 3, 9, 1);
        var heel = foot + V(0, isFore ? -3 : -6, isFore ? 3 : 5);
        model.Part();
        model.Rope(
            Hide,
            (hip, isFore ? 10 : 13),
            (Vector3.Lerp(hip, knee, 0.55f), isFore ? 9 : 11.5f),
            (knee, isFore ? 6.6f : 7.4f),
            (heel, 5.2f)
        );
        model.Limb(heel, foot + V(0, 2, -0.4f), 5.2f, 4.6f, Hide);
        for (var toe = -1; toe < 2; toe++)
        {
            var root = foot + V(toe * 4.2f, 2.4f - MathF.Abs(toe), -0.6f);
            var end = root + V(toe * 1.6f, 6, -0.8f);
            model.Part();
            model.Limb(root, end, 3.5f, 2.9f, Hide);
            model.Part();
            model.Limb(end + V(0, 1.8f, 0.5f), end + V(toe * 0.6f, 6.4f, -2.4f), 1.9f, 0.5f, Claw);
        }
    }

    /// <summary>An arm with four fingers, and the skin between them.</summary>
    private static void Wing(Model model, Stance stance, int side, float back, float drop)
    {
        const int Across = 8,
            Down = 8;
        var flap = stance.Wings;
        var root = V(side * 9, 18 - back * 0.5f, 59 - drop);
        Vector3 W(float aside, float forward, float up) => root + V(side * (aside + flap * 0.6f), forward, up);
        var (elbow, wrist) = stance.Lies ? (W(14, -14, 8), W(26, 4, 4)) : (W(11, -14, 19 + flap), W(19, -3, 50 + flap * 2.6f));
        Vector3[] tips = stance.Lies
            ? [W(46, -34, -18), W(44, -52, -22), W(34, -62, -20), W(20, -56, -12), W(2, -34, -4)]
            : [W(30, -60, 72 + flap * 4), W(33, -93, 48 + flap * 3.4f), W(28, -96, 20 + flap * 2.4f), W(17, -70, 2 + flap), W(0, -36, -7)];
        for (var finger = 0; finger < tips.Length - 1; finger++)
        {
            // The last piece hangs between the arm and the back.
            var isLast = finger == tips.Length - 2;
            var sheet = new Vector3[Down + 1][];
            for (var row = 0; row <= Down; row++)
            {
                sheet[row] = new Vector3[Across + 1];
                for (var column = 0; column <= Across; column++)
                {
                    var (x, y) = (column / (float)Across, row / (float)Down);
                    var sag = MathF.Sin(x * MathF.PI);
                    var start = isLast ? Vector3.Lerp(wrist, elbow, x) : wrist;
                    var one = Finger(wrist, tips[finger], y, side);
                    var next = isLast ? Vector3.Lerp(elbow, tips[^1], y) : Finger(wrist, tips[finger + 1], y, side);
                    sheet[row][column] =
                        Vector3.Lerp(Vector3.Lerp(one, next, x), start, 0.2f * sag * y) + V(side * 4 * sag * MathF.Sin(y * 2.4f), 0, 0);
                }
            }
            model.Part(0.87f);
            model.Sheet(sheet, place => place.Y > 0.88f ? MembraneDark : Membrane);
        }
        for (var finger = 0; finger < tips.Length - 1; finger++)
        {
            model.Part();
            for (var i = 0; i < Down; i++)
            {
                var (from, to) = (i / (float)Down, (i + 1f) / Down);
                model.Limb(
                    Finger(wrist, tips[finger], from, side),
                    Finger(wrist, tips[finger], to, side),
                    2.7f - 1.9f * from,
                    2.7f - 1.9f * to,
                    Hide
                );
            }
        }
        model.Part();
        model.Rope(Hide, (root, 6.5f), (Vector3.Lerp(root, elbow, 0.4f), 6.6f), (elbow, 4.6f), (wrist, 3.4f));
        model.Part();
        model.Limb(wrist + V(0, 1, 1), wrist + V(0, 8, 7), 2.1f, 0.4f, Claw);
    }

    // It bends upwards on its way.
    private static Vector3 Finger(Vector3 wrist, Vector3 tip, float part, int side) =>
        Vector3.Lerp(wrist, tip, part) + V(side * 3, 0, 7) * MathF.Sin(part * MathF.PI);

    private static void DragonsHead(Model model, Stance stance, Vector3 at)
    {
        var pitch = stance.Lies
            ? -0.05f
            : -0.24f + stance.Windup * 0.5f + stance.Thrust * 0.06f + (stance.IsHurt ? 0.6f : 0) + stance.Breath * 0.02f;
        var whole = model.Frame;
        var frame = Matrix4x4.CreateScale(HeadsSize) * Matrix4x4.CreateRotationX(pitch) * Matrix4x4.CreateTranslation(at) * whole;
        model.Frame = frame;

        // The far side's frill and horn first, then the lower jaw, which turns about the cheek.
        model.Part();
        model.Frame = Matrix4x4.CreateRotationX(-stance.Jaw) * Matrix4x4.CreateTranslation(0, 3, -4.5f) * frame;
        model.Egg(V(0, 10.5f, -1.6f), V(6.6f, 14, 3.6f), place => place.Z < -0.15f ? Belly : Hide);
        if (stance.Jaw > 0.2f)
        {
            model.Part();
            model.Egg(V(0, 10.5f, 0.8f), V(5, 11.6f, 2), stance.Thrust > 0.5f ? Glow : Gums);
        }
        foreach (var side in BothSides)
            for (var tooth = 0; tooth < 3; tooth++)
            {
                model.Part();
                model.Limb(
                    V(side * (5.4f - tooth * 0.8f), 13 + tooth * 4, 0.6f),
                    V(side * (5.2f - tooth * 0.8f), 13.4f + tooth * 4, 4),
                    1.1f,
                    0.3f,
                    Claw
                );
            }
        model.Part();
        model.Limb(V(0, 12, -4), V(0, 10, -10), 2, 0.4f, Fin);
        model.Frame = frame;

        model.Part();
        model.Egg(V(0, 0, 2), V(11, 12.5f, 10.5f), Hide);
        model.Egg(V(0, 13, -0.6f), V(7.8f, 14, 6), Hide);
        model.Egg(V(0, 23, 1.2f), V(6.2f, 5.6f, 5), Hide);
        foreach (var side in BothSides)
        {
            model.Part();
            model.Egg(V(side * 3.4f, 26, 4.2f), V(2, 2.4f, 1.6f), Hide);
            model.Egg(V(side * 4.2f, 27.2f, 4.2f), V(1, 1.2f, 0.9f), Dark);
            for (var tooth = 0; tooth < 4; tooth++)
            {
                model.Part();
                var (x, y) = (side * (7 - tooth * 0.6f), 10 + tooth * 4.4f);
                model.Limb(V(x, y, -4), V(x * 0.97f, y + 0.4f, tooth == 3 ? -9.4f : -7.6f), 1.35f, 0.3f, Claw);
            }
            // An eye under a heavy brow.
            model.Part();
            if (stance.IsHurt || stance.Lies)
                model.Limb(V(side * 9.4f, 3.5f, 3.6f), V(side * 8, 10, 2.6f), 1.1f, Dark);
            else
            {
                model.Egg(V(side * 8.2f, 6.4f, 3.6f), V(3.4f, 4.8f, 4.4f), Iris);
                model.Part();
                model.Egg(V(side * 10.7f, 7.8f, 3.4f), V(1.2f, 1.6f, 3.3f), Dark);
                model.Part();
                model.Egg(V(side * 11.4f, 8.2f, 5.2f), V(0.7f, 0.8f, 0.8f), White);
            }
            model.Part();
            model.Rope(Hide, (V(side * 8.2f, -1, 8.4f), 2.4f), (V(side * 9, 5, 8.2f), 2.8f), (V(side * 7, 12.8f, 4.8f), 1.6f));
            model.Part();
            model.Rope(
                Claw,
                (V(side * 6.4f, -4, 9), 3.6f),
                (V(side * 9, -14, 14), 2.9f),
                (V(side * 10, -23, 21), 1.7f),
                (V(side * 9.4f, -28, 29), 0.4f)
            );
            // A frill of three spikes behind the cheek.
            model.Part();
            var cheek = V(side * 9, -4, -1);
            Vector3[] spikes = [cheek + V(side * 6, -13, 6), cheek + V(side * 7, -16, -2), cheek + V(side * 5, -12, -10)];
            model.Plate(
                [
                    cheek + V(0, 1, 5),
                    spikes[0],
                    cheek + V(side * 3, -7, 2),
                    spikes[1],
                    cheek + V(side * 3, -7, -4),
                    spikes[2],
                    cheek + V(0, 1, -5),
                ],
                Fin,
                0.6f
            );
        }
        model.Frame = whole;
    }
}
