namespace Verdanth;

/// <summary>Who is coming. The names are part of the keys under which muted warnings are stored.</summary>
public enum EEarlyWarningCategory
{
    Support,
    Attack,
    RallyAttack,
    Scout,
}

/// <summary>The two looks of the screen's edge.</summary>
public enum EEarlyWarningEffectType
{
    Ally,
    Enemy,
}
