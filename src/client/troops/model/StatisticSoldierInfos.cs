namespace Verdanth;

/// <summary>
/// The number of all soldiers whom the player has anywhere, by kind, as the server counts them. The troops of adventures are formed from
/// these.
/// </summary>
public sealed class StatisticSoldierInfos
{
    private readonly OrderedDictionary<int, LatestSoldierInfo> _soldierMap = [];

    public Signal OnUpdated { get; } = new();

    public IReadOnlyDictionary<int, LatestSoldierInfo> SoldierMap => _soldierMap;

    public long SoldierTotalAmount => _soldierMap.Values.Sum(static kind => kind.GetTargetStateAmount(ESoldierState.Alive));

    public Dictionary<int, long> GetSimpleSoldierMap() =>
        _soldierMap.ToDictionary(static one => one.Key, static one => one.Value.GetTargetStateAmount(ESoldierState.Alive));

    /// <summary>Replaces all amounts, since the server always sends the whole count.</summary>
    public void UpdateData(IEnumerable<StatisticSoldierAmount> amounts)
    {
        _soldierMap.Clear();
        foreach (var one in amounts)
            _soldierMap[one.templateId] = new LatestSoldierInfo(one.templateId, LatestSoldierInfo.Credible(one.amount));
        OnUpdated.Raise();
    }
}
