using DataCenter;

namespace Verdanth;

/// <summary>A troop that was formed in a city, either by the player or by another player.</summary>
public sealed partial class FieldObjectUserTroop : FieldObjectPlayerTroop, IHasAlliance, IFieldObjectUserTroop
{
    private int _ownerCityLevel;

    /// <summary>
    /// The number of monsters that the troop has beaten on this march. The more it has beaten, the fewer action points its next attack
    /// costs.
    /// </summary>
    public int NpcKillCount { get; private set; }

    public IReadOnlyList<TroopCurrencyData> LoadedResources { get; private set; } = [];

    /// <summary>How much the troop can carry. `GetLoadedCurrencyCountByLoadRatio(1)` tells how much of this is used.</summary>
    public long MaxLoadage
    {
        get
        {
            var amount = Soldiers.Sum(static group =>
                group.state == ESoldierState.Alive ? group.amount * (group.GetSoldierData()?.ResourceLoad ?? 0) : 0
            );
            return (long)StatManager.Instance.ApplySoldierLoadageFormula(amount, PrimaryCommanderId, SecondaryCommanderId);
        }
    }

    public override int? OwnerCityLevel => _ownerCityLevel;

    /// <summary>
    /// For one of the player's own troops: the object in which it stays, its opponent, or the target of its march. If that object is too
    /// far away to be loaded, this is a summary of it.
    /// </summary>
    public IFieldObject? UserTroopTarget => MyTroopContextMananger.Instance.FindTarget(TargetObjectId);

    private long TargetObjectId
    {
        get
        {
            if (IsStay)
                return StayingInfo.StayAt;
            if (BattleState == EBattleState.Battle)
                return BattleTargetObjectId;
            return CurrentMoveState == EMoveState.Move ? MoveTargetObjectId : 0;
        }
    }

    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not UserTroopData record)
            return;
        Take(record);
        if (CheckAndStayAtChanged(record.stayAt, out var previous))
            OnStayAtChanged.Raise((previous, record.stayAt));
        IsTutorial = record.isTutorialObject;
    }

    public override void UpdateOwnData(FieldObjectData record)
    {
        if (record is UserTroopData troop)
            UpdateTroopData(troop);
    }

    /// <summary>Applies all data that the server sends for the player's own troops.</summary>
    public void UpdateTroopData(UserTroopData record)
    {
        var target = TargetObjectId;
        Take(record);
        UpdateBattleData(record.battleData);
        RecolorPath();
        if (CheckAndStayAtChanged(record.stayAt, out var previous))
            StayAtChanged(previous, record.stayAt);
        if (target != TargetObjectId)
            MyTroopContextMananger.Instance.RemoveUnusedSummaryData();
    }

    public override void Update(FieldObjectUpdateData update)
    {
        switch (update)
        {
            case UpdateTroopCargoData cargo:
                LoadedResources = cargo.troopcurrency;
                break;
            case UpdateUserTroopData owner:
                TakeOwner(owner.characterName, owner.npcKillCount, owner.allianceInitial, owner.templeLevel);
                TakeAlliance(owner.allianceId, owner.stayAt);
                if (CheckAndStayAtChanged(owner.stayAt, out var previous))
                    StayAtChanged(previous, owner.stayAt);
                break;
            default:
                base.Update(update);
                break;
        }
    }

    public override void Clear(EDestroyReason reason)
    {
        if (IsHome(reason))
            SpoilsManager.Instance.UnloadAtHome(this, ShowHomeToast());
        base.Clear(reason);
        GatherUpdater.Reset();
    }

    /// <summary>
    /// Whether the troop should be drawn now. The player's own troops always are, unless they stay in another object, such as a city. A
    /// troop that was made for a player's tutorial is only drawn for that player.
    /// </summary>
    public override bool NeedToSpawn()
    {
        if (!FieldGame.Current.CanSpawn(FieldObjectDataType))
            return false;
        var isMine = CheckMine(true);
        if (IsTutorial)
            return isMine;
        return isMine ? !IsStay : base.NeedToSpawn();
    }

    /// <summary>
    /// Returns the speed in map units a second. For the player's own troops the server sometimes sends 0, and the client calculates it.
    /// </summary>
    public override float GetSpeed() =>
        base.GetSpeed() == 0 && CheckMine(true)
            ? FieldObjectTimeUtil.GetTroopSpeed(Soldiers, PrimaryCommanderId, SecondaryCommanderId)
            : base.GetSpeed();

    public override bool IsWarFrenzyBuffRequired() => this.IsOpponentOrEnemy();

    public void ProcessRequestMove(IFieldObject target) => RequestMove(target);

    public long GetLoadedCurrency(ECurrencyType type) => LoadedResources.FirstOrDefault(one => one.currencyType == type)?.amount ?? 0;

    /// <summary>
    /// Returns the weight of the resources that the troop carries, divided by `load`. If `load` is 1, the result can be compared with
    /// `MaxLoadage`, the greatest weight that the troop can carry.
    /// </summary>
    public long GetLoadedCurrencyCountByLoadRatio(float load) =>
        (long)(LoadedResources.Sum(static one => one.amount * WeightOf(one.currencyType)) / load);

    /// <summary>Returns the action points that an attack on the target costs this troop.</summary>
    public int CalcCorrectNeedActionPoint(INeedActionPoint? target)
    {
        if (target is null)
            return 0;
        return TroopRules.GetActionPoints(DataContext.Tables, target.NeedActionPoint, NpcKillCount, CommandersSaving);
    }

    /// <summary>Action points that the troop's commanders save at each attack.</summary>
    public int CommandersSaving =>
        (GetPrimaryCommanderData()?.GetActionPointDecrease() ?? 0) + (GetSecondaryCommanderData()?.GetActionPointDecrease() ?? 0);

    private void Take(UserTroopData record)
    {
        CharacterId = record.characterId;
        TakeOwner(record.characterName, record.npcKillCount, record.allianceInitial, record.templeLevel);
        TakeAlliance(record.allianceId, record.stayAt);
        UpdateTroopData(record.troop, record.position);
        LoadedResources = record.troopCurrency ?? [];
        UpdateTargetOnMeData(record.targetOnMe);
        StayingInfo.StayAtBattleState = record.stayAtBattlestate;
    }

    private void TakeOwner(string name, int npcKillCount, string allianceInitial, int cityLevel)
    {
        (NpcKillCount, AllianceInitial, _ownerCityLevel) = (npcKillCount, allianceInitial, cityLevel);
        SetCharacterName(name);
    }

    private void TakeAlliance(long allianceId, long stayAt)
    {
        if (AllianceId == allianceId)
            return;
        UpdateAllianceId(allianceId);
        // While a troop stays at a gather point, the point counts as belonging to the troop's owner, so it gets the troop's alliance.
        if (FieldObjectContextManager.Instance.GetFieldObject(stayAt) is FieldObjectGatherable place)
            place.UpdateAllianceId(allianceId);
    }

    private static int WeightOf(ECurrencyType type)
    {
        var id = DataContext.Tables.Currency.GetCurrencyDataNode(type)?.Id.ToString();
        return id is null
            ? 1
            : DataContext.Tables.FieldObjectGather.DataList.FirstOrDefault(row => row.ResourceDataNode.StuffId == id)?.CurrencyLoad ?? 1;
    }
}
