using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    // The rings of corners that make a hewn stone, one above another, from the lowest up: their height, from -1 to 1, and their width, as a
    // fraction of the stone's.
    private static readonly (float Height, float Width)[] StoneRings =
    [
        (-1, 0.54f),
        (-0.62f, 0.93f),
        (0.16f, 1),
        (0.72f, 0.7f),
        (1, 0.24f),
    ];

    // The right half of such a ring, seen from above: its corners from the front to the back. The front is broad and flat.
    private static readonly Vector2[] StoneCorners = [new(0.64f, 1), new(1, 0.34f), new(0.94f, -0.52f), new(0.48f, -1)];

    // The brightness of a stone's shaded side, as a fraction of its colour's. The stone creature's eyes are often there, and must be seen.
    private const float StonesShade = 0.84f;

    private static readonly SKColor Brow = Tones.Parse("#5d626e");
    private static readonly SKColor Toadstool = Tones.Parse("#e0493c");

    // A boulder that has got up. It has a cross face, moss and a toadstool on top, and two stones for fists. Its portrait shows the same
    // face.
    private static void Rock(Model model, Dress dress, Motion motion)
    {
        var (stone, moss) = (dress.Colour("skin", "#9a9fa6"), dress.Colour("hair", "#6f9a55"));
        if (motion.Lies)
        {
            Shard(model, motion.Frame, stone, moss);
            return;
        }
        var blow = motion.Blow;
        var bob = motion.Bob;
        foreach (var side in BothSides)
        {
            var phase = side < 0 ? 0 : 0.5f;
            Stone(model, V(side * 4.6f, motion.Swing(phase) * 2.6f + 0.8f, 2.6f + motion.Rise(phase) * 1.6f), V(3.7f, 4, 2.7f), stone);
        }

        var standing = model.Frame;
        model.Frame = Matrix4x4.CreateRotationX(blow > 0.4f ? -0.14f : 0) * Matrix4x4.CreateTranslation(0, 0, 14.4f + bob) * standing;
        Stone(model, default, V(10.2f, 8.4f, 11), stone);
        Brows(model, stone, isAwake: true);
        Jaw(model, roars: blow >= 0);
        StoneTop(model, moss);
        model.Frame = standing;

        // The right fist comes down on the enemy.
        var swing = blow < 0 ? V(0, -motion.Swing() * 2.4f, 0) : V(0, 2 + blow * 7, MathF.Sin((0.25f + blow * 0.75f) * MathF.PI) * 15 - 2);
        Stone(model, V(13.4f, 2.6f, 8 + bob) + swing, V(4.2f, 4.4f, 4.3f), stone);
        Stone(model, V(-13.4f, 2.6f + motion.Swing() * 2.4f, 8 + bob), V(4.2f, 4.4f, 4.3f), stone);
    }

    // Adds a piece of a beaten stone creature: its top, its brows, its jaw, or a plain stone. Each has its own middle as the origin.
    private static void Shard(Model model, int number, SKColor stone, SKColor moss)
    {
        var (place, half) = number switch
        {
            0 => (V(0, 0, -6.8f), V(8, 7, 4.4f)),
            1 => (V(0, 0, 2), V(9.2f, 7.4f, 4.6f)),
            2 => (V(0, 0, 6.2f), V(7.6f, 7.8f, 3.8f)),
            _ => (default, V(4.4f, 4.6f, 4.4f)),
        };
        Stone(model, default, half, stone);
        model.Frame = Matrix4x4.CreateTranslation(place) * model.Frame;
        if (number == 0)
            StoneTop(model, moss);
        else if (number == 1)
            Brows(model, stone, isAwake: false);
        else if (number == 2)
            Jaw(model, roars: false);
    }

    // Adds a stone with flat faces.
    private static void Stone(Model model, Vector3 middle, Vector3 half, SKColor colour)
    {
        model.Part(StonesShade);
        var count = 2 * StoneCorners.Length;
        for (var ring = 1; ring < StoneRings.Length; ring++)
        for (var corner = 0; corner < count; corner++)
            model.Sheet(
                [
                    [Corner(ring, corner), Corner(ring, corner + 1)],
                    [Corner(ring - 1, corner), Corner(ring - 1, corner + 1)],
                ],
                colour
            );
        var last = StoneRings.Length - 1;
        model.Sheet([.. Enumerable.Range(0, count / 2).Select(row => new[] { Corner(last, count - 1 - row), Corner(last, row) })], colour);

        Vector3 Corner(int ring, int corner)
        {
            corner %= count;
            var (height, width) = StoneRings[ring];
            var place = corner < StoneCorners.Length ? StoneCorners[corner] : StoneCorners[count - 1 - corner] * new Vector2(-1, 1);
            return middle + V(place.X * width, place.Y * width, height) * half;
        }
    }

    // Adds eyes and brows to the front of a stone, whose middle is the origin.
    private static void Brows(Model model, SKColor stone, bool isAwake)
    {
        foreach (var side in BothSides)
        {
            model.Part(shade: 1);
            if (isAwake)
                Eye(model, side);
            else
                model.Limb(V(side * 2, 8.4f, -0.4f), V(side * 6, 8, 0.2f), 0.5f, Dark);
            model.Part();
            model.Limb(V(side * 1.3f, 9.2f, 1.5f), V(side * 7, 7.8f, 4.1f), 1.1f, 1.3f, Brow);
        }
        model.Part();
        model.Limb(V(0, 8.6f, 0.4f), V(0, 9.2f, -2.4f), 0.7f, 1.6f, stone.Mix(White, 0.25f));
    }

    private static void Eye(Model model, float side)
    {
        var eye = V(side * 3.9f, 7.9f, 0.2f);
        model.Egg(eye, V(2.6f, 1.1f, 2.2f), Tones.Parse("#ffd45a"));
        model.Egg(eye + V(-side * 0.4f, 0.9f, -0.1f), V(1.05f, 0.5f, 1.15f), Tones.Parse("#a8431f"));
        model.Egg(eye + V(-side * 0.4f, 1.3f, -0.1f), V(0.55f, 0.4f, 0.65f), Dark);
    }

    // Adds a mouth, whose teeth are broken stones.
    private static void Jaw(Model model, bool roars)
    {
        var open = roars ? 1.5f : 0;
        model.Part();
        model.Plate(
            [V(-4.2f, 8, -6.6f - open), V(-2.7f, 8.4f, -4.2f), V(0, 8.6f, -4.7f), V(2.7f, 8.4f, -4), V(4.2f, 8, -6.6f - open)],
            Tones.Parse("#3a3a44"),
            0.4f
        );
        foreach (var (x, up) in new[] { (-2.3f, -1f), (2.3f, -1f), (0f, 1f) })
        {
            model.Part();
            var root = V(x, 9.2f, up < 0 ? -4.4f : -6.5f - open);
            model.Plate([root - V(0.9f, 0, 0), root + V(0.9f, 0, 0), root + V(0, 0, up * 1.7f)], Tones.Parse("#d3d8df"), 0.2f);
        }
    }

    // Adds moss that hangs down at the stone's upper rim, and a toadstool with spots.
    private static void StoneTop(Model model, SKColor moss)
    {
        model.Part();
        model.Egg(V(0, 0, 7.6f), V(7.5f, 6.6f, 4.2f), moss);
        for (var i = 0; i < 14; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 14);
            model.Egg(V(sin * 6.9f, cos * 6, 6.9f - i % 2 * 0.8f), V(1.7f, 1.7f, 1.9f), moss);
        }
        var stalk = V(2.6f, 0, 11.4f);
        model.Part();
        model.Limb(stalk, stalk + V(0, 0, 4.4f), 1, 0.8f, Bone);
        model.Part();
        var cap = stalk + V(0, 0, 4.2f);
        model.Egg(cap, V(3.6f, 3.6f, 3), Toadstool, new Vector4(0, 0, -1, 0));
        foreach (var (x, y, z) in new[] { (-1.4f, 2.3f, 1.8f), (1.5f, 2.4f, 1.5f), (0.2f, 0.6f, 2.9f) })
            model.Egg(cap + V(x, y, z), V(0.7f, 0.7f, 0.6f), White);
    }
}
