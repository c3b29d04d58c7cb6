namespace Verdanth;

/// <summary>How trees shrink into the ground before whoever comes, and grow again behind him.</summary>
public static class GivingWay
{
    public const float ShrinkSeconds = 0.4f,
        GrowSeconds = 5;

    /// <summary>Where armies have fought, nothing grows for so long: not over the fallen, nor while anybody remembers.</summary>
    public const float FallowSeconds = 120;

    /// <summary>What is left of one after a moment, from 0 to 1.</summary>
    public static float Step(float left, bool isInTheWay, float seconds) =>
        Math.Clamp(isInTheWay ? 0 : 1, left - seconds / ShrinkSeconds, left + seconds / GrowSeconds);

    /// <summary>In parts of its own size.</summary>
    public static float SizeOf(float left) => left * left * (3 - 2 * left);
}
