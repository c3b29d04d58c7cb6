namespace Verdanth;

/// <summary>What a figure of a troop is seen doing.</summary>
public enum AnimationType
{
    Move,
    Attack,
    Idle,
    Salute,

    // Attacks of bosses, each with a movement of its own.
    SpecialAttack1,
    SpecialAttack2,
    SpecialAttack3,
    SpecialAttack4,

    // The fall of a boss that is beaten.
    Defeat,
}
