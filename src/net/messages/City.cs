using OBase.Type;

namespace NetworkMessage;

/// The player has seen how the city enters a new age.
[Message]
public partial class CS_ACHIEVE_AGE_EFFECT { public int age; }

[Message]
public partial class SC_ACHIEVE_AGE_EFFECT { public EResultCS result; }

/// Places a new building on a cell of the city.
[Message(Reply = typeof(SC_BUILDING_CREATE))]
public partial class CS_BUILDING_CREATE
{
    public int templateId;
    public int x;
    public int y;
}

[Message]
public partial class SC_BUILDING_CREATE { public EResultCS result; }

/// Pulls buildings down.
[Message]
public partial class CS_BUILDING_DESTORY { public List<ObjectIdType> data; }

[Message]
public partial class SC_BUILDING_DESTORY { public EResultCS result; }

/// Puts buildings on other cells.
[Message]
public partial class CS_BUILDING_MOVE { public List<BuildingMoveData> data; }

[Message]
public partial class SC_BUILDING_MOVE { public EResultCS result; }

/// Starts the next level of a building.
[Message(Reply = typeof(SC_BUILDING_UPGRADE))]
public partial class CS_BUILDING_UPGRADE
{
    public ObjectIdType objectId;
    /// Pays to have it at once.
    public bool byInstant;
}

[Message]
public partial class SC_BUILDING_UPGRADE
{
    public EResultCS result;
    public ObjectIdType objectId;
    public bool byInstant;
}

/// Pays to live under another civilization.
[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_BY_INSTANT { public ECivilizationType civilType; }

/// Uses an item to live under another civilization.
[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_ITEM_USE
{
    public ObjectIdType itemOId;
    public ECivilizationType civilType;
}

[Message]
public partial class SC_CIVILIZATION_CHANGE { public EResultCS result; }

/// Hires workers, so that more can be built at a time.
[Message(Reply = typeof(SC_CONSTRUCTION_WORKER_HIRE))]
public partial class CS_CONSTRUCTION_WORKER_HIRE
{
    public int amount;
    public bool useGem;
}

[Message]
public partial class SC_CONSTRUCTION_WORKER_HIRE
{
    public EResultCS result;
    public HiredWorkerData data;
}

/// Asks for the hired workers, when one's time is over.
[Message(Reply = typeof(SC_CONSTRUCTION_WORKER_INFO))]
public partial class CS_CONSTRUCTION_WORKER_INFO;

/// How much can be built at a time.
[Message]
public partial class SC_CONSTRUCTION_WORKER_INFO
{
    public int defaultCount;
    public List<HiredWorkerData> hiredWorkers;
}

/// Puts out the fire on the wall.
[Message(Reply = typeof(SC_FIRE_FIGHT_WALL))]
public partial class CS_FIRE_FIGHT_WALL;

[Message]
public partial class SC_FIRE_FIGHT_WALL { public EResultCS result; }

/// Asks for the state of the guard post.
[Message(Reply = typeof(SC_GET_GUARD_POST_INFO))]
public partial class CS_GET_GUARD_POST_INFO;

[Message]
public partial class SC_GET_GUARD_POST_INFO { public GuardPostInfo info; }

/// Asks for the state of the wall.
[Message]
public partial class CS_GET_WALL_STATUS_INFO;

[Message]
public partial class SC_GET_WALL_STATUS_INFO { public WallStatusInfo info; }

/// Collects what buildings have produced.
[Message]
public partial class CS_MATERIAL_COLLECT { public List<ObjectIdType> buildingObjectIds; }

/// What each building gave.
[Message]
public partial class SC_MATERIAL_COLLECT
{
    public EResultCS result;
    public List<MaterialCollectData> data;
}

/// Repairs the wall.
[Message(Reply = typeof(SC_REPAIR_WALL))]
public partial class CS_REPAIR_WALL;

[Message]
public partial class SC_REPAIR_WALL { public EResultCS result; }

/// Starts the next level of a research.
[Message]
public partial class CS_RESEARCH_LEVEL_UP
{
    public int templateId;
    public bool byInstant;
}

[Message]
public partial class SC_RESEARCH_LEVEL_UP { public EResultCS result; }

/// Heals the wounded.
[Message]
public partial class CS_SOLDIER_CURE
{
    public List<SoldierData> soldierData;
    public bool byInstant;
}

[Message]
public partial class SC_SOLDIER_CURE { public EResultCS result; }

/// Trains soldiers.
[Message(Reply = typeof(SC_SOLDIER_TRAINING))]
public partial class CS_SOLDIER_TRANINING
{
    public ObjectIdType objectId;
    public int templateId;
    public int amount;
    public bool byInstant;
}

[Message]
public partial class SC_SOLDIER_TRAINING { public EResultCS result; }

/// Trains soldiers on to the next tier.
[Message(Reply = typeof(SC_SOLDIER_UPGRADING))]
public partial class CS_SOLDIER_UPGRADING
{
    public ObjectIdType objectId;
    public int beforeTemplateId;
    public int afterTemplateId;
    public int amount;
    public bool byInstant;
}

[Message]
public partial class SC_SOLDIER_UPGRADING { public EResultCS result; }

/// Stops a job; part of its cost comes back.
[Message(Reply = typeof(SC_TIME_JOB_CANCEL))]
public partial class CS_TIME_JOB_CANCEL { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_CANCEL
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

/// Collects jobs whose time is over.
[Message]
public partial class CS_TIME_JOB_FINISH { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_FINISH
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

/// Shortens a job with items.
[Message(Reply = typeof(SC_TIME_JOB_REDUCE))]
public partial class CS_TIME_JOB_REDUCE
{
    public ObjectIdType jobObjectId;
    public int itemTemplateId;
    public int count;
}

/// Pays to finish a job at once.
[Message(Reply = typeof(SC_TIME_JOB_REDUCE))]
public partial class CS_TIME_JOB_REDUCE_INSTANT { public ObjectIdType jobObjectId; }

[Message]
public partial class SC_TIME_JOB_REDUCE
{
    public EResultCS result;
    public ObjectIdType jobObjectId;
    /// The job is finished.
    public bool byInstant;
}

/// Chooses who defends the wall.
[Message]
public partial class CS_WALL_STAY_COMMANDER_CHANGE
{
    public ECommanderRoleType roleType;
    public int commanderTemplateId;
}

[Message]
public partial class SC_WALL_STAY_COMMANDER_CHANGE { public EResultCS result; }

/// Buildings that are new, changed or gone.
[Message]
public partial class SC_CHANGE_BUILDING_DATA
{
    public List<BuildingData> added;
    public List<BuildingUpdateData> updated;
    public List<ObjectIdType> deleted;
}

/// Buildings that began to produce anew.
[Message]
public partial class SC_CHANGE_MATERIAL_PRODUCTION_DATA
{
    public List<MaterialProductionData> added;
    public List<MaterialProductionData> updated;
}

/// Research has reached a new level.
[Message]
public partial class SC_CHANGE_RESEARCH_DATA
{
    public List<ResearchData> added;
    public List<ResearchData> updated;
}

/// The player's soldiers have changed.
[Message]
public partial class SC_CHANGE_SOLDIER_DATA
{
    public EUpdateReasonType updateReason;
    /// Only what changed.
    public SharedList<SoldierData> delta;
    /// All soldiers as they are now.
    public SharedList<SoldierData> latest;
}

/// Jobs that began, were shortened or ended.
[Message]
public partial class SC_CHANGE_TIME_JOB_DATA
{
    public List<TimeJobData> added;
    public List<TimeJobData> updated;
    public List<ObjectIdType> deleted;
}

/// Why the city stands somewhere else now.
[Message]
public partial class SC_CITY_NOTIFICATION { public ECityNotificationType noti; }

/// The whole city.
[Message]
public partial class SC_INIT_BUILDING_DATA { public List<BuildingData> buildings; }

/// Since when each building produces, and when it is full.
[Message]
public partial class SC_INIT_MATERIAL_PRODUCTION_DATA { public List<MaterialProductionData> productions; }

/// All that has been researched.
[Message]
public partial class SC_INIT_RESEARCH_DATA { public List<ResearchData> researches; }

/// All running jobs.
[Message]
public partial class SC_INIT_TIME_JOB_DATA { public List<TimeJobData> timeJobs; }

/// The city's age.
[Message]
public partial class SC_LOAD_AGE { public EAge age; }

/// Who defends the wall.
[Message]
public partial class SC_WALL_STAY_COMMANDER_INFO
{
    public int mainCommanderTemplateId;
    public int subCommanderTemplateId;
}
