using System.Numerics;

namespace NetworkMessage;

/// Sends a scout into the fog.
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

/// Asks which troops are stationed at an object.
[Message(Reply = typeof(SC_FIELD_OBJECT_STATION_INFO))]
public partial class CS_FIELD_OBJECT_STATION_INFO { public long objectId; }

[Message]
public partial class SC_FIELD_OBJECT_STATION_INFO
{
    public EResultCS result;
    public EFieldObjectType objectType;
    public StationData stationData;
}

/// Asks for the marks of the map seen from far above.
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

/// Lifts the fog over a building that a scout has found.
[Message(Reply = typeof(SC_FIND_OBJECT_CLEAR_FOG))]
public partial class CS_FIND_OBJECT_CLEAR_FOG
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
}

[Message]
public partial class SC_FIND_OBJECT_CLEAR_FOG { public EResultCS result; }

/// Asks for what a tap on a city shows.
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

/// Asks for what a tap on a gather point shows.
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

/// Asks for the objects around a place.
[Message, AllowGuest]
public partial class CS_LOAD_NEIGHBORS
{
    public int x;
    public int y;
}

[Message]
public partial class SC_LOAD_NEIGHBORS { public List<FieldObjectData> fieldObjects; }

/// Tells whether the player looks at the map from far above, where single objects are not needed.
[Message]
public partial class CS_LOD_CHANGE { public bool isSimplified; }

/// Uses an item that calls an enemy for a rally.
[Message(Reply = typeof(SC_NPCSPAWN_ITEM_USE))]
public partial class CS_NPCSPAWN_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_NPCSPAWN_ITEM_USE
{
    public EResultCS result;
    public FieldObjectData spawnedObjectData;
}

/// Looks for the nearest enemy or resource of a kind and level.
[Message(Reply = typeof(SC_SEARCH_FIELD), Gap = 100)]
public partial class CS_SEARCH_FIELD { public int searchTemplateId; }

[Message]
public partial class SC_SEARCH_FIELD
{
    public EResultCS result;
    public List<FieldObjectData> data;
}

/// Puts another troop in charge of a station.
[Message(Reply = typeof(SC_STATION_LEADER_CHANGE))]
public partial class CS_STATION_LEADER_CHANGE
{
    public long stationObjectId;
    public long changeObjectId;
}

[Message]
public partial class SC_STATION_LEADER_CHANGE { public EResultCS result; }

/// Asks for the territories of all alliances.
[Message, AllowGuest]
public partial class CS_TERRITORY_FILTER_VIEW_REQUEST;

[Message]
public partial class SC_TERRITORY_FILTER_VIEW_REQUEST { public List<AllianceTerritoryFilterViewData> viewTerritories; }

/// Asks for another player's city, to draw it beside the own one.
[Message, AllowGuest]
public partial class CS_VIEW_VILLAGE { public long objectId; }

[Message]
public partial class SC_VIEW_VILLAGE
{
    public List<BuildingData> buildings;
    public List<DecorationLayoutData> decorations;
}

/// A city that leaves the view.
[Message]
public partial class SC_DESPAWN_CITY_FIELD_OBJECT { public FieldObjectData data; }

/// Objects that leave the view.
[Message]
public partial class SC_DESPAWN_FIELD_OBJECT { public List<long> objectIds; }

/// A scout is done in the fog.
[Message]
public partial class SC_EXPLORE_FOG_PROGRESS_FINISH
{
    public int scoutIndex;
    public bool isClearImmediatly;
}

/// The fog has lifted in places.
[Message]
public partial class SC_FOG_CLEAR_UNIT
{
    public List<FogUnitInfo> clearUnits;
    public EFogClearReason clearReason;
}

/// Where the player has already been.
[Message]
public partial class SC_FOG_FULL_DATA
{
    /// One bit for each part of the map that is wholly clear.
    public BitCollection chunkClearInfo;
    /// The parts that are clear in places.
    public List<FogUnitClearInfo> leftChunkDetail;
}

/// A city that comes into view.
[Message]
public partial class SC_SPAWN_CITY_FIELD_OBJECT { public FieldObjectData data; }

/// Objects that come into view.
[Message]
public partial class SC_SPAWN_FIELD_OBJECT { public List<FieldObjectData> fieldObjects; }

/// A city stands somewhere else.
[Message]
public partial class SC_TELEPORT_FIELD_OBJECT
{
    public Vector2 from;
    public Vector2 to;
    public FieldObjectData data;
    public ETeleportType type;
}

/// What changed about objects in view, one record for each change.
[Message]
public partial class SC_UPDATE_FIELD_OBJECT_OPTIMIZED { public List<FieldObjectUpdateData> updatedOptimized; }
