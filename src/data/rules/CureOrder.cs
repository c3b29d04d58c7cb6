using NetworkMessage;

namespace DataCenter;

/// <summary>Wounded soldiers who are healed together. Client and realm both use it for the price and the time.</summary>
public sealed record CureOrder(IReadOnlyList<(Soldier.DataNode Soldier, long Amount)> Kinds)
{
    private const int MillisecondsPerSecond = 1000;

    public long Amount => Kinds.Sum(static kind => kind.Amount);

    public List<Cost> Costs => Cost.Sum(Kinds.Select(static kind => ((IEnumerable<IStuff>)kind.Soldier.HospitalCostList, kind.Amount)));

    /// <summary>
    /// Returns how long the healing takes by the formula "SoldierCureTimeFormula", but at least the hospital's shortest time.
    /// </summary>
    public int GetSeconds(StatFormula? formula, DataTables tables)
    {
        var plain = (float)Kinds.Sum(static kind => kind.Soldier.HospitalTime * kind.Amount);
        var least = tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.HospitalTimeMinimum) / MillisecondsPerSecond;
        return Math.Max(least, (int)(formula?.GetResult((EStatCalcArg.Arg0, plain)) ?? plain));
    }
}
