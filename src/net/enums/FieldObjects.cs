namespace NetworkMessage;

/// When something appears.
public enum ESpawnType
{
    Time,
    UTCTime,
}

/// The kinds of object on the map.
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

/// Two sizes of an object: how close one has to come, and how close one can.
public enum EFieldObjectSizeType
{
    Interaction,
    Collision,
    Max,
}

/// Mines and fields of an alliance.
public enum EAllianceResourceObjectType
{
    AlliancePlantation,
    AllianceWoodland,
    AllianceStoneMine,
    AllianceGoldVein,
    AllianceRedStoneMine,
    Max,
}

/// Enemies that single troops can attack.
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

/// What can be gathered on the map.
public enum EGatherObjectType
{
    Plantation,
    Woodland,
    StoneMine,
    GoldVein,
    GemMine,
}

/// Where an object is.
public enum EFieldObjectDataType : byte
{
    Field,
    InstanceDungeon,
}

/// How far an alliance building is.
public enum EConstructState : byte
{
    None,
    Construction,
    ConstructionPending,
    ConstructionPendingByTerritory,
    Complete,
}

/// Whether land counts.
public enum ETerritoryState : byte
{
    None,
    Activate,
    Deactivate,
}

/// Enemies for rallies.
public enum ERallyNpcType
{
    None,
    UmawangNpc,
    Max,
}

/// Enemies for many players.
public enum ERaidBossType
{
    Nidhogg,
}

/// How a troop came by what it carries.
public enum ETroopCurrencyObtainType
{
    Gather,
    LootCity,
    BuildAllianceBuilding,
    Count,
}

/// What gathering depends on.
public enum EGatherConditionType
{
    Building,
    Research,
}

/// What a scout does.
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

/// How an object moves.
public enum EMoveState : byte
{
    StopNormal,
    StopBattle,
    Move,
    MoveFormation,
    DeathMove,
    MoveApproach,
}

/// What an object is to the player.
public enum ERelationship : byte
{
    None,
    Me,
    Ally,
    Opponent,
    Enemy,
    SvSSameKingdomOpponent,
}

/// Whether something can be conquered now.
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

/// How an alliance building stands.
public enum EAllianceBuildingState
{
    Construct,
    Activate,
    Burning,
    Repair,
    RepairStop,
    Deactivate,
}

/// How a memorial stands. The values are bits, but a field holds only one of them.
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

/// What the map shows from far above.
public enum EFilterViewType : byte
{
    Common,
    Alliance,
    Max,
}

/// Who is coming.
public enum EEarlyWarningType
{
    None,
    Support,
    EnemyAttack,
    EnemyRally,
    EnemyRecon,
}

/// How a city came to stand somewhere else.
public enum ETeleportType
{
    Beginner,
    Territorial,
    Targeted,
    Random,
    BurnDown,
}

/// Whether one can walk over a cell of the map.
public enum ECellType
{
    Blocked,
    NonBlocked,
    Count,
}

/// What stands in the way.
public enum ECellSubType
{
    None,
    StaticObject,
    Natural,
    Count,
}

/// Whether a place is seen.
public enum EVisionType
{
    None,
    Permanent,
    Temporary,
}

/// Why fog has lifted.
public enum EFogClearReason
{
    Scout,
    System,
    Mail,
}
