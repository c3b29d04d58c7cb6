namespace Realm;

/// <summary>How often a player has done the deeds that each attainment counts, since the city was founded.</summary>
[Kept]
public sealed class Tally
{
    /// <summary>The totals by the attainment's template id.</summary>
    public readonly Dictionary<int, long> Totals = [];

    /// <summary>The last day on which the player's login was counted.</summary>
    public DateTime LastDay;
}
