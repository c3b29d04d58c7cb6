using System.Numerics;

namespace Cook.Sprites.Iso;

public static partial class Figures
{
    /// <summary>A boulder that has got up: a cross face in the stone, moss and a toadstool on top, and two stones for fists.</summary>
    private static void Rock(Model model, Dress dress, Motion motion)
    {
        var stone = dress.Colour("skin", "#9a9fa6");
        var moss = dress.Colour("hair", "#6f9a55");
        var blow = motion.Blow;
        var lean = blow > 0.4f ? 1.6f : 0;
        var bob = motion.Bob;
        foreach (var side in BothSides)
        {
            var phase = side < 0 ? 0 : 0.5f;
            var foot = V(side * 4.4f, motion.Swing(phase) * 2.6f + 0.6f, 2.4f + motion.Rise(phase) * 1.6f);
            model.Part();
            model.Limb(V(side * 3.8f, 0, 6), foot, 3, 3.2f, stone);
        }

        var middle = V(0, lean, 13 + bob);
        model.Part();
        model.Limb(V(0, 0, 10.5f + bob), middle + V(0, 0, 3), 9.4f, 9, stone);
        StoneFace(model, middle);
        model.Part();
        model.Egg(middle + V(-3.4f, -0.6f, 7.4f), V(5.6f, 6, 5), moss);
        model.Egg(middle + V(3.6f, -0.4f, 7), V(5.2f, 6, 4.8f), moss);
        model.Egg(middle + V(0, 0, 8.4f), V(6, 6.4f, 5), moss);
        model.Part();
        model.Limb(middle + V(1.5f, 0, 13), middle + V(1.5f, 0, 15.4f), 1.1f, Bone);
        model.Part();
        model.Egg(middle + V(1.5f, 0, 16), V(3, 3, 2.1f), Tones.Parse("#e0523f"), new Vector4(0, 0, -1, 0.2f));
        model.Egg(middle + V(0.6f, 2, 17.2f), V(0.8f, 0.8f, 0.6f), White);

        // The right fist comes down on the enemy.
        var swing = blow < 0 ? V(0, -motion.Swing() * 2.4f, 0) : V(0, 2 + blow * 7, MathF.Sin((0.25f + blow * 0.75f) * MathF.PI) * 15 - 2);
        model.Part();
        model.Ball(V(11.8f, 2.4f, 8 + bob) + swing, 4.2f, stone);
        model.Part();
        model.Ball(V(-11.8f, 2.4f + motion.Swing() * 2.4f, 8 + bob), 4.2f, stone);
    }

    private static void StoneFace(Model model, Vector3 middle)
    {
        foreach (var side in BothSides)
        {
            var eye = middle + V(side * 3.9f, 8, 1.6f);
            model.Egg(eye, V(2, 1, 1.8f), Tones.Parse("#ffd23c"));
            model.Egg(eye + V(-side * 0.3f, 0.8f, -0.2f), V(0.8f, 0.5f, 1.1f), Dark);
            model.Limb(eye + V(-side * 2.4f, 0.9f, 1.2f), eye + V(side * 2.2f, 0.1f, 3), 0.85f, Dark);
        }
        model.Limb(middle + V(-2.6f, 8.3f, -3.8f), middle + V(2.6f, 8.3f, -3.4f), 0.8f, Dark);
    }
}
