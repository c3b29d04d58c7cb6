using System.Numerics;

namespace NetworkMessage;

/// <summary>Sends a scout into the fog.</summary>
[Message(Reply = typeof(SC_EXPLORE_FOG))]
public partial class CS_EXPLORE_FOG
{
    public int scoutIndex;
    public Vector2 position;
    public bool waitingFlag;
}

[Message]
public partial class SC_EXPLORE_FOG
{
    public bool clearImmediately;
    public EResultCS result;
}

/// <summary>Asks which troops are stationed at an object.</summary>
[Message(Reply = typeof(SC_FIELD_OBJECT_STATION_INFO))]
public partial class CS_FIELD_OBJECT_STATION_INFO { public long objectId; }

[Message]
public partial class SC_FIELD_OBJECT_STATION_INFO
{
    public EResultCS result;
    public EFieldObjectType objectType;
    public StationData stationData;
}

/// <summary>Asks for the marks of the map seen from far above.</summary>
[Message, AllowGuest]
public partial class CS_FILTER_VIEW_REQUEST
{
    public EFilterViewType filterType;
    public Vector2 position;
    public bool resetCache;
}

[Message]
public partial class SC_FILTER_VIEW_REQUEST
{
    public EFilterViewType filterType;
    public List<FilterViewData> viewObjects;
}

/// <summary>Lifts the fog over a building that a scout has found.</summary>
[Message(Reply = typeof(SC_FIND_OBJECT_CLEAR_FOG))]
public partial class CS_FIND_OBJECT_CLEAR_FOG
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
}

[Message]
public partial class SC_FIND_OBJECT_CLEAR_FOG { public EResultCS result; }

/// <summary>Asks for what a tap on a city shows.</summary>
[Message(Reply = typeof(SC_GET_CITY_OBJECT_DATA)), AllowGuest]
public partial class CS_GET_CITY_OBJECT_DATA { public long objectId; }

[Message]
public partial class SC_GET_CITY_OBJECT_DATA
{
    public EResultCS result;
    public string characterName;
    public byte characterImage;
    public string allianceName;
    public long godPower;
    public long killsCount;
}

/// <summary>Asks for what a tap on a gather point shows.</summary>
[Message, AllowGuest]
public partial class CS_GET_GATHER_OBJECT_DATA { public long objectId; }

[Message]
public partial class SC_GET_GATHER_OBJECT_DATA
{
    public EResultCS result;
    public long balance;
    public string allienceInitial;
    public string allienceName;
    public int levelTemplateId;
    public long gathererCharacterId;
    public string gathererCharacterName;
    public string gathererAllianceInitial;
    public GatherData gatherData;
}

/// <summary>Asks for the objects around a place.</summary>
[Message, AllowGuest]
public partial class CS_LOAD_NEIGHBORS
{
    public int x;
    public int y;
}

[Message]
public partial class SC_LOAD_NEIGHBORS { public List<FieldObjectData> fieldObjects; }

/// <summary>Tells whether the player looks at the map from far above, where single objects are not needed.</summary>
[Message]
public partial class CS_LOD_CHANGE { public bool isSimplified; }

/// <summary>Uses an item that calls an enemy for a rally.</summary>
[Message(Reply = typeof(SC_NPCSPAWN_ITEM_USE))]
public partial class CS_NPCSPAWN_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_NPCSPAWN_ITEM_USE
{
    public EResultCS result;
    public FieldObjectData spawnedObjectData;
}

/// <summary>Looks for the nearest enemy or resource of a kind and level.</summary>
[Message(Reply = typeof(SC_SEARCH_FIELD), Gap = 100)]
public partial class CS_SEARCH_FIELD { public int searchTemplateId; }

[Message]
public partial class SC_SEARCH_FIELD
{
    public EResultCS result;
    public List<FieldObjectData> data;
}

/// <summary>Puts another troop in charge of a station.</summary>
[Message(Reply = typeof(SC_STATION_LEADER_CHANGE))]
public partial class CS_STATION_LEADER_CHANGE
{
    public long stationObjectId;
    public long changeObjectId;
}

[Message]
public partial class SC_STATION_LEADER_CHANGE { public EResultCS result; }

/// <summary>Asks for the territories of all alliances.</summary>
[Message, AllowGuest]
public partial class CS_TERRITORY_FILTER_VIEW_REQUEST;

[Message]
public partial class SC_TERRITORY_FILTER_VIEW_REQUEST { public List<AllianceTerritoryFilterViewData> viewTerritories; }

/// <summary>Asks for another player's city, to draw it beside the own one.</summary>
[Message, AllowGuest]
public partial class CS_VIEW_VILLAGE { public long objectId; }

[Message]
public partial class SC_VIEW_VILLAGE
{
    public List<BuildingData> buildings;
    public List<DecorationLayoutData> decorations;
}

/// <summary>A city that leaves the view.</summary>
[Message]
public partial class SC_DESPAWN_CITY_FIELD_OBJECT { public FieldObjectData data; }

/// <summary>Objects that leave the view.</summary>
[Message]
public partial class SC_DESPAWN_FIELD_OBJECT { public List<long> objectIds; }

/// <summary>A scout is done in the fog.</summary>
[Message]
public partial class SC_EXPLORE_FOG_PROGRESS_FINISH
{
    public int scoutIndex;
    public bool isClearImmediatly;
}

/// <summary>The fog has lifted in places.</summary>
[Message]
public partial class SC_FOG_CLEAR_UNIT
{
    public List<FogUnitInfo> clearUnits;
    public EFogClearReason clearReason;
}

/// <summary>Where the player has already been.</summary>
[Message]
public partial class SC_FOG_FULL_DATA
{
    /// <summary>One bit for each part of the map that is wholly clear.</summary>
    public BitCollection chunkClearInfo;
    /// <summary>The parts that are clear in places.</summary>
    public List<FogUnitClearInfo> leftChunkDetail;
}

/// <summary>A city that comes into view.</summary>
[Message]
public partial class SC_SPAWN_CITY_FIELD_OBJECT { public FieldObjectData data; }

/// <summary>Objects that come into view.</summary>
[Message]
public partial class SC_SPAWN_FIELD_OBJECT { public List<FieldObjectData> fieldObjects; }

/// <summary>A city stands somewhere else.</summary>
[Message]
public partial class SC_TELEPORT_FIELD_OBJECT
{
    public Vector2 from;
    public Vector2 to;
    public FieldObjectData data;
    public ETeleportType type;
}

/// <summary>What changed about objects in view, one record for each change.</summary>
[Message]
public partial class SC_UPDATE_FIELD_OBJECT_OPTIMIZED { public List<FieldObjectUpdateData> updatedOptimized; }
