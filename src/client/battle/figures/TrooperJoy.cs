using Engine;

namespace Verdanth;

/// <summary>
/// Somebody's side has won. From that moment on he leaps once in each wave of joy that runs through his army; who carries the banner swings
/// it all the time.
/// </summary>
internal sealed class TrooperJoy(Joy joy, double from, bool swingsBanner)
{
    // From these parts of a leap's height on he is drawn with his weapon higher.
    private const float FirstLift = 0.2f;
    private const float SecondLift = 0.7f;

    // Of a banner, in radians a second.
    private const float Swing = 5;

    /// <summary>How high he is, and which of his pictures shows that.</summary>
    public (float Up, int Picture) Move(double now)
    {
        var age = (float)(now - from);
        if (swingsBanner)
            return (0, (int)MathF.Round(1 + MathF.Sin(age * Swing)));
        var part = age % joy.Every / joy.Seconds;
        var up = part < 1 ? MathF.Sin(part * MathF.PI) : 0;
        var picture =
            up < FirstLift ? 0
            : up < SecondLift ? 1
            : 2;
        return (up * joy.Height, picture);
    }

    public bool HasBegun(double now) => now >= from;
}
