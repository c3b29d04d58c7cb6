using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

// The dragon is modelled in its full size, so that its lines are as fine as a soldier's. While it moves it is only seen from its side,
// turned a little towards the viewer.
public static partial class Figures
{
    // The direction in which the dragon looks, in eighths of a turn from straight up the map.
    private const float DragonsFacing = 2.36f;

    // How much larger the dragon's head is than it is modelled.
    private const float DragonsHeadScale = 1.28f;

    // How far the dragon's head is bowed, in radians.
    private const float DragonsHeadPitch = -0.24f;

    private static readonly SKColor Hide = Tones.Parse("#3f9c92");
    private static readonly SKColor HideDark = Tones.Parse("#2c7a78");
    private static readonly SKColor Belly = Tones.Parse("#ffe3a6");
    private static readonly SKColor BellySeam = Tones.Parse("#dfa95c");
    private static readonly SKColor Membrane = Tones.Parse("#ef9a4a");
    private static readonly SKColor MembraneDark = Tones.Parse("#d9743a");
    private static readonly SKColor Fin = Tones.Parse("#f0863c");
    private static readonly SKColor Claw = Tones.Parse("#fbf1dc");
    private static readonly SKColor Gums = Tones.Parse("#a83a3c");
    private static readonly SKColor Iris = Tones.Parse("#ffd640");

    // A place along the dragon's spine, with half the width and half the height of its body there.
    private readonly record struct Knot(Vector3 At, float Wide, float High);

    // Adds a dragon at rest, in pieces from the farthest to the nearest. The game puts these together and moves each by itself
    // (`DragonBody`).
    private static void Dragon(Model model)
    {
        model.Begin("shade");
        // The spine, from the tail's tip over the back to the head.
        Knot[] spine =
        [
            new(V(-6, -112, 15), 1.6f, 1.6f),
            new(V(-4, -101, 9), 3.1f, 3.1f),
            new(V(0, -86, 6.5f), 4.8f, 4.8f),
            new(V(0, -66, 10), 7.6f, 7.8f),
            new(V(0, -46, 27), 12.5f, 13),
            new(V(0, -26, 39), 17.5f, 18),
            new(V(0, -4, 40), 18, 18.5f),
            new(V(0, 18, 43), 19, 20.5f),
            new(V(0, 36, 56), 14.5f, 15.5f),
            new(V(0, 43, 70), 10.6f, 11.4f),
            new(V(0, 51, 82), 9.4f, 9.6f),
            new(V(0, 60, 84), 9, 9),
        ];
        var skin = new Hull(spine);

        model.Begin("far-wing");
        Wing(model, side: -1);
        model.Begin("far-hind");
        Paw(model, side: -1, isFore: false);
        model.Begin("far-fore");
        Paw(model, side: -1, isFore: true);
        model.Begin("trunk");
        model.Part(0.78f);
        skin.Draw(model);
        Spines(model, skin);
        TailTip(model, spine[0].At, spine[1].At);
        model.Begin("hind");
        Paw(model, side: 1, isFore: false);
        model.Begin("fore");
        Paw(model, side: 1, isFore: true);
        model.Begin("wing");
        Wing(model, side: 1);
        DragonsHead(model, spine[^1].At);
    }

    /// <summary>A smooth body around a bent line. It has plates on its belly and scales on its back.</summary>
    private sealed class Hull
    {
        // Corners of each ring around the body.
        private const int Corners = 28;

        // The number of rings from one `Knot` to the next.
        private const int RingsPerKnot = 7;

        // Half the width of the belly, as a fraction of the way around the body.
        private const float BellyHalfWidth = 0.155f;

        // The length of a plate on the belly, in units.
        private const float PlateLength = 6.2f;

        // The length of a scale on the back, in units.
        private const float ScaleLength = 7.5f;

        private readonly List<(Vector3 At, Vector3 Up, float Wide, float High)> _rows = [];
        private readonly List<float> _lengths = [];

        public Hull(Knot[] knots)
        {
            for (var i = 0; i < knots.Length - 1; i++)
            {
                for (var step = 0; step < RingsPerKnot; step++)
                    _rows.Add(Between(knots, i, step / (float)RingsPerKnot));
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

        /// <summary>
        /// Returns a place on the back, the directions up and ahead there, and half the body's height. `part` runs from the tail (0) to the
        /// head (1).
        /// </summary>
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
                    // The ring begins on the side away from the viewer, and runs over the belly.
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
            if (fromBelly < BellyHalfWidth)
            {
                var seam = along / PlateLength % 1;
                return fromBelly > BellyHalfWidth - 0.9f / (girth * MathF.Tau) || seam < 0.15f ? BellySeam : Belly;
            }
            // The skin is darker towards the back, and shows a scale here and there.
            var up = (place.X - 0.25f) * girth * MathF.Tau;
            var line = MathF.Floor(along / ScaleLength);
            var column = MathF.Floor(up / ScaleLength + line % 2 * 0.5f);
            var chance = MathF.Abs(MathF.Sin(line * 12.9898f + column * 78.233f) * 43758.547f) % 1;
            var (x, y) = (along / ScaleLength - line - 0.5f, up / ScaleLength + line % 2 * 0.5f - column - 0.5f);
            var rim = MathF.Sqrt((x + 0.1f) * (x + 0.1f) + y * y);
            if (chance < 0.4f && girth > 6 && x < 0.05f && rim is > 0.3f and < 0.42f)
                return HideDark;
            return place.X > 0.66f ? HideDark.Mix(Hide, 0.45f) : Hide;
        }
    }

    // Adds spikes along the back, which are largest over the shoulders.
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

    // Adds a leg with a strong thigh, a foot with three toes, and claws.
    private static void Paw(Model model, int side, bool isFore)
    {
        var (along, apart) = isFore ? (20f, 15f) : (-28f, 16f);
        var foot = V(side * apart, along + (isFore ? 4 : 2), 4.4f);
        var hip = V(side * (apart - 4), along, isFore ? 36 : 33);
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

    // Adds a wing: an arm with four fingers, and the skin between them.
    private static void Wing(Model model, int side)
    {
        const int Across = 8;
        const int Down = 8;
        var root = V(side * 9, 18, 59);
        Vector3 W(float aside, float forward, float up) => root + V(side * aside, forward, up);
        var (elbow, wrist) = (W(11, -14, 19), W(19, -3, 50));
        Vector3[] tips = [W(30, -60, 72), W(33, -93, 48), W(28, -96, 20), W(17, -70, 2), W(0, -36, -7)];
        for (var finger = 0; finger < tips.Length - 1; finger++)
        {
            // The last piece of skin hangs between the arm and the back.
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

    // Returns a place on a finger of the wing, which bends upwards between `wrist` and `tip`.
    private static Vector3 Finger(Vector3 wrist, Vector3 tip, float part, int side) =>
        Vector3.Lerp(wrist, tip, part) + V(side * 3, 0, 7) * MathF.Sin(part * MathF.PI);

    private static void DragonsHead(Model model, Vector3 at)
    {
        var whole = model.Frame;
        var frame =
            Matrix4x4.CreateScale(DragonsHeadScale) * Matrix4x4.CreateRotationX(DragonsHeadPitch) * Matrix4x4.CreateTranslation(at) * whole;

        // The lower jaw, which the game turns about the cheek. Its inside is seen when the mouth is open.
        model.Begin("jaw");
        model.Part();
        model.Frame = Matrix4x4.CreateTranslation(0, 3, -4.5f) * frame;
        model.Egg(V(0, 10.5f, -1.6f), V(6.6f, 14, 3.6f), place => place.Z < -0.15f ? Belly : Hide);
        model.Part();
        model.Egg(V(0, 10.5f, 0.8f), V(5, 11.6f, 2), Gums);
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

        model.Begin("head");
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
            model.Egg(V(side * 8.2f, 6.4f, 3.6f), V(3.4f, 4.8f, 4.4f), Iris);
            model.Part();
            model.Egg(V(side * 10.7f, 7.8f, 3.4f), V(1.2f, 1.6f, 3.3f), Dark);
            model.Part();
            model.Egg(V(side * 11.4f, 8.2f, 5.2f), V(0.7f, 0.8f, 0.8f), White);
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

        // The lid of the eye that is seen, for when it is closed. A dragon that is drawn in one piece is awake and has no lid.
        model.Begin("lid");
        if (model.Piece.Length > 0)
        {
            model.Part();
            model.Egg(V(9, 6.4f, 3.4f), V(4.6f, 5.4f, 4.8f), Hide);
            model.Part();
            model.Limb(V(13, 2.4f, 2.2f), V(12.4f, 11, 1), 0.9f, Dark);
        }
        model.Frame = whole;
    }
}
