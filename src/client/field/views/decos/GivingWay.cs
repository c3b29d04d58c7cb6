namespace Verdanth;

/// <summary>How trees and all else that grows give way to whoever comes: they fade, at their own size, and come back behind him.</summary>
public static class GivingWay
{
    private const float GoSeconds = 0.35f,
        ComeSeconds = 0.9f;

    /// <summary>Where armies have fought, nothing grows for so long: not over the fallen, nor while anybody remembers.</summary>
    public const float FallowSeconds = 120;

    /// <summary>How clearly one is seen after a moment, from 0 to 1.</summary>
    public static float Step(float presence, bool isWanted, float seconds) =>
        Math.Clamp(isWanted ? 1 : 0, presence - seconds / GoSeconds, presence + seconds / ComeSeconds);
}
