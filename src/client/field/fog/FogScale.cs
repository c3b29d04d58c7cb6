using Engine;

namespace Verdanth;

/// <summary>
/// How large the fog's clouds are drawn. They come in sizes of which every second one is twice as large, so that they look alike at every
/// zoom; one size gives way to the next while the camera moves.
/// </summary>
/// <param name="Size">Units of the map that one picture of the clouds covers.</param>
/// <param name="NextSize">The size that follows.</param>
/// <param name="Next">From 0 to 1: how much of the next larger size is seen already.</param>
public readonly record struct FogScale(float Size, float NextSize, float Next)
{
    // Of the way from one size to the next, so much is spent changing.
    private const float Change = 0.25f;

    // On the whole they are somewhat smaller than wanted, in doublings.
    private const float Smaller = 0.2f;

    // In pictures of the clouds, how far the wind takes them in a second.
    private const float Wind = 0.003f;

    // They drift in steps of less than half a pixel, so that most frames find the whole sky as it was.
    private const double StepsInSecond = 8;

    /// <summary>How far they have drifted to the right after so many seconds of wind, in pictures.</summary>
    public static float DriftAfter(double seconds) => (float)(Math.Floor(seconds * StepsInSecond) / StepsInSecond * Wind % 1000);

    public static FogScale For(float wanted)
    {
        var steps = MathF.Log2(wanted) * 2;
        var step = (int)MathF.Floor(steps);
        return new(SizeOf(step), SizeOf(step + 1), MathF.Max((steps - step - 1 + Change) / Change, 0));
    }

    /// <summary>
    /// For clouds that the land shines through, two sizes of which would hide more of it. They keep their shape until the view is about twice as wide
    /// or half: then the nearer size takes the place of this one in its own time, by such a part in this frame, and is alone.
    /// </summary>
    public FogScale TurnTo(float wanted, float part)
    {
        var goal = MathF.Round(MathF.Log2(wanted) - Smaller);
        var doublings = Math.Clamp(MathF.Log2(Size) + Next, goal - 1, goal + 1);
        doublings = MathF.Abs(goal - doublings) <= part ? goal : doublings + MathF.CopySign(part, goal - doublings);
        var size = MathF.Pow(2, MathF.Floor(doublings));
        return new(size, 2 * size, doublings - MathF.Floor(doublings));
    }

    private static float SizeOf(int step) => MathF.Pow(2, step / 2f);
}
