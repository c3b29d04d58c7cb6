using DataCenter;

namespace Verdanth;

/// <summary>One kind of soldier, and how many of them are in each state: alive, wounded, being healed and so on.</summary>
public sealed class LatestSoldierInfo
{
    // The largest number of soldiers that is accepted from the server. No army comes near it, and sums of such numbers cannot overflow.
    private const long MaxSoldiers = 1_000_000_000_000;

    private readonly long[] _amountByState = new long[(int)ESoldierState.Max];

    /// <summary>`amount` soldiers of this kind are alive, and none are in another state.</summary>
    public LatestSoldierInfo(int templateId, long amount)
    {
        TemplateId = templateId;
        DataNode = DataContext.Tables.Soldier.GetDataNodeByIndex(templateId);
        UpdateAmount(ESoldierState.Alive, amount);
    }

    public int TemplateId { get; }

    /// <summary>The kind's row in the soldier table; null for an id without a row. Such soldiers are counted, too.</summary>
    public DataCenter.Soldier.DataNode? DataNode { get; }

    public EUnitCategory UnitCategory => DataNode?.UnitCategory ?? EUnitCategory.None;
    public int UnitTier => DataNode?.UnitTier ?? 0;
    public int GodPower => DataNode?.GodPower ?? 0;
    public int ResourceLoad => DataNode?.ResourceLoad ?? 0;
    public string Name => StringTable.GetUnitNameString(DataNode?.Id ?? "") ?? "";

    [Listed]
    public string Desc => StringTable.GetUnitDescString(DataNode?.Id ?? "") ?? "";

    /// <summary>
    /// The combat power of all who can fight now or soon again: the living, the slightly wounded, and those who are being upgraded.
    /// </summary>
    public long TotalGodPower =>
        GodPower
        * (
            GetTargetStateAmount(ESoldierState.Alive)
            + GetTargetStateAmount(ESoldierState.SligntDamaged)
            + GetTargetStateAmount(ESoldierState.Upgrading)
        );

    public long GetTargetStateAmount(ESoldierState state) => IsKnown(state) ? _amountByState[(int)state] : 0;

    public void UpdateAmount(ESoldierState state, long amount)
    {
        if (IsKnown(state))
            _amountByState[(int)state] = amount;
    }

    public void ClearAmount() => Array.Clear(_amountByState);

    /// <summary>Returns an amount from the server, cut to the range from 0 to `MaxSoldiers`.</summary>
    internal static long Credible(long amount) => Math.Clamp(amount, 0, MaxSoldiers);

    /// <summary>Sets the amount of one kind and state in `kinds`, and adds the kind if it is new.</summary>
    internal static void Take(IDictionary<int, LatestSoldierInfo> kinds, SoldierData told)
    {
        if (!kinds.ContainsKey(told.templateId))
            kinds[told.templateId] = new LatestSoldierInfo(told.templateId, 0);
        kinds[told.templateId].UpdateAmount(told.state, Credible(told.amount));
    }

    internal static IEnumerable<LatestSoldierInfo> ByCategory(IEnumerable<LatestSoldierInfo> kinds) =>
        kinds.OrderBy(static kind => kind.UnitCategory).ThenByDescending(static kind => kind.UnitTier);

    private static bool IsKnown(ESoldierState state) => state is >= ESoldierState.Alive and < ESoldierState.Max;
}
