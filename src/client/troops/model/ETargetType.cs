namespace Verdanth;

/// <summary>What a troop is formed for.</summary>
public enum ETargetType
{
    None,

    /// <summary>To attack, gather or go there.</summary>
    Action,
    Rally,
    RallyJoin,
    Stay,
    AdventureTroopSetting,
}
