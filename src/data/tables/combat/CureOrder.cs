using NetworkMessage;

namespace DataCenter;

/// <summary>The wounded who are to be healed together. Client and realm price them alike.</summary>
public sealed record CureOrder(IReadOnlyList<(Soldier.DataNode Soldier, long Amount)> Kinds)
{
    private const int MillisecondsPerSecond = 1000;

    public long Amount => Kinds.Sum(static kind => kind.Amount);

    public List<Cost> Costs => Cost.Sum(Kinds.Select(static kind => ((IEnumerable<IStuff>)kind.Soldier.HospitalCostList, kind.Amount)));

    /// <summary>How long it takes by the formula "SoldierCureTimeFormula"; no healing is shorter than the hospital's minimum.</summary>
    public int GetSeconds(StatFormula? formula, DataTables tables)
    {
        var plain = (float)Kinds.Sum(static kind => kind.Soldier.HospitalTime * kind.Amount);
        var least = tables.CustomLoaders.GeneralSettingCustomLoader.GetValue(EGeneralSetting.HospitalTimeMinimum) / MillisecondsPerSecond;
        return Math.Max(least, (int)(formula?.GetResult((EStatCalcArg.Arg0, plain)) ?? plain));
    }
}
