using Engine;
using NetworkMessage;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>
/// Who is in the player's troops, and what is known in short of their targets. Where the troops are, and which scouts and carriages are out
/// beside them, `TroopManager` knows.
/// </summary>
public sealed class MyTroopContextMananger : VanillaSingleton<MyTroopContextMananger>
{
    private readonly OrderedDictionary<long, LatestUserTroopInfo> _userTroops = [];
    private readonly Dictionary<long, FieldObjectSummaryData> _summaries = [];
    private readonly Dictionary<long, DateTime> _summaryTimes = [];

    /// <summary>By object id: what the player's troops march at or stay in, and the player's own objects that others march at.</summary>
    public IReadOnlyDictionary<long, FieldObjectSummaryData> LatestTroopTargetSummaryData => _summaries;

    public Signal OnUpdatedLatestTroopTargetSummaryData { get; } = new();

    /// <summary>The summaries stay.</summary>
    public void ClearData() => _userTroops.Clear();

    public void AddUserTroopData(UserTroopData added) =>
        _userTroops.TryAdd(
            added.objectId,
            new LatestUserTroopInfo(added.objectId, added.troop) { IsLent = added.dataType == EFieldObjectDataType.InstanceDungeon }
        );

    public void UpdateUserTroopData(IEnumerable<UserTroopData> updated)
    {
        foreach (var one in updated)
            GetTroopInfo(one.objectId)?.UpdateSoldier(one.troop);
    }

    public void DeleteUserTroopData(IReadOnlyCollection<long> deleted)
    {
        foreach (var id in deleted)
            _userTroops.Remove(id);
        RemoveUnusedSummaryData(deleted);
    }

    public void UpdateTroopTargetSummaryData(SC_CHANGE_TROOP_TARGET_SUMMARY_DATA message)
    {
        foreach (var summary in message.targeted.OfType<FieldObjectSummaryData>())
        {
            _summaries[summary.objectId] = summary;
            _summaryTimes[summary.objectId] = TimeUtil.Now;
        }
        OnUpdatedLatestTroopTargetSummaryData.Raise();
    }

    /// <summary>Forgets the summaries that none of the player's objects is about any more, and those of the deleted.</summary>
    public void RemoveUnusedSummaryData(IReadOnlyCollection<long>? deletedTroopIds = null)
    {
        HashSet<long> used = [MyCharacterContextManager.Instance.CityObjectId, .. GetMyTroopObjectIds()];
        foreach (var troop in TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: false))
            used.UnionWith([troop.BattleTargetObjectId, troop.StayingInfo.StayAt, troop.MoveTargetObjectId]);
        used.ExceptWith(deletedTroopIds ?? []);
        foreach (var id in _summaries.Keys.Except(used).ToArray())
        {
            _summaries.Remove(id);
            _summaryTimes.Remove(id);
        }
    }

    /// <summary>What one of the player's troops is about; in short when it lies too far away, and null when nothing is known of it.</summary>
    public IFieldObject? FindTarget(long objectId) =>
        (IFieldObject?)FieldObjectContextManager.Instance.GetFieldObject(objectId)
        ?? FieldObjectSummaryBase.Convert(_summaries.GetValueOrDefault(objectId));

    /// <summary>When the object's summary came. The paths in it begin where the marchers were then.</summary>
    public DateTime GetSummaryTime(long objectId) => _summaryTimes.GetValueOrDefault(objectId, TimeUtil.Now);

    public LatestUserTroopInfo? GetTroopInfo(long objectId) => _userTroops.GetValueOrDefault(objectId);

    /// <summary>A troop, scout or carriage of the player's.</summary>
    [Listed]
    public bool IsMyTroop(long objectId) => _userTroops.ContainsKey(objectId) || TroopManager.Instance.IsMyTroop(objectId);

    /// <summary>Troops first, then scouts and carriages.</summary>
    public List<long> GetMyTroopObjectIds() =>
        [.. _userTroops.Keys.Union(TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).Select(static troop => troop.ObjectId))];

    /// <summary>Null for a troop that is not the player's.</summary>
    [Listed]
    public IEnumerable<LatestSoldierInfo>? GetSoldierInfosInTroop(long objectId) => GetTroopInfo(objectId)?.GetWholeSoldierInfos();

    /// <summary>Without the troops of a stage, whose soldiers are counted where they really are.</summary>
    public IEnumerable<LatestSoldierInfo> GetSoldierInfosInWholeTroops() =>
        _userTroops.Values.Where(static troop => !troop.IsLent).SelectMany(static troop => troop.GetWholeSoldierInfos());

    /// <summary>Each kind once, also with none in that state.</summary>
    public List<(SoldierRow Row, long Amount)> GetSoldierSimpleInWholeTroops(ESoldierState state) =>
        [
            .. GetSoldierInfosInWholeTroops()
                .Where(static kind => kind.DataNode is not null)
                .GroupBy(static kind => kind.DataNode!)
                .Select(kinds => (kinds.Key, kinds.Sum(kind => kind.GetTargetStateAmount(state)))),
        ];

    public long GetSoldierAmountInWholeTroopsByState(ESoldierState state) =>
        GetSoldierInfosInWholeTroops().Sum(kind => kind.GetTargetStateAmount(state));
}
