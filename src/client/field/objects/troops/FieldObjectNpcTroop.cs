using DataCenter;

namespace Verdanth;

/// <summary>The monsters of a camp on the map, which a single troop can attack.</summary>
public sealed class FieldObjectNpcTroop : FieldObjectTroop, INeedActionPoint, IFieldObjectNPC
{
    public int SpawnSpotTemplateId { get; private set; }
    public ENPCType NpcType { get; private set; }

    /// <summary>The id of the monster's row in the table `NpcLevel`.</summary>
    public int NpcTemplateId { get; private set; }

    public int NpcLevel { get; private set; }

    /// <summary>When the monsters appeared. They disappear `AliveTimeSec` seconds later, or never when that is 0.</summary>
    public DateTime SpawnTime { get; private set; }
    public long AliveTimeSec { get; private set; }

    /// <summary>The name of the player who called the monsters; empty when nobody did.</summary>
    public string OwnerName { get; private set; } = "";

    public NpcNodes? NpcNodes { get; private set; }
    public DataCenter.NpcLevel.DataNode? LevelNode => NpcNodes?.LevelNode;
    public DataCenter.NPC.DataNode? Node => NpcNodes?.Node;

    public int NeedActionPoint => Node?.NeedActionPoint ?? 0;

    public override string GetSubTypeString() => NpcType.ToString();

    public override int GetLevel() => NpcLevel;

    public override string GetName() => this.GetNpcName();

    /// <summary>
    /// Applies the server's data. Throws when the tables have no rows for the monster, since they say what it is called and how it is
    /// drawn.
    /// </summary>
    public override void InitData(FieldObjectData serverData, EObjectSpawnReason spawnReason)
    {
        base.InitData(serverData, spawnReason);
        if (serverData is not NPCData record)
            return;
        NpcNodes = NpcNodes.Find(record.npcTemplateId) ?? throw new KeyNotFoundException($"There is no NpcLevel {record.npcTemplateId}");
        (SpawnSpotTemplateId, NpcType, NpcTemplateId, NpcLevel) = (
            record.spawnSpotTemplateId,
            record.npcType,
            record.npcTemplateId,
            record.npcLevel
        );
        (SpawnTime, AliveTimeSec, OwnerName) = (record.spawnTime, record.aliveTimeSec, record.ownerName);
        UpdateTroopData(record.troop, record.position);
        UpdateTargetOnMeData(record.targetOnMe);
        IsTutorial = record.tutorialSpawnOwner != 0;
        IsMyTutorial = IsTutorial && MyCharacterContextManager.Instance.IsMyCharacter(record.tutorialSpawnOwner);
        if (IsMyTutorial)
            ForcedTutorialManager.Instance.UpdateLatestTutorialNpc(record.objectId);
    }

    public override void Update(FieldObjectUpdateData update)
    {
        if (update is UpdateNPCData npc)
            OwnerName = npc.ownerName;
        else
            base.Update(update);
    }

    public override bool NeedToSpawn() => (!IsTutorial || IsMyTutorial) && base.NeedToSpawn();

    protected override bool ShouldBeOccludedByFog => true;
    protected override bool ShowsPath => ForcedTutorialBattleManager.IsBattleAhead;

    public override bool IsCancellableSelectionWhenTouchBegin() => true;

    public override bool CanGrab() => false;

    public override bool IsMultiSelectTarget() => true;

    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => !IsWandering && base.IsDropTargetable(grab);

    /// <summary>True while the monsters are being selected from an adventure's list of enemies, which shows their details itself.</summary>
    public bool IsSelectFromSlot { get; set; }

    public override IInputProcessable OnSelect2(System.Numerics.Vector2 screenPosition)
    {
        if (NpcType == ENPCType.Adventure)
        {
            if (!IsSelectFromSlot && AdventureFieldStateMachine.Current?.GetCurrState() == EAdventureFieldState.Prepare)
                FieldObjectPanels.Instance.OpenLayerPopup("UIAdventureTroopLayerPopup", this).Forget();
            return base.OnSelect2(screenPosition);
        }
        FieldObjectPanels
            .Instance.OpenLayerPopup(
                NpcType is ENPCType.Barbarian or ENPCType.Tutorial
                    ? "UIFieldObjectNpcTroopLayerPopup"
                    : "UIFieldObjectNpcTroopCommonLayerPopup",
                this
            )
            .Forget();
        return this;
    }

    public override void RequestMarch()
    {
        if (GetLevelRefusal() is { } refusal)
            refusal.Show();
        else
            base.RequestMarch();
    }

    public override void DespawnComponent(EObjectDespawnReason reason)
    {
        if (IsComponentSpawned && IsFallenInDungeon(reason))
            Defeat();
        base.DespawnComponent(reason);
    }

    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        // Monsters on their way to raid a city cannot be attacked.
        var refusal = IsWandering ? new Refusal("ServerError_FailedTroopMoveInvalidTarget") : GetLevelRefusal();
        if (refusal is not null)
        {
            refusal.Show();
            return false;
        }
        var hasTroops = grab.FirstOrDefault() is FieldObjectTroop;
        var cost = hasTroops ? grab.OfType<FieldObjectUserTroop>().Sum(troop => troop.CalcCorrectNeedActionPoint(this)) : NeedActionPoint;
        if (UIItemUsePopupHelper.OpenCurrencyChargePopup("ActionPoint", cost))
            return true;
        if (hasTroops)
            SendTroops(grab);
        else
            MarchHere(ETargetType.Action);
        return true;
    }

    // Returns a refusal when the player must first beat monsters of a lower level.
    private Refusal? GetLevelRefusal()
    {
        var highest = MyCharacterContextManager.Instance.GetNPCKillMax(NpcType);
        return highest == 0 || NpcLevel <= highest ? null : new Refusal("NpcUnlockToast", highest);
    }
}
