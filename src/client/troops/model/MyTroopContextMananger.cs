using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>
/// The soldiers and commanders in the player's troops, and summaries of what the troops march to. `TroopManager` knows where the troops
/// are, and which scouts and carriages are out.
/// </summary>
public sealed class MyTroopContextMananger : VanillaSingleton<MyTroopContextMananger>
{
    private readonly OrderedDictionary<long, LatestUserTroopInfo> _userTroops = [];
    private readonly Dictionary<long, FieldObjectSummaryData> _summaries = [];
    private readonly Dictionary<long, DateTime> _summaryTimes = [];

    /// <summary>
    /// Summaries by object id: of what the player's troops march to or stay in, and of the player's own objects that others march to.
    /// </summary>
    public IReadOnlyDictionary<long, FieldObjectSummaryData> LatestTroopTargetSummaryData => _summaries;

    public Signal OnUpdatedLatestTroopTargetSummaryData { get; } = new();

    /// <summary>Removes all troops, but keeps the summaries of map objects.</summary>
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

    /// <summary>
    /// Removes the summaries of all objects but the player's city, the player's troops and the targets of these troops. `deletedTroopIds`
    /// are troops whose summaries go, too.
    /// </summary>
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

    /// <summary>
    /// Returns the target of one of the player's troops by the target's own id: its record, or only its summary while it is not loaded;
    /// null when neither is known.
    /// </summary>
    public IFieldObject? FindTarget(long objectId) =>
        (IFieldObject?)FieldObjectContextManager.Instance.GetFieldObject(objectId)
        ?? FieldObjectSummaryBase.Convert(_summaries.GetValueOrDefault(objectId));

    /// <summary>
    /// Returns when the server sent the object's summary, which has the paths of the troops that march to the object. The paths begin where
    /// the troops were at that time.
    /// </summary>
    public DateTime GetSummaryTime(long objectId) => _summaryTimes.GetValueOrDefault(objectId, TimeUtil.Now);

    public LatestUserTroopInfo? GetTroopInfo(long objectId) => _userTroops.GetValueOrDefault(objectId);

    /// <summary>Whether the object is a troop, scout or carriage of the player's.</summary>
    [Listed]
    public bool IsMyTroop(long objectId) => _userTroops.ContainsKey(objectId) || TroopManager.Instance.IsMyTroop(objectId);

    /// <summary>Returns the troops first, then scouts and carriages.</summary>
    public List<long> GetMyTroopObjectIds() =>
        [.. _userTroops.Keys.Union(TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).Select(static troop => troop.ObjectId))];

    /// <summary>Returns the soldiers of one of the player's troops, by kind; null for any other troop.</summary>
    [Listed]
    public IEnumerable<LatestSoldierInfo>? GetSoldierInfosInTroop(long objectId) => GetTroopInfo(objectId)?.GetWholeSoldierInfos();

    /// <summary>
    /// Returns the soldiers of all troops, but not of those in an adventure. Their soldiers are still in the city or on a march, and would
    /// be counted twice.
    /// </summary>
    public IEnumerable<LatestSoldierInfo> GetSoldierInfosInWholeTroops() =>
        _userTroops.Values.Where(static troop => !troop.IsLent).SelectMany(static troop => troop.GetWholeSoldierInfos());

    /// <summary>Returns each kind once, even if none of its soldiers are in that state.</summary>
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
