using OBase.Type;

namespace NetworkMessage;

/// <summary>The player has seen how the city enters a new age.</summary>
[Message]
public partial class CS_ACHIEVE_AGE_EFFECT { public int age; }

[Message]
public partial class SC_ACHIEVE_AGE_EFFECT { public EResultCS result; }

/// <summary>Places a new building on a cell of the city.</summary>
[Message(Reply = typeof(SC_BUILDING_CREATE))]
public partial class CS_BUILDING_CREATE
{
    public int templateId;
    public int x;
    public int y;
}

[Message]
public partial class SC_BUILDING_CREATE { public EResultCS result; }

/// <summary>Pulls buildings down.</summary>
[Message]
public partial class CS_BUILDING_DESTORY { public List<ObjectIdType> data; }

[Message]
public partial class SC_BUILDING_DESTORY { public EResultCS result; }

/// <summary>Puts buildings on other cells.</summary>
[Message]
public partial class CS_BUILDING_MOVE { public List<BuildingMoveData> data; }

[Message]
public partial class SC_BUILDING_MOVE { public EResultCS result; }

/// <summary>Starts the next level of a building.</summary>
[Message(Reply = typeof(SC_BUILDING_UPGRADE))]
public partial class CS_BUILDING_UPGRADE
{
    public ObjectIdType objectId;
    /// <summary>Pays to have it at once.</summary>
    public bool byInstant;
}

[Message]
public partial class SC_BUILDING_UPGRADE
{
    public EResultCS result;
    public ObjectIdType objectId;
    public bool byInstant;
}

/// <summary>Pays to live under another civilization.</summary>
[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_BY_INSTANT { public ECivilizationType civilType; }

/// <summary>Uses an item to live under another civilization.</summary>
[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_ITEM_USE
{
    public ObjectIdType itemOId;
    public ECivilizationType civilType;
}

[Message]
public partial class SC_CIVILIZATION_CHANGE { public EResultCS result; }

/// <summary>Hires workers, so that more can be built at a time.</summary>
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

/// <summary>Asks for the hired workers, when one's time is over.</summary>
[Message(Reply = typeof(SC_CONSTRUCTION_WORKER_INFO))]
public partial class CS_CONSTRUCTION_WORKER_INFO;

/// <summary>How much can be built at a time.</summary>
[Message]
public partial class SC_CONSTRUCTION_WORKER_INFO
{
    public int defaultCount;
    public List<HiredWorkerData> hiredWorkers;
}

/// <summary>Puts out the fire on the wall.</summary>
[Message(Reply = typeof(SC_FIRE_FIGHT_WALL))]
public partial class CS_FIRE_FIGHT_WALL;

[Message]
public partial class SC_FIRE_FIGHT_WALL { public EResultCS result; }

/// <summary>Asks for the state of the guard post.</summary>
[Message(Reply = typeof(SC_GET_GUARD_POST_INFO))]
public partial class CS_GET_GUARD_POST_INFO;

[Message]
public partial class SC_GET_GUARD_POST_INFO { public GuardPostInfo info; }

/// <summary>Asks for the state of the wall.</summary>
[Message]
public partial class CS_GET_WALL_STATUS_INFO;

[Message]
public partial class SC_GET_WALL_STATUS_INFO { public WallStatusInfo info; }

/// <summary>Collects what buildings have produced.</summary>
[Message]
public partial class CS_MATERIAL_COLLECT { public List<ObjectIdType> buildingObjectIds; }

/// <summary>What each building gave.</summary>
[Message]
public partial class SC_MATERIAL_COLLECT
{
    public EResultCS result;
    public List<MaterialCollectData> data;
}

/// <summary>Repairs the wall.</summary>
[Message(Reply = typeof(SC_REPAIR_WALL))]
public partial class CS_REPAIR_WALL;

[Message]
public partial class SC_REPAIR_WALL { public EResultCS result; }

/// <summary>Starts the next level of a research.</summary>
[Message]
public partial class CS_RESEARCH_LEVEL_UP
{
    public int templateId;
    public bool byInstant;
}

[Message]
public partial class SC_RESEARCH_LEVEL_UP { public EResultCS result; }

/// <summary>Heals the wounded.</summary>
[Message]
public partial class CS_SOLDIER_CURE
{
    public List<SoldierData> soldierData;
    public bool byInstant;
}

[Message]
public partial class SC_SOLDIER_CURE { public EResultCS result; }

/// <summary>Trains soldiers.</summary>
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

/// <summary>Trains soldiers on to the next tier.</summary>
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

/// <summary>Stops a job; part of its cost comes back.</summary>
[Message(Reply = typeof(SC_TIME_JOB_CANCEL))]
public partial class CS_TIME_JOB_CANCEL { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_CANCEL
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

/// <summary>Collects jobs whose time is over.</summary>
[Message]
public partial class CS_TIME_JOB_FINISH { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_FINISH
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

/// <summary>Shortens a job with items.</summary>
[Message(Reply = typeof(SC_TIME_JOB_REDUCE))]
public partial class CS_TIME_JOB_REDUCE
{
    public ObjectIdType jobObjectId;
    public int itemTemplateId;
    public int count;
}

/// <summary>Pays to finish a job at once.</summary>
[Message(Reply = typeof(SC_TIME_JOB_REDUCE))]
public partial class CS_TIME_JOB_REDUCE_INSTANT { public ObjectIdType jobObjectId; }

[Message]
public partial class SC_TIME_JOB_REDUCE
{
    public EResultCS result;
    public ObjectIdType jobObjectId;
    /// <summary>The job is finished.</summary>
    public bool byInstant;
}

/// <summary>Chooses who defends the wall.</summary>
[Message]
public partial class CS_WALL_STAY_COMMANDER_CHANGE
{
    public ECommanderRoleType roleType;
    public int commanderTemplateId;
}

[Message]
public partial class SC_WALL_STAY_COMMANDER_CHANGE { public EResultCS result; }

/// <summary>Buildings that are new, changed or gone.</summary>
[Message]
public partial class SC_CHANGE_BUILDING_DATA
{
    public List<BuildingData> added;
    public List<BuildingUpdateData> updated;
    public List<ObjectIdType> deleted;
}

/// <summary>Buildings that began to produce anew.</summary>
[Message]
public partial class SC_CHANGE_MATERIAL_PRODUCTION_DATA
{
    public List<MaterialProductionData> added;
    public List<MaterialProductionData> updated;
}

/// <summary>Research has reached a new level.</summary>
[Message]
public partial class SC_CHANGE_RESEARCH_DATA
{
    public List<ResearchData> added;
    public List<ResearchData> updated;
}

/// <summary>The player's soldiers have changed.</summary>
[Message]
public partial class SC_CHANGE_SOLDIER_DATA
{
    public EUpdateReasonType updateReason;
    /// <summary>Only what changed.</summary>
    public SharedList<SoldierData> delta;
    /// <summary>All soldiers as they are now.</summary>
    public SharedList<SoldierData> latest;
}

/// <summary>Jobs that began, were shortened or ended.</summary>
[Message]
public partial class SC_CHANGE_TIME_JOB_DATA
{
    public List<TimeJobData> added;
    public List<TimeJobData> updated;
    public List<ObjectIdType> deleted;
}

/// <summary>Why the city stands somewhere else now.</summary>
[Message]
public partial class SC_CITY_NOTIFICATION { public ECityNotificationType noti; }

/// <summary>The whole city.</summary>
[Message]
public partial class SC_INIT_BUILDING_DATA { public List<BuildingData> buildings; }

/// <summary>Since when each building produces, and when it is full.</summary>
[Message]
public partial class SC_INIT_MATERIAL_PRODUCTION_DATA { public List<MaterialProductionData> productions; }

/// <summary>All that has been researched.</summary>
[Message]
public partial class SC_INIT_RESEARCH_DATA { public List<ResearchData> researches; }

/// <summary>All running jobs.</summary>
[Message]
public partial class SC_INIT_TIME_JOB_DATA { public List<TimeJobData> timeJobs; }

/// <summary>The city's age.</summary>
[Message]
public partial class SC_LOAD_AGE { public EAge age; }

/// <summary>Who defends the wall.</summary>
[Message]
public partial class SC_WALL_STAY_COMMANDER_INFO
{
    public int mainCommanderTemplateId;
    public int subCommanderTemplateId;
}
