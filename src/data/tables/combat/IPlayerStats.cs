namespace DataCenter;

/// <summary>A player's lasting bonuses, as far as the rules of troops ask for them.</summary>
public interface IPlayerStats
{
    /// <summary>The sum of the stats of a type that hold for exactly this target; without one, of those that hold for all.</summary>
    float GetTotal(EStatType type, EStatTargetType targetType = default, string targetId = "");

    /// <summary>What one source adds to a stat that holds for all targets.</summary>
    float GetPart(EStatType type, EStatReason reason);

    /// <summary>Null for a name that the tables don't know.</summary>
    StatFormula? GetStatFormula(string id);
}
