using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A fort or a flag of an alliance. It has a territory, allies' troops can stay in it, and enemies can set it on fire.</summary>
public sealed partial class FieldObjectAllianceBuilding : FieldObjectStayableBase, IFieldObjectAllianceBuilding
{
    private DateTime _burningSince,
        _extinguishedAt;

    public int TemplateId { get; private set; }

    /// <summary>The building's row in the table of alliance buildings; null if the table has none for it.</summary>
    public DataCenter.AllianceBuilding.DataNode? Node { get; private set; }
    public DataCenter.AllianceBuildingType.DataNode? TypeNode => Node?.RefNodeBy_BuildingType();
    public bool IsExistsOwner { get; private set; }
    public string AllianceInitial { get; private set; } = "";
    public AllianceSymbol Symbol { get; private set; } = new();

    /// <summary>Whether the building's territory is active.</summary>
    public ETerritoryState State { get; private set; }
    public EConstructState ConstructState { get; private set; }
    public EAllianceBuildingState BuildingState { get; private set; }
    public double Hp { get; private set; }
    public double MaxHp { get; private set; }
    public OccupationFlags OccupationFlags { get; private set; }
    public TerritoryIndex CenterIndex => Territory.IndexAt(Position);
    public int TerritorySize => TypeNode?.TerritorySize ?? 0;

    // These values are only known after `SyncDetailData` has fetched them from the server.
    public string AllianceName { get; private set; } = "";
    public ConstructData? ConstructData { get; private set; }
    public double BurningSpeed { get; private set; }

    public Signal<FieldObjectAllianceBuilding> OnUpdate { get; } = new();
    public Signal<FieldObjectAllianceBuilding> OnUpdateHp { get; } = new();
    public Signal<FieldObjectAllianceBuilding> OnUpdateDetail { get; } = new();

    public bool IsFlagBuilding => Node?.BuildingType is EAllianceBuildingType.AllianceFlag or EAllianceBuildingType.AllianceFlagSvS;

    public bool IsUnderConstruction => ConstructState is not (EConstructState.None or EConstructState.Complete);

    /// <summary>When the fire ends; null while the building does not burn.</summary>
    public DateTime? BurningEnd =>
        BuildingState == EAllianceBuildingState.Burning && Node is { } row ? _burningSince.AddSeconds(row.IntegrityNode.BurningTime) : null;

    public TimeSpan BurningCountdown => LeftUntil(BurningEnd);

    /// <summary>Time that the player must wait before the fire can be put out again.</summary>
    public TimeSpan ExtinguishCooltime => LeftUntil(_extinguishedAt.AddSeconds(Node?.IntegrityNode.ExtinguishCooltime ?? 0));

    /// <summary>The alliance's colour, or white when the alliance no longer exists.</summary>
    public Color SymbolColor => IsExistsOwner || IsTemporary ? AllianceUtil.GetSymbolMainColor(Symbol.mainColorTId) : Color.White;

    public override int GetLevel() => 0;

    public override string? GetSubTypeString() => Node?.BuildingType.ToString();

    public override string GetName() => AllianceUtil.GetBuildingName(IsExistsOwner || IsTemporary ? AllianceInitial : "", Node);

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not AllianceBuildingData record)
            return;
        TemplateId = record.templateId;
        Node = DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(TemplateId);
        AllianceName = "";
        ConstructData = null;
        BurningSpeed = 0;
        Reason = 0;
        Hp = record.hp;
        MaxHp = record.maxHp;
        OccupationFlags = record.occupationFlags;
        TakeOwner(record.isExistsOwner, record.allianceId, record.allianceInitial, record.symbol);
        TakeState(record.state, record.constructState);
        TakeFire(record.buildingState, record.buildingStateUpdatetime, record.extinguishDate);
        UpdateTargetOnMeData(record.targetOnMe);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        switch (update)
        {
            case UpdateAllianceBuildingData change:
                (Hp, MaxHp) = (change.hp, change.maxHp);
                TakeOwner(change.isExistsOwner, change.allianceId, change.allianceInitial, change.symbol);
                TakeState(change.state, change.constructState);
                TakeFire(change.buildingState, change.buildingStateUpdatetime, change.extinguishDate);
                OnUpdate.Raise(this);
                RaiseRelationShipChanged();
                break;
            case UpdateAllianceBuildingTerritoryData land:
                OccupationFlags = land.occupationFlags;
                InitializeTerritory();
                OnUpdate.Raise(this);
                break;
            case UpdateObjectHpData health:
                Hp = health.hp;
                OnUpdateHp.Raise(this);
                break;
            default:
                base.Update(update);
                break;
        }
    }

    /// <summary>
    /// Fetches the details that the building's panel shows. Returns false when the server sends none, or when the object has left the map
    /// meanwhile.
    /// </summary>
    public async Task<bool> SyncDetailData()
    {
        var id = ObjectId;
        var reply = await NetworkManager.Instance.Send<SC_GET_ALLIANCE_BUILDING_OBJECT_DATA>(
            new CS_GET_ALLIANCE_BUILDING_OBJECT_DATA { objectId = id },
            waitForPrevPacketResponse: true
        );
        if (reply is not { result: EResultCS.Success } || !IsAlive || ObjectId != id)
            return false;
        AllianceName = reply.allienceName;
        Hp = reply.hp;
        MaxHp = reply.maxHp;
        ConstructData = reply.constructData;
        BurningSpeed = reply.burningSpeed;
        TakeOwner(IsExistsOwner, reply.allianceId, reply.allienceInitial, Symbol);
        TakeState(reply.state, reply.constructState);
        OnUpdateDetail.Raise(this);
        return true;
    }

    public override void Clear(EDestroyReason reason)
    {
        // With `ChunkSync` the building still exists, but is too far from the camera to stay loaded. Its territory stays on the map, since
        // territory is seen from farther away than buildings.
        if (reason != EDestroyReason.ChunkSync)
            AllianceBoundaryManager.Instance.RemoveOccupationFlags(ObjectId);
        base.Clear(reason);
    }

    protected override bool ShouldBeOccludedByFog => !IsTemporary;

    protected override ERelationship GetDefaultRelationship() => ERelationship.Opponent;

    public override bool IsCancellableSelectionWhenTouchBegin() => false;

    public override bool IsIgnoreSelectRotation() => true;

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView;

    public override bool IsMultiSelectTarget() => this.IsOpponentOrEnemy() || ConstructState == EConstructState.Complete;

    public override bool IsWarFrenzyBuffRequired() => this.IsOpponentOrEnemy();

    // If the server sends no details, the panel opens without them.
    public override IInputProcessable OnSelect2(Vector2 screenPosition) =>
        IsTemporary ? this : OpenPanel("UIFieldObjectAllianceBuildingLayerPopup", async () => await SyncDetailData());

    public override Refusal? GetAttackRefusal(bool isRally)
    {
        if (AllianceUtil.GetAttackRefusal(isRally) is { } refusal)
            return refusal;
        return this.IsAlly() ? new Refusal("FailedAttackAndRallyTargetAlly") : null;
    }

    private static TimeSpan LeftUntil(DateTime? end) => end > TimeUtil.Now ? end.Value - TimeUtil.Now : TimeSpan.Zero;

    private void TakeOwner(bool exists, long allianceId, string initial, AllianceSymbol symbol)
    {
        IsExistsOwner = exists;
        AllianceInitial = initial;
        Symbol = symbol;
        UpdateAllianceId(allianceId);
    }

    // The territory of a building whose alliance no longer exists is not active.
    private void TakeState(ETerritoryState state, EConstructState constructState)
    {
        State = IsExistsOwner || IsTemporary ? state : ETerritoryState.Deactivate;
        ConstructState = constructState;
        InitializeTerritory();
    }

    private void TakeFire(EAllianceBuildingState state, DateTime since, DateTime extinguishedAt)
    {
        BuildingState = state;
        _burningSince = since;
        _extinguishedAt = extinguishedAt;
    }

    private void InitializeTerritory()
    {
        if (!IsTemporary && Node is not null)
            AllianceBoundaryManager.Instance.AddTerritory(
                OccupationFlags,
                AllianceId,
                ObjectId,
                State,
                ConstructState,
                SymbolColor,
                Symbol.mainColorTId,
                ServerId
            );
    }
}
