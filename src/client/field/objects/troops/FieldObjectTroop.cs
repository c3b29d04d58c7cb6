using System.Numerics;

namespace Verdanth;

/// <summary>
/// Anything on the map that can march: players' troops, monsters, scouts and carriages. The server sends its path, and between two messages
/// the client moves it along.
/// </summary>
public abstract partial class FieldObjectTroop : FieldObjectCommon
{
    private float? _serverBattleRadius;

    public TroopState CurrentTroopState { get; private set; } = TroopState.Initialized;

    /// <summary>The troop's soldiers, grouped by their kind and state.</summary>
    public IReadOnlyList<SoldierData> Soldiers { get; private set; } = [];

    public string AllianceInitial { get; protected set; } = "";
    public string CharacterName { get; protected set; } = "";

    /// <summary>The id of the player who owns the troop; 0 for monsters.</summary>
    public long CharacterId { get; protected set; }

    public StayInfo StayingInfo { get; } = new();

    /// <summary>The city and the alliance that own the march's target.</summary>
    public long TargetCityId { get; private set; }
    public long TargetAllianceId { get; private set; }

    /// <summary>
    /// Whether the troop was made for some player's tutorial. `IsMyTutorial` is true when it was made for this player's tutorial.
    /// </summary>
    public bool IsTutorial { get; protected set; }
    public bool IsMyTutorial { get; protected set; }

    public Signal<string> OnChangeCharacterName { get; } = new();
    public Signal<(TroopState Old, TroopState New)> OnTroopStateChanged { get; } = new();
    public Signal<(long Old, long New)> OnStayAtChanged { get; } = new();
    public Signal<IReadOnlyList<SoldierData>> OnSoldiersChanged { get; } = new();

    /// <summary>Raised when a commander of one of the player's own troops has reached a new level.</summary>
    public Signal<CommanderData> OnLevelup { get; } = new();

    public Signal OnTroopDefeat { get; } = new();
    public Signal OnTargetRelationChanged { get; } = new();

    /// <summary>
    /// Raised at each update while the troop is drawn, even if it stands or fights. Passes the seconds since the last update.
    /// </summary>
    public Signal<float> OnTroopUpdate { get; } = new();

    public long TotalSoldierCount => Soldiers.Sum(static group => group.amount);
    public long CurrentSoldierCount => Soldiers.Sum(static group => group.state == ESoldierState.Alive ? group.amount : 0);

    public bool IsStay => StayingInfo.IsStay;
    public bool IsMovingState => CurrentTroopState is TroopState.Moving or TroopState.Defeating or TroopState.ReturningHome;

    public override string GetName() => GetUserName(withAllianceInitial: true);

    public override float GetBattleRadius() => _serverBattleRadius ?? base.GetBattleRadius();

    public string GetUserName(bool withAllianceInitial) =>
        withAllianceInitial && AllianceInitial.Length > 0 ? $"[{AllianceInitial}] {CharacterName}" : CharacterName;

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        ResetMovement();
    }

    /// <summary>Applies all data that the server sends for the player's own troops, scouts and carriages.</summary>
    public virtual void UpdateOwnData(FieldObjectData record) { }

    protected void UpdateTroopData(TroopData troop, Vector2 position)
    {
        (PrimaryCommanderId, SecondaryCommanderId) = (troop.commanderId, troop.subCommanderId);
        _serverBattleRadius = troop.troopBattleRange;
        UpdateSoldierData(troop.soldierData);
        UpdateTargetRelation(troop.targetRelationData);
        UpdateMoveData(troop.moveData);
        UpdatePosition(position);
        UpdateDirection();
    }

    public override void Update(FieldObjectUpdateData update)
    {
        switch (update)
        {
            // `UpdatePosition` must run before the new state of the movement is set. It uses the old state to decide whether the troop
            // jumps to the position that the server has sent.
            case UpdateTroopMoveData move:
                UpdatePosition(move.position);
                UpdateMoveData(move.moveData);
                UpdateDirection();
                break;
            case UpdateTroopSoldierData soldiers:
                ServerRadius = soldiers.radius;
                _serverBattleRadius = soldiers.battleRange;
                UpdateSoldierData(soldiers.soldierData);
                break;
            case UpdateTroopTargetRelationData relation:
                UpdateTargetRelation(relation.relationData);
                break;
            default:
                base.Update(update);
                if (update is UpdateTroopBattleData)
                    RecolorPath();
                break;
        }
    }

    protected override void BattleChangedSides() => RecolorPath();

    public override void OnMyAllianceChanged()
    {
        base.OnMyAllianceChanged();
        RecolorPath();
    }

    public override void UpdateAllianceId(long allianceId)
    {
        base.UpdateAllianceId(allianceId);
        RecolorPath();
    }

    public override void Clear(EDestroyReason reason)
    {
        _serverBattleRadius = null;
        ClearPath(fade: FieldObjectContextManager.Instance.IsGoneForGood);
        base.Clear(reason);
        CurrentTroopState = TroopState.Initialized;
        StayingInfo.StayAt = 0;
        StayingInfo.StayAtBattleState = EBattleState.Idle;
        IsTutorial = IsMyTutorial = false;
    }

    /// <summary>A troop that stays in another object, such as a city, is not shown.</summary>
    public override bool NeedToSpawn() => !IsStay && base.NeedToSpawn();

    protected override bool ShouldBeOccludedByFog => false;

    protected override ERelationship GetDefaultRelationship() => ERelationship.Opponent;

    public override ERelationship GetRelationship(bool withStay = true) =>
        ForcedTutorialBattleManager.RelationshipOf(ObjectId) ?? base.GetRelationship(withStay);

    public override bool CheckMine(bool withStay) => TroopManager.Instance.IsMyTroop(ObjectId);

    /// <summary>Whether the troop is an enemy. A troop that marches at the player or an ally is one, even before it fights.</summary>
    public override bool CheckEnemy(bool withStay) =>
        FieldObjectContextManager.Instance.GetFieldObject(MoveTargetObjectId) is { } target && target != this
            ? IsOurs(target)
            : base.CheckEnemy(withStay);

    protected void SetCharacterName(string name)
    {
        CharacterName = name;
        OnChangeCharacterName.Raise(name);
    }

    /// <summary>
    /// Whether the troop has fallen in an adventure's fight: the server removes such troops without telling that they have lost.
    /// </summary>
    protected bool IsFallenInDungeon(EObjectDespawnReason reason) =>
        reason == EObjectDespawnReason.FieldDespawn
        && FieldObjectDataType == EFieldObjectDataType.InstanceDungeon
        && FieldGame.Current.CanControlMyTroop;

    protected override void Defeat()
    {
        base.Defeat();
        SetTroopState(TroopState.Defeating);
        OnTroopDefeat.Raise();
        if (CheckMine(true))
            FieldObjectTouchManager.Instance.ReleaseFieldTroops([this]);
    }

    /// <summary>
    /// Stores the id of the object in which the troop stays, 0 for none. Returns true when it has changed; the caller then calls
    /// `StayAtChanged`.
    /// </summary>
    protected bool CheckAndStayAtChanged(long stayAt, out long previous)
    {
        previous = StayingInfo.StayAt;
        StayingInfo.StayAt = stayAt;
        if (previous == stayAt)
            return false;
        if (IsStay)
            StayingInfo.LatestStayStartTime = TimeUtil.Now;
        UpdateSpawnState(EObjectSpawnReason.Unstayed, EObjectDespawnReason.Stayed);
        return true;
    }

    protected virtual void StayAtChanged(long previous, long current)
    {
        OnStayAtChanged.Raise((previous, current));
        TroopManager.Instance.TroopStayAtChanged(this, previous, current);
    }

    private static bool IsOurs(FieldObjectCommon target) => target.CheckMine(true) || target.CheckAlly(true);

    private void UpdateSoldierData(IReadOnlyList<SoldierData> soldiers)
    {
        foreach (var group in soldiers)
            group.amount = LatestSoldierInfo.Credible(group.amount);
        Soldiers = soldiers;
        OnSoldiersChanged.Raise(soldiers);
    }

    private void UpdateTargetRelation(FieldObjectTargetRelationData relation)
    {
        (TargetCityId, TargetAllianceId) = (relation.cityId, relation.allianceId);
        RecolorPath();
        OnTargetRelationChanged.Raise();
    }

    private void SetTroopState(TroopState state)
    {
        var old = CurrentTroopState;
        if (old == state)
            return;
        CurrentTroopState = state;
        if (!IsMovingState)
            ClearPath(fade: true);
        OnTroopStateChanged.Raise((old, state));
        TroopManager.Instance.TroopStateChanged(this, state);
    }
}
