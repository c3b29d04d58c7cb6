using DataCenter;

namespace Verdanth;

/// <summary>
/// A scout on the map. The server decides its state. While the scout restores or wakes a memorial, it stays inside the memorial and is not
/// shown.
/// </summary>
public sealed class FieldObjectScoutTroop : FieldObjectErrandTroop, IFieldObjectScout
{
    /// <summary>The table's row for this scout; null when there is none.</summary>
    public DataCenter.FieldObjectScout.DataNode? Node =>
        Array.Find(DataContext.Tables.FieldObjectScout.DataList, row => row.Index == Index);
    public EScoutState ScoutState { get; private set; }
    public DateTime LastStateUpdateTime { get; private set; }

    /// <summary>The id of the scout's target; for a memorial the id of its spot on the map.</summary>
    public long TargetObjectId { get; private set; }
    public EFieldObjectType TargetObjectType { get; private set; } = EFieldObjectType.None;

    public Signal<(EScoutState Old, EScoutState New)> OnScoutStateChanged { get; } = new();

    /// <summary>Raised after each change of one of the player's own scouts.</summary>
    public Signal OnScoutUpdated { get; } = new();

    public bool IsScoutStaying => ScoutState is EScoutState.MemorialRestoring or EScoutState.MemorialActivating;

    [Listed]
    public bool IsProgress =>
        ScoutState is EScoutState.MoveToTarget or EScoutState.InProgress or EScoutState.MoveToRecon or EScoutState.Recon;

    public bool IsMoving =>
        ScoutState
            is EScoutState.MoveToTarget
                or EScoutState.Return
                or EScoutState.MoveToMemorialRestore
                or EScoutState.MoveToMemorialActivate
                or EScoutState.MoveToRecon;

    public override string GetName() => Node is { } row ? StringTable.GetScoutNameString(row.Id) ?? "" : "";

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not ScoutObjectData record)
            return;
        IsTutorial = record.isTutorialObject;
        ScoutState = EScoutState.None;
        // This is set first, so that a scout that stays inside a memorial is not drawn.
        StayingInfo.StayAt = StayOf(record.state, record.targetObjectId);
        UpdateOwnData(record);
    }

    public override void UpdateOwnData(FieldObjectData record)
    {
        if (record is not ScoutObjectData scout)
            return;
        Index = scout.index;
        CharacterId = scout.characterId;
        TakeOwner(scout.characterName, scout.allianceId, scout.allianceInitial);
        TakeWay(scout.moveData, scout.position);
        TakeState(scout.state, scout.lastStateUpdateTime, scout.targetObjectType, scout.targetObjectId);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is not UpdateScoutData scout)
        {
            base.Update(update);
            return;
        }
        TakeOwner(scout.characterName, scout.allianceId, scout.allianceInitial);
        TakeState(scout.state, scout.lastStateUpdateTime, scout.targetObjectType, scout.targetObjectId);
    }

    /// <summary>Returns the scout's target; null while it is too far away to be loaded.</summary>
    public FieldObjectCommon? GetScoutTargetFieldObject() =>
        TargetObjectType == EFieldObjectType.Memorial
            ? MemorialManager.Instance.GetMemorialData((int)TargetObjectId)
            : FieldObjectContextManager.Instance.GetFieldObject(TargetObjectId);

    /// <summary>Returns what the camera goes to: the target while the scout stays inside it, otherwise the scout.</summary>
    public override ICameraFocusable? GetCameraFollowingTarget() =>
        TargetObjectId != 0 && (IsScoutStaying || ScoutState == EScoutState.None) ? GetScoutTargetFieldObject() : this;

    /// <summary>For the player's own scouts, returns a text about their errand.</summary>
    public override string GetStateText() =>
        CheckMine(true) && ScoutManager.Instance.GetScoutData(Index) is { IsSpawned: true } scout
            ? scout.GetStateUIString()
            : base.GetStateText();

    public override Sprite? GetStateIcon() => ScoutResource.Instance.FindScoutStateIcon(ScoutState);

    /// <summary>
    /// Returns when the scout's current work began and ends; null while it has none. Exploring, waiting and the work on a memorial each
    /// take a fixed time.
    /// </summary>
    public override (DateTime Start, DateTime End)? GetWorkSpan()
    {
        var time = ScoutState switch
        {
            EScoutState.Waiting => ScoutManager.GetWaitingTime(),
            EScoutState.InProgress => ScoutManager.GetFogRemoveTime(),
            _ when IsScoutStaying => (GetScoutTargetFieldObject() as FieldObjectMemorial)?.GetRestoreActiveTime(),
            _ => null,
        };
        return time is null ? null : (LastStateUpdateTime, LastStateUpdateTime + time.Value);
    }

    public override TimeSpan GetTimeLeft()
    {
        var left = GetWorkSpan()?.End - TimeUtil.Now ?? GetEstimatedArrivalTime();
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public override bool NeedToSpawn() => (!IsTutorial || CheckMine(true)) && base.NeedToSpawn();

    public override void RequestMoveToHome() =>
        NetworkManager.Instance.SendToServer(new CS_SCOUT_RETURN { scoutIndex = Index }, ignoreTimeoutMsg: true);

    public override void Clear(EDestroyReason reason)
    {
        if (reason == EDestroyReason.DeleteLatest && CheckMine(true))
            FieldGame.Current.ShowToast("FieldNotice_ScoutReturnCity");
        base.Clear(reason);
    }

    private static long StayOf(EScoutState state, long targetId) =>
        state is EScoutState.MemorialRestoring or EScoutState.MemorialActivating ? targetId : 0;

    private void TakeState(EScoutState state, DateTime since, EFieldObjectType targetType, long targetId)
    {
        var old = ScoutState;
        ScoutState = state;
        LastStateUpdateTime = since;
        TargetObjectType = targetType;
        TargetObjectId = targetId;
        var hasStayChanged = CheckAndStayAtChanged(StayOf(state, targetId), out var previous);
        if (old != state)
        {
            OnScoutStateChanged.Raise((old, state));
            OnStateIconChanged.Raise();
        }
        if (hasStayChanged)
            StayAtChanged(previous, StayingInfo.StayAt);
        if (CheckMine(true))
            OnScoutUpdated.Raise();
    }
}
