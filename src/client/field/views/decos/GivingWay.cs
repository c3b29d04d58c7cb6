using Engine;

namespace Verdanth;

/// <summary>
/// How trees and other plants give way to soldiers and places: each fades without shrinking, so fast that it is hardly seen through. Behind
/// soldiers plants stay away for a while, which leaves a lane. A tree of a wood comes back a little smaller, and grows.
/// </summary>
public static class GivingWay
{
    private const float FadeOutSeconds = 0.12f;
    private const float FadeInSeconds = 0.12f;
    private const float GrowSeconds = 0.8f;

    // The first trees of a lane come back this long after the soldiers.
    private const float FirstTreeSeconds = 5;

    // The last trees of a lane come back this long after the soldiers: so slowly that nobody sees the wood close.
    private const float LastTreeSeconds = 60;

    // Trees only come back at moments that are this far apart, and everywhere together. Between them the land is at rest, and a single
    // picture of it is drawn.
    private const double SecondsBetweenReturns = 3;

    /// <summary>Where armies have fought, trees come back this much later, so that none stands among the fallen.</summary>
    public const float FallowSeconds = 5;

    /// <summary>
    /// Trees beside a city fade this many times faster when the camera's distance changes and larger trees replace smaller ones. During the
    /// fade both are drawn, and look pale.
    /// </summary>
    public const float ZoomPace = 3;

    /// <summary>Returns how clearly a plant is seen after `seconds` more, from 0 to 1. `presence` is how clearly it is seen now.</summary>
    public static float Step(float presence, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, presence - seconds / FadeOutSeconds, presence + seconds / FadeInSeconds);

    /// <summary>
    /// Returns how much of a wood's tree has grown after `seconds` more, from 0 to 1. `height` is how much has grown now.
    /// </summary>
    public static float Grow(float height, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, height - seconds / FadeOutSeconds, height + seconds / GrowSeconds);

    /// <summary>
    /// Whether a tree has to stay away, since soldiers were in its place at `troddenAt`. `luck`, from 0 to 1, decides how long this tree
    /// waits.
    /// </summary>
    public static bool IsInLane(double troddenAt, float luck)
    {
        var comersAt = Math.Floor(GameClock.Time / SecondsBetweenReturns) * SecondsBetweenReturns;
        return comersAt < troddenAt + FirstTreeSeconds + (LastTreeSeconds - FirstTreeSeconds) * luck;
    }
}
