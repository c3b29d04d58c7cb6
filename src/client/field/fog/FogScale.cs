using Engine;

namespace Verdanth;

/// <summary>
/// How large the fog's clouds are drawn. They come in sizes that are each twice the one before, so that they look alike at every zoom; one
/// size gives way to the next while the camera moves.
/// </summary>
/// <param name="Size">Units of the map that one picture of the clouds covers.</param>
/// <param name="Next">From 0 to 1: how much of the next larger size is seen already.</param>
public readonly record struct FogScale(float Size, float Next)
{
    // Of the way from one size to the next, so much is spent changing.
    private const float Change = 0.15f;

    // In pictures of the clouds, how far the wind takes them in a second.
    private const float Wind = 0.0035f;

    /// <summary>How far they have drifted to the right, in pictures.</summary>
    public static float Drift => (float)(GameClock.Time * Wind % 1000);

    public static FogScale For(float wanted)
    {
        var steps = MathF.Log2(wanted);
        var size = MathF.Floor(steps);
        return new(MathF.Pow(2, size), MathF.Max((steps - size - 1 + Change) / Change, 0));
    }
}
