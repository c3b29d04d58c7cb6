using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A player's march: one of the player's own, or somebody else's.</summary>
public sealed partial class FieldObjectUserTroop : FieldObjectTroop, IHasAlliance
{
    private int _ownerCityLevel;
    private float _ownSpeed;

    /// <summary>Monsters that its owner has beaten; they make further fights cheaper.</summary>
    public int NpcKillCount { get; private set; }

    public IReadOnlyList<TroopCurrencyData> LoadedResources { get; private set; } = [];

    /// <summary>How much it can carry, measured as `GetLoadedCurrencyCountByLoadRatio` measures what it does carry.</summary>
    public long MaxLoadage { get; private set; }

    public override int? OwnerCityLevel => _ownerCityLevel;

    /// <summary>
    /// Where one of the player's own stays, whom it fights or at what it marches; null without any, or when that lies too far away to be
    /// known.
    /// </summary>
    public IFieldObject? UserTroopTarget =>
        FieldObjectContextManager.Instance.GetFieldObject(
            IsStay ? StayingInfo.StayAt
            : BattleState == EBattleState.Battle ? BattleTargetObjectId
            : CurrentMoveState == EMoveState.Move ? MoveTargetObjectId
            : 0
        );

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

    /// <summary>The player's own troops are told whole.</summary>
    public void UpdateTroopData(UserTroopData record)
    {
        Take(record);
        UpdateBattleData(record.battleData);
        RecolorPath();
        if (CheckAndStayAtChanged(record.stayAt, out var previous))
            StayAtChanged(previous, record.stayAt);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        switch (update)
        {
            case UpdateTroopCargoData cargo:
                LoadedResources = cargo.troopcurrency;
                break;
            case UpdateUserTroopData owner:
                TakeOwner(owner.characterName, owner.npcKillCount, owner.allianceId, owner.allianceInitial, owner.templeLevel);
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
        if (reason == EDestroyReason.DeleteLatest && CheckMine(true) && FieldObjectDataType == EFieldObjectDataType.Field)
            FieldGame.Current.ShowToast("FieldNotice_TroopsReturnCity");
        base.Clear(reason);
    }

    /// <summary>The player's own are always there to be seen, and those of the introduction only for their player.</summary>
    public override bool NeedToSpawn()
    {
        if (!FieldGame.Current.CanSpawn(FieldObjectDataType))
            return false;
        var isMine = CheckMine(true);
        return IsTutorial ? isMine
            : isMine ? !IsStay
            : base.NeedToSpawn();
    }

    /// <summary>The server leaves the speed of the player's own troops to the client at times.</summary>
    public override float GetSpeed() => base.GetSpeed() is var speed && speed == 0 && CheckMine(true) ? _ownSpeed : speed;

    public override bool IsWarFrenzyBuffRequired() => this.IsOpponentOrEnemy();

    public void ProcessRequestMove(IFieldObject target) => RequestMove(target);

    public long GetLoadedCurrency(ECurrencyType type) => LoadedResources.FirstOrDefault(one => one.currencyType == type)?.amount ?? 0;

    /// <summary>What it carries, each resource weighed by how much room it takes.</summary>
    public long GetLoadedCurrencyCountByLoadRatio(float load) =>
        (long)(LoadedResources.Sum(static one => one.amount * WeightOf(one.currencyType)) / load);

    /// <summary>What an attack costs this troop.</summary>
    public int CalcCorrectNeedActionPoint(INeedActionPoint? target)
    {
        if (target is null)
            return 0;
        var saving = Math.Min(
            EGeneralSetting.NpcBattleCorrectAmount.GetNodeValue() * NpcKillCount,
            EGeneralSetting.NpcBattleCorrectMaxAmount.GetNodeValue()
        );
        return target.NeedActionPoint
            - saving
            - FieldGame.Current.ActionPointDecrease(PrimaryCommanderId)
            - FieldGame.Current.ActionPointDecrease(SecondaryCommanderId);
    }

    protected override void SoldiersUpdated()
    {
        var amount = Soldiers.Sum(static group =>
            group.state == ESoldierState.Alive ? group.amount * (group.GetSoldierData()?.ResourceLoad ?? 0) : 0
        );
        MaxLoadage = FieldGame.Current.Loadage(amount, PrimaryCommanderId, SecondaryCommanderId);
        if (CheckMine(true))
            _ownSpeed = FieldObjectTimeUtil.GetTroopSpeed(Soldiers, PrimaryCommanderId, SecondaryCommanderId);
    }

    private void Take(UserTroopData record)
    {
        CharacterId = record.characterId;
        TakeOwner(record.characterName, record.npcKillCount, record.allianceId, record.allianceInitial, record.templeLevel);
        UpdateTroopData(record.troop, record.position);
        LoadedResources = record.troopCurrency ?? [];
        UpdateTargetOnMeData(record.targetOnMe);
        StayingInfo.StayAtBattleState = record.stayAtBattlestate;
    }

    private void TakeOwner(string name, int npcKillCount, long allianceId, string allianceInitial, int cityLevel)
    {
        (NpcKillCount, AllianceInitial, _ownerCityLevel) = (npcKillCount, allianceInitial, cityLevel);
        SetCharacterName(name);
        if (AllianceId == allianceId)
            return;
        UpdateAllianceId(allianceId);
        // The place where it gathers is seen as its owner's.
        if (IsStay && FieldObjectContextManager.Instance.GetFieldObject(StayingInfo.StayAt) is FieldObjectGatherable place)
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
