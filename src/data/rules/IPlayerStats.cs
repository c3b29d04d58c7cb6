namespace DataCenter;

/// <summary>A player's lasting bonuses, for the rules of troops.</summary>
public interface IPlayerStats
{
    /// <summary>
    /// Returns the sum of the stats of this type that hold for exactly this target. Without a target, it is the sum of those that hold for
    /// all targets.
    /// </summary>
    float GetTotal(EStatType type, EStatTargetType targetType = default, string targetId = "");

    /// <summary>Returns what one source, such as the VIP level, adds to the stats that hold for all targets.</summary>
    float GetPart(EStatType type, EStatReason reason);

    /// <summary>Returns the formula with this id; null when the tables have none.</summary>
    StatFormula? GetStatFormula(string id);
}
