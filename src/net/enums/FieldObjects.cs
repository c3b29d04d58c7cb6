namespace NetworkMessage;

public enum ESpawnType
{
    Time,
    UTCTime,
}

public enum EFieldObjectType : short
{
    None = -1,
    City,
    UserTroop,
    AllianceBuilding,
    RallyTroop,
    Crack,
    NPC,
    GatherObject,
    MonsterNest,
    Pass,
    Scout,
    Memorial,
    AllianceResourceObject,
    LokiSanctuary,
    AssistCarriage,
    RallyNPC,
    RaidBoss,
    Max,
}

public enum EFieldObjectSizeType
{
    Interaction,
    Collision,
    Max,
}

public enum EAllianceResourceObjectType
{
    AlliancePlantation,
    AllianceWoodland,
    AllianceStoneMine,
    AllianceGoldVein,
    AllianceRedStoneMine,
    Max,
}

public enum ENPCType
{
    None,
    Barbarian,
    Summon,
    Guardian,
    Vozizid,
    Adventure,
    Tutorial,
    Totem,
    Max,
}

public enum EGatherObjectType
{
    Plantation,
    Woodland,
    StoneMine,
    GoldVein,
    GemMine,
}

public enum EFieldObjectDataType : byte
{
    Field,
    InstanceDungeon,
}

public enum EConstructState : byte
{
    None,
    Construction,
    ConstructionPending,
    ConstructionPendingByTerritory,
    Complete,
}

public enum ETerritoryState : byte
{
    None,
    Activate,
    Deactivate,
}

public enum ERallyNpcType
{
    None,
    UmawangNpc,
    Max,
}

public enum ERaidBossType
{
    Nidhogg,
}

public enum ETroopCurrencyObtainType
{
    Gather,
    LootCity,
    BuildAllianceBuilding,
    Count,
}

public enum EGatherConditionType
{
    Building,
    Research,
}

public enum EScoutState
{
    None,
    Waiting,
    MoveToTarget,
    InProgress,
    Return,
    MoveToMemorialRestore,
    MemorialRestoring,
    MoveToMemorialActivate,
    MemorialActivating,
    MoveToRecon,
    Recon,
}

public enum EMoveState : byte
{
    StopNormal,
    StopBattle,
    Move,
    MoveFormation,
    DeathMove,
    MoveApproach,
}

public enum ERelationship : byte
{
    None,
    Me,
    Ally,
    Opponent,
    Enemy,
    SvSSameKingdomOpponent,
}

public enum EOccupiedBuildingState
{
    Locked,
    OpenWait,
    FirstOpened,
    Opened,
    Closed,
    PartOpened,
    FullOpenWait,
}

public enum EAllianceBuildingState
{
    Construct,
    Activate,
    Burning,
    Repair,
    RepairStop,
    Deactivate,
}

public enum EMemorialState : byte
{
    UnDiscovered,
    Excavatable,
    Restorable,
    Restoring = 4,
    Active = 8,
    Deactive = 16,
    Activating = 32,
    Discoverable = 1,
}

public enum EFilterViewType : byte
{
    Common,
    Alliance,
    Max,
}

public enum EEarlyWarningType
{
    None,
    Support,
    EnemyAttack,
    EnemyRally,
    EnemyRecon,
}

public enum ETeleportType
{
    Beginner,
    Territorial,
    Targeted,
    Random,
    BurnDown,
}

public enum ECellType
{
    Blocked,
    NonBlocked,
    Count,
}

public enum ECellSubType
{
    None,
    StaticObject,
    Natural,
    Count,
}

public enum EVisionType
{
    None,
    Permanent,
    Temporary,
}

public enum EFogClearReason
{
    Scout,
    System,
    Mail,
}
