namespace Verdanth;

/// <summary>The rallies of the player's alliance and those against it, as the server's messages tell of them.</summary>
public sealed partial class RallyManager : ComponentSingleton<RallyManager>
{
    private readonly OrderedDictionary<long, RallyInfoData> _rallyContainer = [];

    public IReadOnlyCollection<RallyInfoData> RallyInfos => _rallyContainer.Values;
    public bool IsExistRally => _rallyContainer.Count > 0;
    public int HasReddot => _rallyContainer.Count;

    /// <summary>How long the rally that the player is starting will wait for its members.</summary>
    public DataCenter.RallyBasic.RallyReadyMinuteNode? RallyReadyMinuteNode { get; set; }

    /// <summary>Raised when rallies begin or end, and when the server's list has brought unknown ones.</summary>
    public Signal OnRallyCreatedOrRemoved { get; } = new();

    public static bool IsRallyTarget(long objectId) => Instance.GetRallyInfoFromTargetObjectId(objectId) is not null;

    /// <summary>Whether the troop is in a rally of the player's alliance, or on its way to one.</summary>
    public static bool IsJoinedRally(long troopObjectId) => Instance.GetRallyInfoFromTroopObjectId(troopObjectId) is not null;

    public RallyInfoData? GetRallyInfoFromRallyObjectId(long objectId) => _rallyContainer.GetValueOrDefault(objectId);

    public RallyInfoData? GetRallyInfoFromTargetObjectId(long objectId) =>
        RallyInfos.FirstOrDefault(rally => rally.Target.GetObjectId() == objectId);

    /// <summary>
    /// Returns the rally of the player's alliance that the troop takes part in; null for none. Enemies' rallies are not searched.
    /// </summary>
    public RallyInfoData? GetRallyInfoFromTroopObjectId(long objectId) =>
        IsExistRally ? RallyInfos.FirstOrDefault(rally => rally.IsAllyRally && rally.Members.Any(one => one.objectId == objectId)) : null;

    /// <summary>Whether the player leads the rally.</summary>
    public bool IsMyRallyTroop(long rallyTroopObjectId) => GetRallyInfoFromRallyObjectId(rallyTroopObjectId)?.IsLeader ?? false;

    public bool HaveMyRallyTroop() => RallyInfos.Any(static rally => rally.IsLeader);

    public bool HaveMyAllianceRallyTroop() => RallyInfos.Any(static rally => rally.IsAllyRally);

    public bool IsMyCityUnderRallyAttack() =>
        RallyInfos.Any(static rally => rally is { State: ERallyStateType.Battle, Target: CitySummary city } && city.IsMine());

    public bool DoesRallyContainMyTroop(long rallyObjectId) =>
        GetRallyInfoFromRallyObjectId(rallyObjectId)?.StationData.IsJoined() ?? false;

    /// <summary>Adds and updates the rallies in the server's list. Rallies that are not in the list stay.</summary>
    public void OnSC_RALLY_INFO_LIST(SC_RALLY_INFO_LIST message)
    {
        var before = _rallyContainer.Count;
        foreach (var record in message.rallyInfos)
            Take(record);
        if (_rallyContainer.Count != before)
            AnnounceList();
    }

    public void OnSC_RALLY_UPDATE(SC_RALLY_UPDATE message) => UpdateRallyInfo(message.updateRallyData);

    public void OnSC_RALLY_UPDATE_ADD(SC_RALLY_UPDATE_ADD message) => UpdateRallyInfo(message.addRallyData);

    public void UpdateRallyInfo(RallyInfo record)
    {
        var isNew = !_rallyContainer.ContainsKey(record.rallyObjectId);
        if (Take(record) is not { } rally)
            return;
        if (isNew)
        {
            RallyToasts.ShowStart(rally);
            AnnounceList();
            return;
        }
        Announce(rally);
        rally.OnRelationShipChanged.Raise(rally);
    }

    public void OnSC_RALLY_UPDATE_STATE(SC_RALLY_UPDATE_STATE message)
    {
        if (GetRallyInfoFromRallyObjectId(message.rallyObjectId) is not { } rally)
            return;
        rally.State = message.stateType;
        rally.StateUpdateTime = message.lastStateUpdateTime;
        Announce(rally);
        rally.OnRelationShipChanged.Raise(rally);
    }

    public void OnSC_RALLY_UPDATE_MOVEDATA(SC_RALLY_UPDATE_MOVEDATA message)
    {
        if (GetRallyInfoFromRallyObjectId(message.rallyObjectId) is not { } rally)
            return;
        rally.MoveData = message.moveData;
        Announce(rally);
    }

    public void OnSC_RALLY_UPDATE_UNITRECOMMAND(SC_RALLY_UPDATE_UNITRECOMMAND message)
    {
        if (GetRallyInfoFromRallyObjectId(message.rallyObjectId) is not { } rally)
            return;
        rally.UnitRecommendFlag = message.unitRecommendFlag;
        Announce(rally);
    }

    public void OnSC_RALLY_UPDATE_TROOP(SC_RALLY_UPDATE_TROOP message)
    {
        if (GetRallyInfoFromRallyObjectId(message.rallyObjectId) is not { } rally)
            return;
        rally.SetMembers(message.rallyParticipantData, message.curSoldierAmount);
        rally.UpdateSoldierDataByFieldObjectData();
        AnnounceMembers(rally);
    }

    public void OnSC_UPDATE_FIELD_OBJECT_OPTIMIZED()
    {
        foreach (var rally in _rallyContainer.Values)
            if (rally.UpdateSoldierDataByFieldObjectData())
                AnnounceMembers(rally);
    }

    public void OnSC_RALLY_UPDATE_DELETE(SC_RALLY_UPDATE_DELETE message)
    {
        if (!_rallyContainer.Remove(message.rallyObjectId, out var rally))
            return;
        RallyToasts.ShowEnd(rally, message.reason);
        rally.Dispose();
        RedrawMyTroops(rally);
        AnnounceList();
    }

    public void RemoveAllRally()
    {
        var all = RallyInfos.ToArray();
        _rallyContainer.Clear();
        foreach (var rally in all)
            rally.Dispose();
        AnnounceList();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        AllianceManager.Instance.OnResetAlliance.Listen(Life, RemoveAllRally);
    }

    // Adds or updates a rally. Returns null, and changes nothing, when its leader, target or members are missing.
    private RallyInfoData? Take(RallyInfo record)
    {
        var leader = FieldObjectSummaryBase.Convert(record.leaderSummaryData) as CitySummary;
        var target = FieldObjectSummaryBase.Convert(record.targetSummaryData);
        if (leader is null || target is null || record.memberData is null)
        {
            Log.Warning($"The rally {record.rallyObjectId} has no leader, no target or no members, and is left out.");
            return null;
        }
        var rally = GetRallyInfoFromRallyObjectId(record.rallyObjectId) ?? new RallyInfoData(record.rallyObjectId);
        rally.Take(record, leader, target);
        _rallyContainer[rally.ObjectId] = rally;
        return rally;
    }

    private void AnnounceList()
    {
        OnRallyCreatedOrRemoved.Raise();
        ReddotManager.Instance.Refresh(ReddotTagHelper.RootReddotTag);
    }

    private static void Announce(RallyInfoData rally)
    {
        rally.OnUpdated.Raise();
        RedrawMyTroops(rally);
    }

    private static void AnnounceMembers(RallyInfoData rally) => rally.OnTroopUpdated.Raise();

    // Updates the icons of the player's troops in the rally, since they show the rally's state.
    private static void RedrawMyTroops(RallyInfoData rally)
    {
        foreach (var member in rally.StationData.stayTroops.Where(static one => TroopManager.Instance.IsMyTroop(one.objectId)))
            FieldObjectContextManager.Instance.GetTroop(member.objectId)?.OnStateIconChanged.Raise();
    }
}
