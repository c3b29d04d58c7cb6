namespace Engine;

/// <summary>How the speed of a movement changes. The names tell where it is slow: `In` at the start, `Out` at the end.</summary>
public enum Ease
{
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
}

public static class Easing
{
    /// <summary>
    /// Returns how far the movement has come after this part of its time. Both go from 0 to 1, but back and elastic movements overshoot.
    /// </summary>
    public static float Apply(this Ease ease, float time)
    {
        if (ease == Ease.Linear)
            return time;
        var family = ((int)ease - 1) / 3;
        return (((int)ease - 1) % 3) switch
        {
            0 => In(family, time),
            1 => 1 - In(family, 1 - time),
            _ => time < 0.5f ? In(family, time * 2) / 2 : 1 - In(family, 2 - time * 2) / 2,
        };
    }

    private static float In(int family, float t) =>
        family switch
        {
            0 => 1 - MathF.Cos(t * MathF.PI / 2),
            1 => t * t,
            2 => t * t * t,
            3 => t * t * t * t,
            4 => t * t * t * t * t,
            5 => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
            6 => 1 - MathF.Sqrt(Math.Max(0, 1 - t * t)),
            7 => t * t * (2.70158f * t - 1.70158f),
            8 when t <= 0 => 0,
            8 when t >= 1 => 1,
            8 => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * (2 * MathF.PI) / 0.3f),
            _ => 1 - BounceOut(1 - t),
        };

    private static float BounceOut(float t)
    {
        const float strength = 7.5625f;
        const float part = 2.75f;
        if (t < 1 / part)
            return strength * t * t;
        if (t < 2 / part)
            return strength * (t -= 1.5f / part) * t + 0.75f;
        if (t < 2.5f / part)
            return strength * (t -= 2.25f / part) * t + 0.9375f;
        return strength * (t -= 2.625f / part) * t + 0.984375f;
    }
}
