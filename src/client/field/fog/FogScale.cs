namespace Verdanth;

/// <summary>
/// How large the fog's clouds are drawn. They come in fixed sizes, and change from one to the next as the camera's distance changes, so
/// that they look alike at every zoom.
/// </summary>
/// <param name="Size">Units of the map that one picture of the clouds covers.</param>
/// <param name="NextSize">The size that follows.</param>
/// <param name="Next">From 0 to 1: how much of the next larger size is seen already.</param>
public readonly record struct FogScale(float Size, float NextSize, float Next)
{
    // Clouds are drawn only in certain sizes. While the camera moves away, the next larger size appears in the last part of the way from
    // one size to the next. This is the length of that part, as a fraction of the way.
    private const float ChangePart = 0.25f;

    // Transparent clouds are drawn smaller than opaque ones: the wanted size is divided by 2 to the power of this number.
    private const float SizeReduction = 0.2f;

    // How far the wind moves the clouds in a second, as a fraction of the width of their texture.
    private const float WindSpeed = 0.003f;

    // The wind moves the clouds this many times a second, by about half a pixel each time. Between two such steps they need not be painted
    // again.
    private const double StepsPerSecond = 8;

    /// <summary>Returns how far the clouds have moved to the right after so many seconds of wind, in widths of their texture.</summary>
    public static float DriftAfter(double seconds) => (float)(Math.Floor(seconds * StepsPerSecond) / StepsPerSecond * WindSpeed % 1000);

    /// <summary>
    /// Returns the scale of opaque clouds. `wanted` is the width that one repetition of their texture should have, in map units.
    /// </summary>
    public static FogScale For(float wanted)
    {
        var steps = MathF.Log2(wanted) * 2;
        var step = (int)MathF.Floor(steps);
        return new(SizeOf(step), SizeOf(step + 1), MathF.Max((steps - step - 1 + ChangePart) / ChangePart, 0));
    }

    /// <summary>
    /// Returns the scale in the next frame for clouds that the land shines through. While these clouds change their size, both sizes are
    /// drawn over each other and hide more of the land. So the clouds keep their size until the width that the camera shows has about
    /// doubled or halved. Then they change over several frames, by `part` of the change in each frame.
    /// </summary>
    public FogScale TurnTo(float wanted, float part)
    {
        var goal = MathF.Round(MathF.Log2(wanted) - SizeReduction);
        var doublings = Math.Clamp(MathF.Log2(Size) + Next, goal - 1, goal + 1);
        doublings = MathF.Abs(goal - doublings) <= part ? goal : doublings + MathF.CopySign(part, goal - doublings);
        var size = MathF.Pow(2, MathF.Floor(doublings));
        return new(size, 2 * size, doublings - MathF.Floor(doublings));
    }

    private static float SizeOf(int step) => MathF.Pow(2, step / 2f);
}
