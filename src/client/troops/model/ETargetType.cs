namespace Verdanth;

/// <summary>What a troop is formed for.</summary>
public enum ETargetType
{
    None,

    /// <summary>To attack or gather from a target, or to go to a position.</summary>
    Action,
    Rally,
    RallyJoin,
    Stay,
    AdventureTroopSetting,
}
