namespace DataCenter;

/// <summary>
/// Of which kinds of soldier a side consists, by their shares. Infantry beats cavalry, cavalry beats archers, and archers beat infantry; engines
/// break walls. Client and realm reckon by it alike.
/// </summary>
public readonly record struct UnitMix(double Infantry, double Archery, double Cavalry, double Siege)
{
    // Who meets only the kind that it beats strikes so many times as hard; who meets only the one that beats it, as many times more weakly.
    private const double Matchup = 1.3;

    // Engines' own values make them weak in the open field.
    private const double EnginesAtWalls = 1.75;

    // Below half of that the kind is no advice.
    private const double LeastWeakness = 0.5;

    public static UnitMix Of(IEnumerable<(Soldier.DataNode? Kind, long Amount)> soldiers)
    {
        var amounts = new double[(int)EUnitCategory.Max];
        foreach (var (kind, amount) in soldiers)
            amounts[(int)(kind?.UnitCategory ?? EUnitCategory.None)] += amount;
        var all = Math.Max(1, amounts.Sum());
        return new UnitMix(
            amounts[(int)EUnitCategory.Infantry] / all,
            amounts[(int)EUnitCategory.Archery] / all,
            amounts[(int)EUnitCategory.Cavalry] / all,
            amounts[(int)EUnitCategory.Siege] / all
        );
    }

    /// <summary>Who is attacked there stands behind walls.</summary>
    public static bool HasWalls(EFieldObjectType place) =>
        place
            is EFieldObjectType.City
                or EFieldObjectType.AllianceBuilding
                or EFieldObjectType.Crack
                or EFieldObjectType.Pass
                or EFieldObjectType.LokiSanctuary;

    /// <summary>How many times as hard as by their values alone these strike the others.</summary>
    public double GetForceAgainst(UnitMix foes, bool areWalled = false)
    {
        var edge =
            Infantry * foes.WeaknessTo(EUnitCategory.Infantry)
            + Archery * foes.WeaknessTo(EUnitCategory.Archery)
            + Cavalry * foes.WeaknessTo(EUnitCategory.Cavalry);
        var breach = areWalled ? 1 + Siege * (EnginesAtWalls - 1) : 1;
        return Math.Pow(Matchup, edge) * breach;
    }

    /// <summary>The kind that beats most of these; null for a mixture that none beats.</summary>
    public EUnitCategory? Weakness
    {
        get
        {
            var kind = ((EUnitCategory[])[EUnitCategory.Infantry, EUnitCategory.Archery, EUnitCategory.Cavalry]).MaxBy(WeaknessTo);
            return WeaknessTo(kind) >= LeastWeakness ? kind : null;
        }
    }

    // From 1, when all are of the kind that it beats, to -1, when all beat it.
    private double WeaknessTo(EUnitCategory kind) =>
        kind switch
        {
            EUnitCategory.Infantry => Cavalry - Archery,
            EUnitCategory.Archery => Infantry - Cavalry,
            EUnitCategory.Cavalry => Archery - Infantry,
            _ => 0,
        };
}
