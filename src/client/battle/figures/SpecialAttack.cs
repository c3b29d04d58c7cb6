using System.Numerics;

namespace Verdanth;

/// <summary>How a boss's special attacks move the whole figure, beyond the blow that they all are, and how it flinches.</summary>
public static class SpecialAttack
{
    private const double PictureSeconds = 0.13,
        FlinchSeconds = 0.34;

    private const float Rush = 1.6f,
        Leap = 0.5f,
        Sweep = 0.7f,
        Recoil = 0.7f;

    /// <summary>For each picture; null for what is as fast as others do it.</summary>
    public static double? SecondsOf(AnimationType animation) =>
        animation switch
        {
            AnimationType.Flinch => FlinchSeconds,
            >= AnimationType.SpecialAttack1 => PictureSeconds,
            _ => null,
        };

    /// <summary>The attack that stands at this place of the boss's row, from 0 on.</summary>
    public static AnimationType At(int place) => AnimationType.SpecialAttack1 + Math.Clamp(place, 0, 3);

    /// <summary>From the figure's place, in units of the formation, when this part of the attack is over. `ahead` is where it looks.</summary>
    public static Vector2 GetShift(AnimationType attack, Vector2 ahead, float part) =>
        attack switch
        {
            AnimationType.SpecialAttack2 => ahead * (Rush * MathF.Sin(part * MathF.PI)),
            AnimationType.SpecialAttack3 => new Vector2(0, Leap * 4 * part * (1 - part)),
            AnimationType.SpecialAttack4 => new Vector2(ahead.Y, -ahead.X) * (Sweep * MathF.Sin(part * MathF.Tau)),
            AnimationType.Flinch => ahead * (-Recoil * MathF.Sin(part * MathF.PI)),
            _ => Vector2.Zero,
        };
}
