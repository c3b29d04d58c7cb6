using Engine;

namespace Verdanth;

/// <summary>
/// How trees and all else that grows give way to whoever comes, at their own size. Before soldiers each goes at once, and it stays away for a
/// while behind them, so that they leave a lane. For all else, as a city or a zoom, they fade.
/// </summary>
public static class GivingWay
{
    private const float GoSeconds = 0.35f,
        ComeSeconds = 0.9f,
        AtOnceSeconds = 0.2f;

    // The lane behind an army closes tree by tree, but soon: a wood that changes is dear to draw.
    private const float LaneSeconds = 7,
        LongestLaneSeconds = 8.5f;

    /// <summary>Where armies have fought, nothing grows for so long: not over the fallen, nor while anybody remembers.</summary>
    public const float FallowSeconds = 120;

    /// <summary>How many times as fast single trees go when others have grown over them as the camera rose: nobody sees that, and both are drawn.</summary>
    public const float OutgrownPace = 3;

    /// <summary>How clearly one is seen after a moment, from 0 to 1. `troddenAt` is when soldiers were last in its place.</summary>
    public static float Step(float presence, bool isWanted, float seconds, double troddenAt)
    {
        var isAtOnce = GameClock.Time < troddenAt + LongestLaneSeconds + 1;
        return Math.Clamp(
            isWanted ? 1 : 0,
            presence - seconds / (isAtOnce ? AtOnceSeconds : GoSeconds),
            presence + seconds / (isAtOnce ? AtOnceSeconds : ComeSeconds)
        );
    }

    /// <summary>Soldiers have just been there. Each waits for a time of its own, by its `luck` from 0 to 1.</summary>
    public static bool IsInLane(double troddenAt, float luck) =>
        GameClock.Time < troddenAt + LaneSeconds + (LongestLaneSeconds - LaneSeconds) * luck;
}
