using Engine;

namespace Verdanth;

/// <summary>
/// How trees and all else that grows give way to whoever comes: each fades at its own size, and so fast that it is hardly seen through. It stays
/// away for a while behind soldiers, so that they leave a lane. A wood's tree is hardly seen through either: it comes back a little smaller, and grows.
/// </summary>
public static class GivingWay
{
    private const float GoSeconds = 0.12f;
    private const float ComeSeconds = 0.12f;
    private const float GrowSeconds = 0.8f;

    // The lane behind an army closes tree by tree, so slowly that nobody sees a wood come back.
    private const float LaneSeconds = 5;
    private const float LongestLaneSeconds = 60;

    // Trees come back at the same moments everywhere: between them the land rests, and one picture serves for it.
    private const double SecondsBetweenComers = 3;

    /// <summary>Where armies have fought, trees wait so much longer: none stands among the fallen.</summary>
    public const float FallowSeconds = 5;

    /// <summary>
    /// How many times as fast single trees come and go with the camera's distance, when others grow over them or shrink: no wood is pale for long, and
    /// both are drawn meanwhile.
    /// </summary>
    public const float ZoomPace = 3;

    /// <summary>How clearly one is seen after a moment, from 0 to 1.</summary>
    public static float Step(float presence, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, presence - seconds / GoSeconds, presence + seconds / ComeSeconds);

    /// <summary>How much of a wood's tree is there after a moment, from 0 to 1.</summary>
    public static float Grow(float height, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, height - seconds / GoSeconds, height + seconds / GrowSeconds);

    /// <summary>Soldiers have just been there. Each waits for a time of its own, by its `luck` from 0 to 1.</summary>
    public static bool IsInLane(double troddenAt, float luck)
    {
        var comersAt = Math.Floor(GameClock.Time / SecondsBetweenComers) * SecondsBetweenComers;
        return comersAt < troddenAt + LaneSeconds + (LongestLaneSeconds - LaneSeconds) * luck;
    }
}
