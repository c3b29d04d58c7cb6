using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>One kind of soldier, and how many of them are in each state.</summary>
public sealed class LatestSoldierInfo
{
    // Far beyond any army, and small enough that sums of whatever a server tells cannot overflow.
    private const long MostSoldiers = 1_000_000_000_000;

    private readonly long[] _amountByState = new long[(int)ESoldierState.Max];

    /// <summary>With so many alive.</summary>
    public LatestSoldierInfo(int templateId, long amount)
    {
        TemplateId = templateId;
        DataNode = DataContext.Tables.Soldier.GetDataNodeByIndex(templateId);
        UpdateAmount(ESoldierState.Alive, amount);
    }

    public int TemplateId { get; }

    /// <summary>Null for a kind that no table knows: it is counted all the same.</summary>
    public DataCenter.Soldier.DataNode? DataNode { get; }

    public EUnitCategory UnitCategory => DataNode?.UnitCategory ?? EUnitCategory.None;
    public int UnitTier => DataNode?.UnitTier ?? 0;
    public int GodPower => DataNode?.GodPower ?? 0;
    public int ResourceLoad => DataNode?.ResourceLoad ?? 0;
    public string Name => StringTable.GetUnitNameString(DataNode?.Id ?? "") ?? "";

    [Listed]
    public string Desc => StringTable.GetUnitDescString(DataNode?.Id ?? "") ?? "";

    /// <summary>The power of those who can fight, or soon can again.</summary>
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

    /// <summary>An amount as the server tells it, without what no army can have.</summary>
    internal static long Credible(long amount) => Math.Clamp(amount, 0, MostSoldiers);

    /// <summary>Sets the amount of one kind and state among `kinds`; a new kind joins them.</summary>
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
