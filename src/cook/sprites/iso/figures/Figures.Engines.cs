using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    private static void Catapult(Model model, Motion motion)
    {
        // While the pictures of the walk are shown once, the wheels turn by two of their six spokes. They then look as at the beginning, so
        // the movement repeats without a jump.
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
        // The arm lies back while the catapult is loaded, and stands up after the shot.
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

    // A wheel with a rim, spokes and a hub in the given colour.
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
        // While the pictures of the walk are shown once, the wheels turn by two of their six spokes. They then look as at the beginning, so
        // the movement repeats without a jump.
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
        // The wagon's cover. It has a dark inside, an open end, and a band in the middle of its cloth.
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
