namespace Verdanth;

/// <summary>What is coming. Muted warnings are stored under keys that contain these names, so the names must not change.</summary>
public enum EEarlyWarningCategory
{
    Support,
    Attack,
    RallyAttack,
    Scout,
}

/// <summary>The colours in which the screen's edge can glow: for help from allies, or for enemies.</summary>
public enum EEarlyWarningEffectType
{
    Ally,
    Enemy,
}
