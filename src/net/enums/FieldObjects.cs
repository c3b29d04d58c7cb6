namespace NetworkMessage;

/// <summary>When something appears.</summary>
public enum ESpawnType
{
    Time,
    UTCTime,
}

/// <summary>The kinds of object on the map.</summary>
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

/// <summary>Two sizes of an object: how close one has to come, and how close one can.</summary>
public enum EFieldObjectSizeType
{
    Interaction,
    Collision,
    Max,
}

/// <summary>Mines and fields of an alliance.</summary>
public enum EAllianceResourceObjectType
{
    AlliancePlantation,
    AllianceWoodland,
    AllianceStoneMine,
    AllianceGoldVein,
    AllianceRedStoneMine,
    Max,
}

/// <summary>Enemies that single troops can attack.</summary>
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

/// <summary>What can be gathered on the map.</summary>
public enum EGatherObjectType
{
    Plantation,
    Woodland,
    StoneMine,
    GoldVein,
    GemMine,
}

/// <summary>Where an object is.</summary>
public enum EFieldObjectDataType : byte
{
    Field,
    InstanceDungeon,
}

/// <summary>How far an alliance building is.</summary>
public enum EConstructState : byte
{
    None,
    Construction,
    ConstructionPending,
    ConstructionPendingByTerritory,
    Complete,
}

/// <summary>Whether land counts.</summary>
public enum ETerritoryState : byte
{
    None,
    Activate,
    Deactivate,
}

/// <summary>Enemies for rallies.</summary>
public enum ERallyNpcType
{
    None,
    UmawangNpc,
    Max,
}

/// <summary>Enemies for many players.</summary>
public enum ERaidBossType
{
    Nidhogg,
}

/// <summary>How a troop came by what it carries.</summary>
public enum ETroopCurrencyObtainType
{
    Gather,
    LootCity,
    BuildAllianceBuilding,
    Count,
}

/// <summary>What gathering depends on.</summary>
public enum EGatherConditionType
{
    Building,
    Research,
}

/// <summary>What a scout does.</summary>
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

/// <summary>How an object moves.</summary>
public enum EMoveState : byte
{
    StopNormal,
    StopBattle,
    Move,
    MoveFormation,
    DeathMove,
    MoveApproach,
}

/// <summary>What an object is to the player.</summary>
public enum ERelationship : byte
{
    None,
    Me,
    Ally,
    Opponent,
    Enemy,
    SvSSameKingdomOpponent,
}

/// <summary>Whether something can be conquered now.</summary>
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

/// <summary>How an alliance building stands.</summary>
public enum EAllianceBuildingState
{
    Construct,
    Activate,
    Burning,
    Repair,
    RepairStop,
    Deactivate,
}

/// <summary>How a memorial stands. The values are bits, but a field holds only one of them.</summary>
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

/// <summary>What the map shows from far above.</summary>
public enum EFilterViewType : byte
{
    Common,
    Alliance,
    Max,
}

/// <summary>Who is coming.</summary>
public enum EEarlyWarningType
{
    None,
    Support,
    EnemyAttack,
    EnemyRally,
    EnemyRecon,
}

/// <summary>How a city came to stand somewhere else.</summary>
public enum ETeleportType
{
    Beginner,
    Territorial,
    Targeted,
    Random,
    BurnDown,
}

/// <summary>Whether one can walk over a cell of the map.</summary>
public enum ECellType
{
    Blocked,
    NonBlocked,
    Count,
}

/// <summary>What stands in the way.</summary>
public enum ECellSubType
{
    None,
    StaticObject,
    Natural,
    Count,
}

/// <summary>Whether a place is seen.</summary>
public enum EVisionType
{
    None,
    Permanent,
    Temporary,
}

/// <summary>Why fog has lifted.</summary>
public enum EFogClearReason
{
    Scout,
    System,
    Mail,
}
