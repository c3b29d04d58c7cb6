using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A gather point: a position on the map where troops gather resources. While a troop gathers, the point counts as belonging to the troop's
/// owner.
/// </summary>
public sealed class FieldObjectGatherable : FieldObjectStayableBase, IFieldObjectGather, IGatherUpdaterWrapper
{
    private int _ownerCityLevel;

    public int SpawnSpotTemplateId { get; private set; }
    public int GatherObjectLevelTemplateId { get; private set; }

    /// <summary>The id of the troop that gathers at the point; 0 for none.</summary>
    public long GatheringTroopObjectId { get; private set; }

    public EGatherObjectType GatherObjectType { get; private set; }
    public int Level { get; private set; }

    /// <summary>The amount that is left to gather.</summary>
    public long TotalAmount { get; private set; }

    /// <summary>The row of the kind of resource that is gathered at the point; null when the tables don't have it.</summary>
    public DataCenter.FieldObjectGather.DataNode? DataNode { get; private set; }

    public DataCenter.FieldObjectGatherLevel.DataNode? LevelDataNode =>
        DataContext.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(GatherObjectLevelTemplateId);
    public FieldObjectGatherUpdater GatherUpdater { get; } = new();
    public Signal<long> OnAmountChanged { get; } = new();
    public Signal<long> OnGathererChanged { get; } = new();

    /// <summary>Whether the point is free: no troop gathers there.</summary>
    public bool CanGather => this.IsNone();

    /// <summary>The troop that gathers at the point; null when there is none, or when it isn't loaded.</summary>
    public FieldObjectTroop? GatheringTroop => FieldObjectContextManager.Instance.GetTroop(GatheringTroopObjectId);

    public override string GetSubTypeString() => GatherObjectType.ToString();

    public override int GetLevel() => Level;

    public override string GetName() => FieldObjectGatherExtensions.GetName(this);

    public override string GetNameBesideLevel() => StringTable.GetGatherObjectNameString(GatherObjectType.ToString()) ?? "";

    public override int? OwnerCityLevel => _ownerCityLevel;

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not GatherObjectData record)
            return;
        (SpawnSpotTemplateId, GatherObjectLevelTemplateId, GatherObjectType) = (
            record.spawnSpotTemplateId,
            record.gatherObjectLevelTemplateId,
            record.gatherType
        );
        (GatheringTroopObjectId, TotalAmount, _ownerCityLevel) = (record.troopObjectId, record.amount, record.templeLevel);
        GatheringTroop?.RemoveAttacker(ObjectId);
        Level = LevelDataNode?.Level ?? 1;
        DataNode = FieldObjectGatherExtensions.GetDataNode(GatherObjectType);
        UpdateTargetOnMeData(record.targetOnMe);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is not UpdateGatherObjectData gather)
        {
            base.Update(update);
            return;
        }
        _ownerCityLevel = gather.templeLevel;
        if (TotalAmount != gather.amount)
        {
            TotalAmount = gather.amount;
            OnAmountChanged.Raise(gather.amount);
        }
        if (GatheringTroopObjectId == gather.troopObjectId)
            return;
        GatheringTroopObjectId = gather.troopObjectId;
        GatheringTroop?.RemoveAttacker(ObjectId);
        OnGathererChanged.Raise(GatheringTroopObjectId);
        // A gather point has no alliance of its own, only that of the troop that gathers there.
        UpdateAllianceId(GatheringTroop?.AllianceId ?? 0);
    }

    public long GetGatherObjectId() => ObjectId;

    public override void Clear(EDestroyReason reason)
    {
        GatherUpdater.Reset();
        base.Clear(reason);
    }

    public override void UpdateAllianceId(long allianceId)
    {
        base.UpdateAllianceId(allianceId);
        RaiseRelationShipChanged();
    }

    protected override ERelationship GetDefaultRelationship() => ERelationship.None;

    // The gather point must not call the troop's `GetRelationship`: that method may ask this gather point in turn, and the two would call
    // each other without end. So only `CheckMine` and the other single checks are called.
    public override bool CheckMine(bool withStay) =>
        withStay && GatheringTroop is { } troop ? troop.CheckMine(true) : base.CheckMine(withStay);

    public override bool CheckAlly(bool withStay) =>
        withStay && GatheringTroop is { } troop ? troop.CheckAlly(true) : base.CheckAlly(withStay);

    public override bool CheckOpponent(bool withStay) =>
        withStay && GatheringTroop is { } troop ? troop.CheckOpponent(true) : base.CheckOpponent(withStay);

    public override bool CheckSvSSameKingdomOpponent(bool withStay) =>
        withStay && GatheringTroop is { } troop ? troop.CheckSvSSameKingdomOpponent(true) : base.CheckSvSSameKingdomOpponent(withStay);

    public override bool IsSelectCandidatable() => base.IsSelectCandidatable() && IsFieldView;

    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !this.IsMineOrAlly() && base.IsDropTargetable(grab);

    public override bool IsWarFrenzyBuffRequired() => this.IsOpponentOrEnemy();

    public override bool IsMultiSelectTarget() => this.IsOpponentOrEnemy();

    // The panel also opens when the server sends no details.
    public override IInputProcessable OnSelect2(Vector2 screenPosition) =>
        OpenPanel("UIFieldObjectGatherLayerPopup", async () => await this.RefreshGatherUpdater());

    public override void RequestMarch()
    {
        if (CanGather && GetStayRefusal() is { } refusal)
            refusal.Show();
        else
            OpenMarchList(ETargetType.Action);
    }

    protected override Refusal? GetStayRefusal() => this.GetResearchRefusal();

    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        var hasTroops = grab.FirstOrDefault() is FieldObjectTroop;
        var refusal = CanGather ? GetStayRefusal() ?? (hasTroops ? GetLoadRefusal(grab.OfType<FieldObjectUserTroop>()) : null) : null;
        refusal?.Show();
        if (refusal is not null)
            return false;
        if (hasTroops)
            SendTroops(grab);
        else
            MarchHere(ETargetType.Action);
        return true;
    }

    /// <summary>Returns a refusal when none of the troops can carry any more of the resource.</summary>
    protected override Refusal? GetLoadRefusal(IEnumerable<FieldObjectUserTroop> troops)
    {
        var needed = DataNode?.CurrencyLoad ?? 1;
        var hasRoom = troops.Any(troop => troop.MaxLoadage - troop.GetLoadedCurrencyCountByLoadRatio(1) >= needed);
        return hasRoom ? null : new Refusal("FullOfLoadage");
    }
}
