using System.Numerics;

namespace NetworkMessage;

/// <summary>Sends a scout to explore the fog.</summary>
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

/// <summary>
/// Asks for the symbols on the map's overview, which shows it from far above. The reply leaves out those that have not changed since the
/// last one, unless `resetCache` is true.
/// </summary>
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

/// <summary>Removes the fog around a building that a scout has found.</summary>
[Message(Reply = typeof(SC_FIND_OBJECT_CLEAR_FOG))]
public partial class CS_FIND_OBJECT_CLEAR_FOG
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
}

[Message]
public partial class SC_FIND_OBJECT_CLEAR_FOG { public EResultCS result; }

/// <summary>Asks for the data of a city, which the client shows when the city is tapped.</summary>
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

/// <summary>
/// Asks for the data of a gather point. The client shows it when the point is tapped, and when one of the player's troops gathers there.
/// </summary>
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

/// <summary>Asks for the objects around a position of the map.</summary>
[Message, AllowGuest]
public partial class CS_LOAD_NEIGHBORS
{
    public int x;
    public int y;
}

[Message]
public partial class SC_LOAD_NEIGHBORS { public List<FieldObjectData> fieldObjects; }

/// <summary>
/// Tells the server whether the client shows the map from so far above that objects are icons. The server then sends the objects of a
/// larger area.
/// </summary>
[Message]
public partial class CS_LOD_CHANGE { public bool isSimplified; }

/// <summary>Uses an item that puts an enemy on the map, for a rally to attack.</summary>
[Message(Reply = typeof(SC_NPCSPAWN_ITEM_USE))]
public partial class CS_NPCSPAWN_ITEM_USE { public ObjectIdType itemObjectId; }

[Message]
public partial class SC_NPCSPAWN_ITEM_USE
{
    public EResultCS result;
    public FieldObjectData spawnedObjectData;
}

/// <summary>Asks for the nearest enemies or gather points of a kind and level.</summary>
[Message(Reply = typeof(SC_SEARCH_FIELD), Gap = 100)]
public partial class CS_SEARCH_FIELD { public int searchTemplateId; }

[Message]
public partial class SC_SEARCH_FIELD
{
    public EResultCS result;
    public List<FieldObjectData> data;
}

/// <summary>Chooses another troop to lead those that are stationed at a place.</summary>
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

/// <summary>Asks for the buildings of another player's city, to draw them when the camera is near.</summary>
[Message, AllowGuest]
public partial class CS_VIEW_VILLAGE { public long objectId; }

[Message]
public partial class SC_VIEW_VILLAGE
{
    public List<BuildingData> buildings;
    public List<DecorationLayoutData> decorations;
}

/// <summary>Another player's city has left the world. The client shows how it disappears.</summary>
[Message]
public partial class SC_DESPAWN_CITY_FIELD_OBJECT { public FieldObjectData data; }

/// <summary>Objects that the client no longer shows.</summary>
[Message]
public partial class SC_DESPAWN_FIELD_OBJECT { public List<long> objectIds; }

/// <summary>A scout has finished exploring the fog.</summary>
[Message]
public partial class SC_EXPLORE_FOG_PROGRESS_FINISH
{
    public int scoutIndex;
    public bool isClearImmediatly;
}

/// <summary>The fog was removed from parts of the map.</summary>
[Message]
public partial class SC_FOG_CLEAR_UNIT
{
    public List<FogUnitInfo> clearUnits;
    public EFogClearReason clearReason;
}

/// <summary>The parts of the map from which the player has removed the fog.</summary>
[Message]
public partial class SC_FOG_FULL_DATA
{
    /// <summary>
    /// One bit for each chunk of the fog, set when the chunk has no fog left. These chunks are larger than those of the map.
    /// </summary>
    public BitCollection chunkClearInfo;
    /// <summary>The chunks of which only some parts have no fog.</summary>
    public List<FogUnitClearInfo> leftChunkDetail;
}

/// <summary>A city that has appeared on the map. The client ignores this message, since `SC_LOAD_NEIGHBORS` brings cities.</summary>
[Message]
public partial class SC_SPAWN_CITY_FIELD_OBJECT { public FieldObjectData data; }

/// <summary>Objects that the client begins to show.</summary>
[Message]
public partial class SC_SPAWN_FIELD_OBJECT { public List<FieldObjectData> fieldObjects; }

/// <summary>A city was moved to another position.</summary>
[Message]
public partial class SC_TELEPORT_FIELD_OBJECT
{
    public Vector2 from;
    public Vector2 to;
    public FieldObjectData data;
    public ETeleportType type;
}

/// <summary>Changes of the objects that the client shows, with one record for each change.</summary>
[Message]
public partial class SC_UPDATE_FIELD_OBJECT_OPTIMIZED { public List<FieldObjectUpdateData> updatedOptimized; }
