using Engine;

namespace Verdanth;

/// <summary>
/// How trees and all else that grows give way to whoever comes: each fades at its own size, and so fast that it is hardly seen through.
/// </summary>
public static class GivingWay
{
    private const float GoSeconds = 0.12f,
        ComeSeconds = 0.35f;

    /// <summary>
    /// How many times as fast single trees come and go with the camera's distance, when others grow over them or shrink: no wood is pale for long, and
    /// both are drawn meanwhile.
    /// </summary>
    public const float ZoomPace = 3;

    /// <summary>How clearly one is seen after a moment, from 0 to 1.</summary>
    public static float Step(float presence, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, presence - seconds / GoSeconds, presence + seconds / ComeSeconds);
}
