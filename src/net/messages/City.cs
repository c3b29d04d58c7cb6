using OBase.Type;

namespace NetworkMessage;

[Message]
public partial class CS_ACHIEVE_AGE_EFFECT { public int age; }

[Message]
public partial class SC_ACHIEVE_AGE_EFFECT { public EResultCS result; }

[Message(Reply = typeof(SC_BUILDING_CREATE))]
public partial class CS_BUILDING_CREATE
{
    public int templateId;
    public int x;
    public int y;
}

[Message]
public partial class SC_BUILDING_CREATE { public EResultCS result; }

[Message]
public partial class CS_BUILDING_DESTORY { public List<ObjectIdType> data; }

[Message]
public partial class SC_BUILDING_DESTORY { public EResultCS result; }

[Message]
public partial class CS_BUILDING_MOVE { public List<BuildingMoveData> data; }

[Message]
public partial class SC_BUILDING_MOVE { public EResultCS result; }

[Message(Reply = typeof(SC_BUILDING_UPGRADE))]
public partial class CS_BUILDING_UPGRADE
{
    public ObjectIdType objectId;
    public bool byInstant;
}

[Message]
public partial class SC_BUILDING_UPGRADE
{
    public EResultCS result;
    public ObjectIdType objectId;
    public bool byInstant;
}

[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_BY_INSTANT { public ECivilizationType civilType; }

[Message(Reply = typeof(SC_CIVILIZATION_CHANGE))]
public partial class CS_CIVILIZATION_CHANGE_ITEM_USE
{
    public ObjectIdType itemOId;
    public ECivilizationType civilType;
}

[Message]
public partial class SC_CIVILIZATION_CHANGE { public EResultCS result; }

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

[Message(Reply = typeof(SC_CONSTRUCTION_WORKER_INFO))]
public partial class CS_CONSTRUCTION_WORKER_INFO;

[Message]
public partial class SC_CONSTRUCTION_WORKER_INFO
{
    public int defaultCount;
    public List<HiredWorkerData> hiredWorkers;
}

[Message(Reply = typeof(SC_FIRE_FIGHT_WALL))]
public partial class CS_FIRE_FIGHT_WALL;

[Message]
public partial class SC_FIRE_FIGHT_WALL { public EResultCS result; }

[Message(Reply = typeof(SC_GET_GUARD_POST_INFO))]
public partial class CS_GET_GUARD_POST_INFO;

[Message]
public partial class SC_GET_GUARD_POST_INFO { public GuardPostInfo info; }

[Message]
public partial class CS_GET_WALL_STATUS_INFO;

[Message]
public partial class SC_GET_WALL_STATUS_INFO { public WallStatusInfo info; }

[Message]
public partial class CS_MATERIAL_COLLECT { public List<ObjectIdType> buildingObjectIds; }

[Message]
public partial class SC_MATERIAL_COLLECT
{
    public EResultCS result;
    public List<MaterialCollectData> data;
}

[Message(Reply = typeof(SC_REPAIR_WALL))]
public partial class CS_REPAIR_WALL;

[Message]
public partial class SC_REPAIR_WALL { public EResultCS result; }

[Message]
public partial class CS_RESEARCH_LEVEL_UP
{
    public int templateId;
    public bool byInstant;
}

[Message]
public partial class SC_RESEARCH_LEVEL_UP { public EResultCS result; }

[Message]
public partial class CS_SOLDIER_CURE
{
    public List<SoldierData> soldierData;
    public bool byInstant;
}

[Message]
public partial class SC_SOLDIER_CURE { public EResultCS result; }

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

[Message(Reply = typeof(SC_TIME_JOB_CANCEL))]
public partial class CS_TIME_JOB_CANCEL { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_CANCEL
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

[Message]
public partial class CS_TIME_JOB_FINISH { public List<ObjectIdType> data; }

[Message]
public partial class SC_TIME_JOB_FINISH
{
    public EResultCS result;
    public List<ObjectIdType> data;
}

[Message(Reply = typeof(SC_TIME_JOB_REDUCE))]
public partial class CS_TIME_JOB_REDUCE
{
    public ObjectIdType jobObjectId;
    public int itemTemplateId;
    public int count;
}

[Message(Reply = typeof(SC_TIME_JOB_REDUCE))]
public partial class CS_TIME_JOB_REDUCE_INSTANT { public ObjectIdType jobObjectId; }

[Message]
public partial class SC_TIME_JOB_REDUCE
{
    public EResultCS result;
    public ObjectIdType jobObjectId;
    public bool byInstant;
}

[Message]
public partial class CS_WALL_STAY_COMMANDER_CHANGE
{
    public ECommanderRoleType roleType;
    public int commanderTemplateId;
}

[Message]
public partial class SC_WALL_STAY_COMMANDER_CHANGE { public EResultCS result; }

[Message]
public partial class SC_CHANGE_BUILDING_DATA
{
    public List<BuildingData> added;
    public List<BuildingUpdateData> updated;
    public List<ObjectIdType> deleted;
}

[Message]
public partial class SC_CHANGE_MATERIAL_PRODUCTION_DATA
{
    public List<MaterialProductionData> added;
    public List<MaterialProductionData> updated;
}

[Message]
public partial class SC_CHANGE_RESEARCH_DATA
{
    public List<ResearchData> added;
    public List<ResearchData> updated;
}

[Message]
public partial class SC_CHANGE_SOLDIER_DATA
{
    public EUpdateReasonType updateReason;
    public SharedList<SoldierData> delta;
    public SharedList<SoldierData> latest;
}

[Message]
public partial class SC_CHANGE_TIME_JOB_DATA
{
    public List<TimeJobData> added;
    public List<TimeJobData> updated;
    public List<ObjectIdType> deleted;
}

[Message]
public partial class SC_CITY_NOTIFICATION { public ECityNotificationType noti; }

[Message]
public partial class SC_INIT_BUILDING_DATA { public List<BuildingData> buildings; }

[Message]
public partial class SC_INIT_MATERIAL_PRODUCTION_DATA { public List<MaterialProductionData> productions; }

[Message]
public partial class SC_INIT_RESEARCH_DATA { public List<ResearchData> researches; }

[Message]
public partial class SC_INIT_TIME_JOB_DATA { public List<TimeJobData> timeJobs; }

[Message]
public partial class SC_LOAD_AGE { public EAge age; }

[Message]
public partial class SC_WALL_STAY_COMMANDER_INFO
{
    public int mainCommanderTemplateId;
    public int subCommanderTemplateId;
}
