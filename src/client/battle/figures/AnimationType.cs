namespace Verdanth;

/// <summary>What a figure of a troop is seen doing.</summary>
public enum AnimationType
{
    Move,
    Attack,
    Idle,
    Salute,

    // Those of bosses: each is a blow with a movement of its own.
    SpecialAttack1,
    SpecialAttack2,
    SpecialAttack3,
    SpecialAttack4,

    // A boss is beaten.
    Defeat,
}
