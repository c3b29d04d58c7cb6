using DataCenter;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>
/// The soldiers in the player's city: the healthy, the wounded, and those who are being healed. `MyTroopContextMananger` has the soldiers
/// in troops.
/// </summary>
public sealed class MySoldierContextManager : VanillaSingleton<MySoldierContextManager>
{
    [Listed]
    public const int MinTier = 1;

    [Listed]
    public const int MaxTier = 5;

    private readonly OrderedDictionary<int, LatestSoldierInfo> _cityStationedSoldier = [];
    private bool _isInitialized;

    public StatisticSoldierInfos StatisticSoldierInfos { get; } = new();

    /// <summary>Raised after the server has sent the city's soldiers, with the reason for the change.</summary>
    public Signal<EUpdateReasonType> OnSoldiersChanged { get; } = new();

    /// <summary>
    /// Replaces all amounts, since each message lists all soldiers of the city. Messages before the first full count of a login are
    /// ignored.
    /// </summary>
    public void UpdateSoldierData(SC_CHANGE_SOLDIER_DATA message)
    {
        _isInitialized |= message.updateReason == EUpdateReasonType.Init;
        if (!_isInitialized)
            return;
        foreach (var kind in _cityStationedSoldier.Values)
            kind.ClearAmount();
        foreach (var told in message.latest)
            if (told.state is not (ESoldierState.Dead or ESoldierState.Max))
                LatestSoldierInfo.Take(_cityStationedSoldier, told);
        OnSoldiersChanged.Raise(message.updateReason);
    }

    public LatestSoldierInfo? GetLatestSoldierInfo(int templateId) => _cityStationedSoldier.GetValueOrDefault(templateId);

    public IEnumerable<LatestSoldierInfo> GetSoldierInfoInCity() => _cityStationedSoldier.Values;

    /// <summary>Returns the kinds with soldiers in any of these states, by category and in each from the highest tier down.</summary>
    public List<(SoldierRow Row, long Amount)> GetTargetStateCitySoldierData(params ESoldierState[] states) =>
        [
            .. LatestSoldierInfo
                .ByCategory(GetSoldierInfoInCity().Where(static kind => kind.DataNode is not null))
                .Select(kind => (Row: kind.DataNode!, Amount: states.Sum(kind.GetTargetStateAmount)))
                .Where(static one => one.Amount > 0),
        ];

    /// <summary>Returns the kinds with soldiers in this state, from the highest tier down.</summary>
    public List<LatestSoldierInfo> GetCitySoldierDataContainState(ESoldierState state) =>
        [
            .. GetSoldierInfoInCity()
                .Where(kind => kind.GetTargetStateAmount(state) > 0)
                .OrderByDescending(static kind => kind.UnitTier)
                .ThenBy(static kind => kind.UnitCategory),
        ];

    public long GetCitySoldierAmountByState(ESoldierState state)
    {
        var amount = 0L;
        foreach (var (_, kind) in _cityStationedSoldier)
            amount += kind.GetTargetStateAmount(state);
        return amount;
    }

    public long GetCertainCitySoldierAmount(int templateId, ESoldierState state) =>
        GetLatestSoldierInfo(templateId)?.GetTargetStateAmount(state) ?? 0;

    /// <summary>Whether the numbers contradict each other: of some kind, more soldiers are being healed than are wounded.</summary>
    [Listed]
    public bool CheckDamagedSoldierValidate() =>
        GetSoldierInfoInCity()
            .Any(static kind => kind.GetTargetStateAmount(ESoldierState.HeavyDamaged) < kind.GetTargetStateAmount(ESoldierState.Recover));

    /// <summary>
    /// Returns which soldiers and commanders suit a march to the target. A gather point that an opponent or enemy holds counts as a normal
    /// fight.
    /// </summary>
    public static EUnitPrioritySet GetUnitPrioritySet(IFieldObject? target)
    {
        if (target is null || target.GetObjectType() == EFieldObjectType.GatherObject && target.IsOpponentOrEnemy())
            return EUnitPrioritySet.Normal;
        return DataContext.Tables.FieldObjectBasic.GetDataNodeByIndex(target.GetObjectType())?.UnitPrioritySet ?? EUnitPrioritySet.Normal;
    }

    /// <summary>
    /// Returns copies of the kinds of soldiers that a new troop can take, in the order in which the troop is filled. `exceptSoldierMap` is
    /// the number of soldiers, by kind, who are taken already by the other troops of an adventure.
    /// </summary>
    public List<LatestSoldierInfo> GetSortedSoldierInfos(
        EUnitPrioritySet type,
        EUnitCategory specialUnitCategory,
        bool isStatistics = false,
        IReadOnlyDictionary<int, long>? exceptSoldierMap = null
    )
    {
        var free = (isStatistics ? StatisticSoldierInfos.SoldierMap.Values : GetSoldierInfoInCity())
            .Select(kind => new LatestSoldierInfo(
                kind.TemplateId,
                kind.GetTargetStateAmount(ESoldierState.Alive) - (exceptSoldierMap?.GetValueOrDefault(kind.TemplateId) ?? 0)
            ))
            .Where(static kind => kind.GetTargetStateAmount(ESoldierState.Alive) > 0);
        var sorted =
            type == EUnitPrioritySet.Gather
                ? free.OrderByDescending(static kind => kind.UnitCategory == EUnitCategory.Siege).ThenBy(static kind => kind.UnitTier)
                : free.OrderByDescending(kind => kind.UnitCategory == specialUnitCategory).ThenByDescending(static kind => kind.UnitTier);
        return [.. sorted.ThenBy(static kind => kind.UnitCategory)];
    }

    /// <summary>Fetches the number of all soldiers whom the player has anywhere; null when the server doesn't answer.</summary>
    public async Task<StatisticSoldierInfos?> RequestStatisticSoldierAmount()
    {
        var reply = await NetworkManager.Instance.Send<SC_GET_STATISTIC_SOLDIER_AMOUNT>(new CS_GET_STATISTIC_SOLDIER_AMOUNT());
        if (reply is null)
            return null;
        StatisticSoldierInfos.UpdateData(reply.amounts);
        return StatisticSoldierInfos;
    }
}
