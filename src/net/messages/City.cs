using OBase.Type;

namespace NetworkMessage;

/// <summary>Tells the server that the player has seen the animation of the city's new age. Not used.</summary>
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

/// <summary>Removes buildings from the city.</summary>
[Message]
public partial class CS_BUILDING_DESTORY { public List<ObjectIdType> data; }

[Message]
public partial class SC_BUILDING_DESTORY { public EResultCS result; }

/// <summary>Moves buildings to other cells of the city.</summary>
[Message]
public partial class CS_BUILDING_MOVE { public List<BuildingMoveData> data; }

[Message]
public partial class SC_BUILDING_MOVE { public EResultCS result; }

/// <summary>Starts a building's upgrade to the next level.</summary>
[Message(Reply = typeof(SC_BUILDING_UPGRADE))]
public partial class CS_BUILDING_UPGRADE
{
    public ObjectIdType objectId;
    /// <summary>Whether the player pays to finish the upgrade at once.</summary>
    public bool byInstant;
}

[Message]
public partial class SC_BUILDING_UPGRADE
{
    public EResultCS result;
    public ObjectIdType objectId;
    public bool byInstant;
}

/// <summary>Changes the player's civilization for gems.</summary>
[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_BY_INSTANT { public ECivilizationType civilType; }

/// <summary>Changes the player's civilization with an item.</summary>
[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_ITEM_USE
{
    public ObjectIdType itemOId;
    public ECivilizationType civilType;
}

[Message]
public partial class SC_CIVILIZATION_CHANGE { public EResultCS result; }

/// <summary>
/// Hires a construction worker, so that one more building can be built at the same time, or keeps the hired one for longer. `amount`
/// multiplies the time, not the workers.
/// </summary>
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

/// <summary>Asks which hired workers are left after the time of one has ended.</summary>
[Message(Reply = typeof(SC_CONSTRUCTION_WORKER_INFO))]
public partial class CS_CONSTRUCTION_WORKER_INFO;

/// <summary>The construction workers: the permanent ones, and the hired ones with their time.</summary>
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

/// <summary>The resources that each building gave.</summary>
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

/// <summary>Starts a research's next level.</summary>
[Message]
public partial class CS_RESEARCH_LEVEL_UP
{
    public int templateId;
    public bool byInstant;
}

[Message]
public partial class SC_RESEARCH_LEVEL_UP { public EResultCS result; }

/// <summary>Heals wounded soldiers.</summary>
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

/// <summary>Trains existing soldiers to become soldiers of a higher tier.</summary>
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

/// <summary>Cancels jobs, such as constructions. The player gets a part of the cost back.</summary>
[Message(Reply = typeof(SC_TIME_JOB_CANCEL))]
public partial class CS_TIME_JOB_CANCEL { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_CANCEL
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

/// <summary>Finishes jobs whose time has ended.</summary>
[Message]
public partial class CS_TIME_JOB_FINISH { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_FINISH
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

/// <summary>Shortens a job's time with items.</summary>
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
    /// <summary>Whether the job was to be finished at once.</summary>
    public bool byInstant;
}

/// <summary>Sets one of the two commanders who defend the wall.</summary>
[Message]
public partial class CS_WALL_STAY_COMMANDER_CHANGE
{
    public ECommanderRoleType roleType;
    public int commanderTemplateId;
}

[Message]
public partial class SC_WALL_STAY_COMMANDER_CHANGE { public EResultCS result; }

/// <summary>Buildings that were added, changed or removed.</summary>
[Message]
public partial class SC_CHANGE_BUILDING_DATA
{
    public List<BuildingData> added;
    public List<BuildingUpdateData> updated;
    public List<ObjectIdType> deleted;
}

/// <summary>Buildings that have started to produce, or whose production has changed.</summary>
[Message]
public partial class SC_CHANGE_MATERIAL_PRODUCTION_DATA
{
    public List<MaterialProductionData> added;
    public List<MaterialProductionData> updated;
}

/// <summary>The player's research has reached new levels.</summary>
[Message]
public partial class SC_CHANGE_RESEARCH_DATA
{
    public List<ResearchData> added;
    public List<ResearchData> updated;
}

/// <summary>The numbers of the player's soldiers in the city have changed.</summary>
[Message]
public partial class SC_CHANGE_SOLDIER_DATA
{
    public EUpdateReasonType updateReason;
    /// <summary>The differences from the numbers before.</summary>
    public SharedList<SoldierData> delta;
    /// <summary>The new numbers of all soldiers in the city. Soldiers in troops don't count.</summary>
    public SharedList<SoldierData> latest;
}

/// <summary>Jobs that have started, changed or ended.</summary>
[Message]
public partial class SC_CHANGE_TIME_JOB_DATA
{
    public List<TimeJobData> added;
    public List<TimeJobData> updated;
    public List<ObjectIdType> deleted;
}

/// <summary>Tells at the login whether the city has been moved while the player was away, and why.</summary>
[Message]
public partial class SC_CITY_NOTIFICATION { public ECityNotificationType noti; }

/// <summary>All buildings of the city.</summary>
[Message]
public partial class SC_INIT_BUILDING_DATA { public List<BuildingData> buildings; }

/// <summary>For each building, when its production has started and when its storage is full.</summary>
[Message]
public partial class SC_INIT_MATERIAL_PRODUCTION_DATA { public List<MaterialProductionData> productions; }

/// <summary>The levels of all researches.</summary>
[Message]
public partial class SC_INIT_RESEARCH_DATA { public List<ResearchData> researches; }

/// <summary>All running jobs, such as constructions and training.</summary>
[Message]
public partial class SC_INIT_TIME_JOB_DATA { public List<TimeJobData> timeJobs; }

/// <summary>The age (era) of the city.</summary>
[Message]
public partial class SC_LOAD_AGE { public EAge age; }

/// <summary>The two commanders who defend the wall.</summary>
[Message]
public partial class SC_WALL_STAY_COMMANDER_INFO
{
    public int mainCommanderTemplateId;
    public int subCommanderTemplateId;
}
