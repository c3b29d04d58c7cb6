namespace Verdanth;

/// <summary>What a figure of a troop is seen doing.</summary>
public enum AnimationType
{
    Move,
    Attack,
    Idle,
    Salute,
}
