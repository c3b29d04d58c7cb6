using System.Numerics;

namespace Verdanth;

/// <summary>
/// The army of a rally. It waits inside its leader's city until it sets out. Allies join the rally by dropping a troop on it.
/// </summary>
public sealed class FieldObjectRallyTroop : FieldObjectPlayerTroop, IFieldObjectRally, IHasAlliance
{
    private readonly Lifetime _disposablesOnClear = new();
    private int _ownerCityLevel;
    private float _ownSpeed;

    public long LeaderCastleObjectId { get; private set; }
    public ERallyStateType State { get; private set; }
    public DateTime LastStateUpdateTime { get; private set; }
    public DateTime StartTime { get; private set; }

    [Listed]
    public int ReadyTime { get; private set; }
    public ERallyUnitRecommendFlag UnitRecommendFlag { get; private set; }
    public long TotalSoldierAmount { get; private set; }
    public StationData? StationData { get; private set; }

    /// <summary>Always 0: the server does not tell the commander's level.</summary>
    public int PrimaryCommanderLevel => 0;
    public override int? OwnerCityLevel => _ownerCityLevel;

    /// <summary>Returns the data of the rally; null when it doesn't concern the player's alliance.</summary>
    public RallyInfoData? GetRallyInfo() => RallyManager.Instance.GetRallyInfoFromRallyObjectId(ObjectId);

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not RallyObjectData record)
            return;
        CharacterId = record.characterId;
        AllianceInitial = record.allianceInitial;
        SetCharacterName(record.characterName);
        UpdateAllianceId(record.allianceId);
        LeaderCastleObjectId = record.leaderCastleObjectId;
        LastStateUpdateTime = record.lastStateUpdateTime;
        StartTime = record.startTime;
        ReadyTime = record.readyTime;
        UnitRecommendFlag = record.unitRecommendFlag;
        TotalSoldierAmount = record.totalSoldierAmount;
        StationData = record.stationData;
        _ownerCityLevel = record.templeLevel;
        UpdateTroopData(record.troopData, record.position);
        UpdateTargetOnMeData(record.targetOnMe);
        UpdateRallyState(record.state);
        if (!CheckMine(true))
            return;
        CalcSpeed_MyTroop();
        StatManager.Instance.StatChanged.Subscribe(_disposablesOnClear, _ => CalcSpeed_MyTroop());
    }

    public void UpdateRallyState(ERallyStateType newState)
    {
        State = newState;
        if (CheckAndStayAtChanged(newState == ERallyStateType.Ready ? LeaderCastleObjectId : 0, out var previous))
            OnStayAtChanged.Raise((previous, StayingInfo.StayAt));
    }

    /// <summary>
    /// Returns the speed in map units a second. For the player's own rally the server sometimes sends 0, and the client calculates it.
    /// </summary>
    public override float GetSpeed()
    {
        var speed = base.GetSpeed();
        return speed == 0 && CheckMine(true) ? _ownSpeed : speed;
    }

    public override bool CheckMine(bool withStay) => RallyManager.Instance.IsMyRallyTroop(ObjectId);

    protected override bool ShouldDespawnInFilterView => !CheckMine(true) && !RallyManager.Instance.DoesRallyContainMyTroop(ObjectId);

    public override void DespawnComponent(EObjectDespawnReason reason) =>
        base.DespawnComponent(IsStay ? EObjectDespawnReason.Stayed : reason);

    public override void Clear(EDestroyReason reason)
    {
        if (IsHome(reason))
            ShowHomeToast();
        base.Clear(reason);
        _disposablesOnClear.Clear();
    }

    public override bool IsGrabbableAtBeginTouch() => CheckMine(true) && !LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    public override bool CanGrab() => false;

    public override bool CanSelectAtGrabbed() => CheckMine(true) && !IsStay;

    public override bool IsMultiSelectTarget() => this.IsOpponentOrEnemy();

    public override bool IsWarFrenzyBuffRequired() => this.IsOpponentOrEnemy();

    public override void OnDropTo(Vector2 worldPosition)
    {
        OnReleaseGrab();
        FieldGame.Current.ShowToast("FailedNotRallyTroopTargetChange");
    }

    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        if (grab.FirstOrDefault() is not FieldObjectUserTroop troop)
        {
            if (GetRallyInfo() is { IsAllyRally: true } joined)
                MyCharacterContextManager.Instance.MyCityData?.MarchToTarget(GetWorldPosition(), joined.Target, ETargetType.RallyJoin);
            else
                MarchHere(ETargetType.Action);
            return true;
        }
        if (this.IsOpponentOrEnemy())
        {
            SendTroops(grab);
            return true;
        }
        if (grab.Count > 1)
        {
            FieldGame.Current.ShowToast("FailedRallyTroopNotJoinTroopMultipleSelect");
            return false;
        }
        if (GetRallyInfo() is not { } rally)
            return true;
        // If the attack would end the player's peace shield, the player is asked first. The instances may be in use for other objects by
        // the time of the answer, so the ids are passed on instead.
        var troopId = troop.ObjectId;
        if (rally.Target.IsWarFrenzyBuffRequired())
            BuffManager.Instance.ActiveWarFrenzy(() => TryToJoinRally(rally.ObjectId, troopId).Forget());
        else
            TryToJoinRally(rally.ObjectId, troopId).Forget();
        return true;
    }

    /// <summary>
    /// Sends a troop to join the rally after all checks. If the troop would need long to reach the rally, the player is asked first.
    /// Returns false when the troop may not join.
    /// </summary>
    public static async Task<bool> TryToJoinRally(long rallyId, long troopId)
    {
        var (rallies, objects) = (RallyManager.Instance, FieldObjectContextManager.Instance);
        if (objects.GetUserTroop(troopId) is not { } troop)
            return false;
        var rally = rallies.GetRallyInfoFromRallyObjectId(rallyId);
        if (RallyManager.GetJoinRefusal(rally, troop.CurrentSoldierCount) is { } refusal)
        {
            RallyManager.ShowJoinRefusal(refusal, rally);
            return false;
        }
        var cost = troop.CalcCorrectNeedActionPoint(rally!.Target as INeedActionPoint);
        if (cost > 0 && ResupplyUtil.OpenForLack([(EStuffType.Point, nameof(EPointType.ActionPoint), cost)]))
            return false;
        var speed = troop.GetSpeed();
        if (await FieldObjectPathUtil.RequestPath(troop.GetWorldPosition(), rally.GetWorldPosition()) is not { } path)
            return false;
        rallies.CheckRallyTime(FieldObjectTimeUtil.GetEstimatedArrivalTime(path, speed), () => JoinRally(rallyId, troopId).Forget());
        return true;
    }

    /// <summary>Sends a troop that is already on the map to join the rally, and tells the player when the server refuses.</summary>
    public static async Task JoinRally(long rallyId, long troopId)
    {
        if (!TroopManager.Instance.IsMyTroop(troopId))
            return;
        // The rally may have ended while the player was asked.
        if (RallyManager.Instance.GetRallyInfoFromRallyObjectId(rallyId) is not { } rally)
        {
            RallyManager.ShowJoinRefusal("FailedNotJoinRallyEnd", null);
            return;
        }
        var reply = await FieldObjectPathUtil.RequestRallyJoin(
            rallyId,
            rally.GetWorldPosition(),
            troopId,
            FieldObjectPathUtil.ShowErrorToastMessage
        );
        if (reply is { result: not EResultCS.Success })
            FieldGame.Current.ShowServerError(reply.result);
    }

    private void CalcSpeed_MyTroop() => _ownSpeed = FieldObjectTimeUtil.GetTroopSpeed(Soldiers, PrimaryCommanderId, SecondaryCommanderId);
}
