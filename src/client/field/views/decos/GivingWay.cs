namespace Verdanth;

/// <summary>
/// How trees and other plants disappear where soldiers, cities or other objects are. Each plant fades quickly and keeps its size. Behind
/// marching soldiers the plants stay away for a while, which leaves a lane. When a tree of a wood comes back, it is a little smaller at
/// first, and grows.
/// </summary>
public static class GivingWay
{
    private const float FadeOutSeconds = 0.12f;
    private const float FadeInSeconds = 0.12f;
    private const float GrowSeconds = 0.8f;

    // Soldiers who march through a wood leave a lane without trees. The first trees come back there this many seconds after the soldiers
    // have passed.
    private const float FirstTreeSeconds = 5;

    // The last trees come back this many seconds after soldiers have passed through a wood. The lane that the soldiers have left closes so
    // slowly that nobody notices.
    private const float LastTreeSeconds = 60;

    // Trees that were removed for soldiers come back only at fixed times, which are this many seconds apart and the same for the whole map.
    // Between these times the woods don't have to be drawn anew, which saves time.
    private const double SecondsBetweenReturns = 3;

    /// <summary>Where armies have fought, trees come back this much later, so that none stands among the fallen.</summary>
    public const float FallowSeconds = 5;

    /// <summary>
    /// While the camera's distance changes, larger trees beside a city replace smaller ones. They then fade this many times faster than
    /// usual, so that the player sees half-transparent trees only briefly.
    /// </summary>
    public const float ZoomPace = 3;

    /// <summary>Returns a plant's opacity after `seconds` more, from 0 to 1. `presence` is its opacity now.</summary>
    public static float Step(float presence, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, presence - seconds / FadeOutSeconds, presence + seconds / FadeInSeconds);

    /// <summary>
    /// Returns how much of a wood's tree has grown after `seconds` more, from 0 to 1. `height` is how much has grown now.
    /// </summary>
    public static float Grow(float height, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, height - seconds / FadeOutSeconds, height + seconds / GrowSeconds);

    /// <summary>
    /// Whether a tree has to stay away, since soldiers were at its position at the time `troddenAt`. `luck`, from 0 to 1, decides for how
    /// long: trees with a low number come back first.
    /// </summary>
    public static bool IsInLane(double troddenAt, float luck)
    {
        var comersAt = Math.Floor(GameClock.Time / SecondsBetweenReturns) * SecondsBetweenReturns;
        return comersAt < troddenAt + FirstTreeSeconds + (LastTreeSeconds - FirstTreeSeconds) * luck;
    }
}
