using Engine;

namespace Verdanth;

/// <summary>
/// How large the fog's clouds are drawn. They come in sizes of which every second one is twice as large, so that they look alike at every
/// zoom; one size gives way to the next while the camera moves.
/// </summary>
/// <param name="Size">Units of the map that one picture of the clouds covers.</param>
/// <param name="Step">The size's number.</param>
/// <param name="Next">From 0 to 1: how much of the next larger size is seen already.</param>
public readonly record struct FogScale(float Size, int Step, float Next)
{
    // Of the way from one size to the next, so much is spent changing.
    private const float Change = 0.25f;

    // In pictures of the clouds, how far the wind takes them in a second.
    private const float Wind = 0.003f;

    // They drift in steps of less than half a pixel, so that most frames find the whole sky as it was.
    private const double StepsInSecond = 8;

    /// <summary>How far they have drifted to the right after so many seconds of wind, in pictures.</summary>
    public static float DriftAfter(double seconds) => (float)(Math.Floor(seconds * StepsInSecond) / StepsInSecond * Wind % 1000);

    /// <summary>The size that follows.</summary>
    public float NextSize => SizeOf(Step + 1);

    public static FogScale For(float wanted)
    {
        var steps = MathF.Log2(wanted) * 2;
        var step = (int)MathF.Floor(steps);
        return new(SizeOf(step), step, MathF.Max((steps - step - 1 + Change) / Change, 0));
    }

    /// <summary>
    /// For clouds that the land shines through, two sizes of which would only be haze: the nearer size takes the place of the last one in its own time,
    /// by such a part in this frame, and then is alone.
    /// </summary>
    public FogScale TurnFrom(in FogScale last, float part)
    {
        var goal = Step + MathF.Round(Next);
        var steps = Math.Clamp(last.Step + last.Next, goal - 1, goal + 1);
        steps = MathF.Abs(goal - steps) <= part ? goal : steps + MathF.CopySign(part, goal - steps);
        var step = (int)MathF.Floor(steps);
        return new(SizeOf(step), step, steps - step);
    }

    private static float SizeOf(int step) => MathF.Pow(2, step / 2f);
}
