using System.Numerics;

namespace NetworkMessage;

/// <summary>Builds an alliance building on the map.</summary>
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_CREATE_REQUEST))]
public partial class CS_ALLIANCE_BUILDING_CREATE_REQUEST
{
    public int templateId;
    public Vector2 position;
}

[Message]
public partial class SC_ALLIANCE_BUILDING_CREATE_REQUEST { public EResultCS result; }

/// <summary>Pulls an alliance building down.</summary>
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_DESTROY_REQUEST))]
public partial class CS_ALLIANCE_BUILDING_DESTROY_REQUEST { public long objectId; }

[Message]
public partial class SC_ALLIANCE_BUILDING_DESTROY_REQUEST { public EResultCS result; }

/// <summary>Puts out the fire of an alliance building.</summary>
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_EXTINGUISH))]
public partial class CS_ALLIANCE_BUILDING_EXTINGUISH
{
    public long objectId;
    /// <summary>Whether the player pays, not the alliance. The building's durability then rises, too.</summary>
    public bool extinguishSpecial;
}

[Message]
public partial class SC_ALLIANCE_BUILDING_EXTINGUISH { public EResultCS result; }

/// <summary>Asks for the alliance's buildings.</summary>
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_LIST_REQUEST))]
public partial class CS_ALLIANCE_BUILDING_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_BUILDING_LIST_REQUEST
{
    public List<AllianceObjectData> allianceBuildingList;
    /// <summary>The number of buildings that the alliance has in other worlds.</summary>
    public List<AllianceBuildingCountData> anotherServerBuildingCounts;
}

/// <summary>Sends home an ally's troop that is stationed in the player's city.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CITY_STATION_DEPORT))]
public partial class CS_ALLIANCE_CITY_STATION_DEPORT
{
    public long cityObjectId;
    public long deportObjectId;
}

[Message]
public partial class SC_ALLIANCE_CITY_STATION_DEPORT { public EResultCS result; }

/// <summary>
/// Asks whether the alliance may attack another alliance's building, or a place that can be conquered. Usually the alliance's territory
/// must border on the target's.
/// </summary>
[Message(Reply = typeof(SC_ALLIANCE_TERRITORY_CHECK))]
public partial class CS_ALLIANCE_TERRITORY_CHECK { public long targetObjectId; }

[Message]
public partial class SC_ALLIANCE_TERRITORY_CHECK { public EResultCS result; }

/// <summary>Asks for the state of an alliance building, which the client shows when the building is tapped.</summary>
[Message(Reply = typeof(SC_GET_ALLIANCE_BUILDING_OBJECT_DATA)), AllowGuest]
public partial class CS_GET_ALLIANCE_BUILDING_OBJECT_DATA { public long objectId; }

[Message]
public partial class SC_GET_ALLIANCE_BUILDING_OBJECT_DATA
{
    public EResultCS result;
    public ETerritoryState state;
    public EConstructState constructState;
    public long allianceId;
    public string allienceInitial;
    public string allienceName;
    public double hp;
    public double maxHp;
    public ConstructData constructData;
    public double burningSpeed;
}

/// <summary>Asks for the map's buildings that the alliance has conquered.</summary>
[Message(Reply = typeof(SC_OCCUPIED_BUILDING_LIST_REQUEST))]
public partial class CS_OCCUPIED_BUILDING_LIST_REQUEST;

[Message]
public partial class SC_OCCUPIED_BUILDING_LIST_REQUEST { public List<OccupiedObjectGroupData> occupiedBuildingGroups; }

/// <summary>The alliance has built or lost forts.</summary>
[Message]
public partial class SC_CHANGE_ALLIANCE_FORT
{
    public List<AllianceFortData> added;
    public List<long> deleted;
}

/// <summary>The alliance's forts.</summary>
[Message]
public partial class SC_INIT_ALLIANCE_FORT { public List<AllianceFortData> data; }
