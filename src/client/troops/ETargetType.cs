namespace Verdanth;

/// What a troop is formed for.
public enum ETargetType
{
    None,
    /// To attack, gather or go there.
    Action,
    Rally,
    RallyJoin,
    Stay,
    AdventureTroopSetting,
}
