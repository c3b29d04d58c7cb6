namespace Verdanth;

/// <summary>
/// Lets a figure celebrate a victory from the time `from` on. The figure leaps again and again, as `joy` says. The bearer of the banner
/// does not leap, but swings the banner.
/// </summary>
internal sealed class TrooperJoy(Joy joy, double from, bool swingsBanner)
{
    // From these fractions of a leap's height on, the figure is drawn with its weapon raised higher.
    private const float FirstLift = 0.2f;
    private const float SecondLift = 0.7f;

    // How fast a banner swings, in radians a second.
    private const float BannerSwing = 5;

    /// <summary>Returns how high above the ground the figure is, and the number of the picture to show.</summary>
    public (float Up, int Picture) Move(double now)
    {
        var age = (float)(now - from);
        if (swingsBanner)
            return (0, (int)MathF.Round(1 + MathF.Sin(age * BannerSwing)));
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
