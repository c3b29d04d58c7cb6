using System.Numerics;

namespace NetworkMessage;

/// Places an alliance building.
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_CREATE_REQUEST))]
public partial class CS_ALLIANCE_BUILDING_CREATE_REQUEST
{
    public int templateId;
    public Vector2 position;
}

[Message]
public partial class SC_ALLIANCE_BUILDING_CREATE_REQUEST { public EResultCS result; }

/// Pulls an alliance building down.
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_DESTROY_REQUEST))]
public partial class CS_ALLIANCE_BUILDING_DESTROY_REQUEST { public long objectId; }

[Message]
public partial class SC_ALLIANCE_BUILDING_DESTROY_REQUEST { public EResultCS result; }

/// Puts out the fire of an alliance building.
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_EXTINGUISH))]
public partial class CS_ALLIANCE_BUILDING_EXTINGUISH
{
    public long objectId;
    /// The faster way, at the player's own cost.
    public bool extinguishSpecial;
}

[Message]
public partial class SC_ALLIANCE_BUILDING_EXTINGUISH { public EResultCS result; }

/// Asks for the alliance's buildings.
[Message(Reply = typeof(SC_ALLIANCE_BUILDING_LIST_REQUEST))]
public partial class CS_ALLIANCE_BUILDING_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_BUILDING_LIST_REQUEST
{
    public List<AllianceObjectData> allianceBuildingList;
    /// What the alliance has in other worlds.
    public List<AllianceBuildingCountData> anotherServerBuildingCounts;
}

/// Sends a helping troop home.
[Message(Reply = typeof(SC_ALLIANCE_CITY_STATION_DEPORT))]
public partial class CS_ALLIANCE_CITY_STATION_DEPORT
{
    public long cityObjectId;
    public long deportObjectId;
}

[Message]
public partial class SC_ALLIANCE_CITY_STATION_DEPORT { public EResultCS result; }

/// Asks whether an object borders on the alliance's land, so that it may be attacked.
[Message(Reply = typeof(SC_ALLIANCE_TERRITORY_CHECK))]
public partial class CS_ALLIANCE_TERRITORY_CHECK { public long targetObjectId; }

[Message]
public partial class SC_ALLIANCE_TERRITORY_CHECK { public EResultCS result; }

/// Asks for what a tap on an alliance building shows.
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

/// Asks for what the alliance has conquered.
[Message(Reply = typeof(SC_OCCUPIED_BUILDING_LIST_REQUEST))]
public partial class CS_OCCUPIED_BUILDING_LIST_REQUEST;

[Message]
public partial class SC_OCCUPIED_BUILDING_LIST_REQUEST { public List<OccupiedObjectGroupData> occupiedBuildingGroups; }

/// Forts that were built or lost.
[Message]
public partial class SC_CHANGE_ALLIANCE_FORT
{
    public List<AllianceFortData> added;
    public List<long> deleted;
}

/// The alliance's forts.
[Message]
public partial class SC_INIT_ALLIANCE_FORT { public List<AllianceFortData> data; }
