namespace DataCenter;

/// <summary>
/// The share of each kind of soldier in an army. Infantry beats cavalry, cavalry beats archers, and archers beat infantry; siege engines
/// are strong against walls. Client and realm both use it.
/// </summary>
public readonly record struct UnitMix(double Infantry, double Archery, double Cavalry, double Siege)
{
    // An army is this many times as strong when all its soldiers are of the kind that beats the enemies', and as many times weaker in the
    // opposite case.
    private const double MatchupFactor = 1.3;

    // Against walls, siege engines are this many times as strong. In the open field, their own values already make them weak.
    private const double SiegeFactorAtWalls = 1.75;

    // `Weakness` only names a kind for which `WeaknessTo` returns at least this.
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

    /// <summary>Whether soldiers who are attacked in a place of this type are behind walls.</summary>
    public static bool HasWalls(EFieldObjectType place) =>
        place
            is EFieldObjectType.City
                or EFieldObjectType.AllianceBuilding
                or EFieldObjectType.Crack
                or EFieldObjectType.Pass
                or EFieldObjectType.LokiSanctuary;

    /// <summary>
    /// Returns the factor by which this army strikes `foes` harder than the values of its soldiers alone say. Below 1, it strikes less
    /// hard.
    /// </summary>
    public double GetForceAgainst(UnitMix foes, bool areWalled = false)
    {
        var edge =
            Infantry * foes.WeaknessTo(EUnitCategory.Infantry)
            + Archery * foes.WeaknessTo(EUnitCategory.Archery)
            + Cavalry * foes.WeaknessTo(EUnitCategory.Cavalry);
        var breach = areWalled ? 1 + Siege * (SiegeFactorAtWalls - 1) : 1;
        return Math.Pow(MatchupFactor, edge) * breach;
    }

    /// <summary>The kind of soldier that is best against this army; null when no kind is clearly better.</summary>
    public EUnitCategory? Weakness
    {
        get
        {
            var kind = ((EUnitCategory[])[EUnitCategory.Infantry, EUnitCategory.Archery, EUnitCategory.Cavalry]).MaxBy(WeaknessTo);
            return WeaknessTo(kind) >= LeastWeakness ? kind : null;
        }
    }

    // Returns 1 when this army consists only of soldiers that `kind` beats, -1 when it consists only of those that beat `kind`.
    private double WeaknessTo(EUnitCategory kind) =>
        kind switch
        {
            EUnitCategory.Infantry => Cavalry - Archery,
            EUnitCategory.Archery => Infantry - Cavalry,
            EUnitCategory.Cavalry => Archery - Infantry,
            _ => 0,
        };
}
