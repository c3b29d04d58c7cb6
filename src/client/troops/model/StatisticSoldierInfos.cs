using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>All soldiers that the player has anywhere, as the server counts them: adventures draw on these.</summary>
public sealed class StatisticSoldierInfos
{
    private readonly OrderedDictionary<int, LatestSoldierInfo> _soldierMap = [];

    public Signal OnUpdated { get; } = new();

    public IReadOnlyDictionary<int, LatestSoldierInfo> SoldierMap => _soldierMap;

    public long SoldierTotalAmount => _soldierMap.Values.Sum(static kind => kind.GetTargetStateAmount(ESoldierState.Alive));

    public Dictionary<int, long> GetSimpleSoldierMap() =>
        _soldierMap.ToDictionary(static one => one.Key, static one => one.Value.GetTargetStateAmount(ESoldierState.Alive));

    /// <summary>The list is always the whole count.</summary>
    public void UpdateData(IEnumerable<StatisticSoldierAmount> amounts)
    {
        _soldierMap.Clear();
        foreach (var one in amounts)
            _soldierMap[one.templateId] = new LatestSoldierInfo(one.templateId, LatestSoldierInfo.Credible(one.amount));
        OnUpdated.Raise();
    }
}
