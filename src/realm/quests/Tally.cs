namespace Realm;

/// <summary>How much a player has done of each attainment that counts deeds, since the city was founded.</summary>
[Kept]
public sealed class Tally
{
    /// <summary>By the attainment's template id.</summary>
    public readonly Dictionary<int, long> Totals = [];

    /// <summary>The last day that counted as one on which the player came by.</summary>
    public DateTime LastDay;
}
