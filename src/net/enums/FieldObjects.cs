namespace NetworkMessage;

/// <summary>How the time is given at which an object appears on the map.</summary>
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

/// <summary>The two sizes of an object: how near troops must come to act on it, and how near other objects can stand.</summary>
public enum EFieldObjectSizeType
{
    Interaction,
    Collision,
    Max,
}

/// <summary>The kinds of resource field: fixed places on the map that yield to the alliance whose land they lie on.</summary>
public enum EAllianceResourceObjectType
{
    AlliancePlantation,
    AllianceWoodland,
    AllianceStoneMine,
    AllianceGoldVein,
    AllianceRedStoneMine,
    Max,
}

/// <summary>The kinds of monster that a single troop can attack.</summary>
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

/// <summary>The kinds of gather point.</summary>
public enum EGatherObjectType
{
    Plantation,
    Woodland,
    StoneMine,
    GoldVein,
    GemMine,
}

/// <summary>Whether an object is on the map or in an area of the adventure.</summary>
public enum EFieldObjectDataType : byte
{
    Field,
    InstanceDungeon,
}

/// <summary>The progress of an alliance building's construction.</summary>
public enum EConstructState : byte
{
    None,
    Construction,
    ConstructionPending,
    ConstructionPendingByTerritory,
    Complete,
}

/// <summary>
/// Whether a building's territory is active. It isn't while the building is under construction or cut off from the alliance's other
/// buildings.
/// </summary>
public enum ETerritoryState : byte
{
    None,
    Activate,
    Deactivate,
}

/// <summary>The kinds of ogre: giants that only rallies can attack.</summary>
public enum ERallyNpcType
{
    None,
    UmawangNpc,
    Max,
}

/// <summary>The bosses that the whole kingdom fights.</summary>
public enum ERaidBossType
{
    Nidhogg,
}

/// <summary>How a troop has got the resources that it carries.</summary>
public enum ETroopCurrencyObtainType
{
    Gather,
    LootCity,
    BuildAllianceBuilding,
    Count,
}

/// <summary>What the player needs before troops can gather a resource.</summary>
public enum EGatherConditionType
{
    Building,
    Research,
}

/// <summary>The task of a scout, and how far it has come.</summary>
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

/// <summary>Whether an object stands, marches or moves within a fight.</summary>
public enum EMoveState : byte
{
    StopNormal,
    StopBattle,
    Move,
    MoveFormation,
    DeathMove,
    MoveApproach,
}

/// <summary>The relationship of an object's owner to the player.</summary>
public enum ERelationship : byte
{
    None,
    Me,
    Ally,
    Opponent,
    Enemy,
    SvSSameKingdomOpponent,
}

/// <summary>Whether alliances can conquer a crack, pass or sanctuary at the moment.</summary>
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

/// <summary>The state of an alliance building.</summary>
public enum EAllianceBuildingState
{
    Construct,
    Activate,
    Burning,
    Repair,
    RepairStop,
    Deactivate,
}

/// <summary>The state of a memorial. The values are bits, but a memorial has only one of them at a time.</summary>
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

/// <summary>What the map's overview shows.</summary>
public enum EFilterViewType : byte
{
    Common,
    Alliance,
    Max,
}

/// <summary>What a troop that marches to one of the player's objects will do there.</summary>
public enum EEarlyWarningType
{
    None,
    Support,
    EnemyAttack,
    EnemyRally,
    EnemyRecon,
}

/// <summary>The ways in which a city can be moved to another position.</summary>
public enum ETeleportType
{
    Beginner,
    Territorial,
    Targeted,
    Random,
    BurnDown,
}

/// <summary>Whether troops can cross a cell of the map.</summary>
public enum ECellType
{
    Blocked,
    NonBlocked,
    Count,
}

/// <summary>What blocks a cell of the map.</summary>
public enum ECellSubType
{
    None,
    StaticObject,
    Natural,
    Count,
}

/// <summary>Whether the player sees a cell of the map always, only for a time or not at all.</summary>
public enum EVisionType
{
    None,
    Permanent,
    Temporary,
}

/// <summary>What has removed fog from the map.</summary>
public enum EFogClearReason
{
    Scout,
    System,
    Mail,
}
