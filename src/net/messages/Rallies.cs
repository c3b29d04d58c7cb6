using System.Numerics;

namespace NetworkMessage;

/// <summary>The leader asks for other kinds of soldiers.</summary>
[Message(Reply = typeof(SC_RALLY_CHANGE_UNITRECOMMAND))]
public partial class CS_RALLY_CHANGE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}

[Message(Id = 33428)]
public partial class SC_RALLY_CHANGE_UNITRECOMMAND { public EResultCS result; }

/// <summary>The leader sends a member's troop away.</summary>
[Message(Reply = typeof(SC_RALLY_DEPORT))]
public partial class CS_RALLY_DEPORT
{
    public long rallyObjectId;
    public long deportObjectId;
}

[Message]
public partial class SC_RALLY_DEPORT { public EResultCS result; }

/// <summary>The leader ends the rally.</summary>
[Message(Reply = typeof(SC_RALLY_DISPERSE))]
public partial class CS_RALLY_DISPERSE { public long rallyObjectId; }

[Message]
public partial class SC_RALLY_DISPERSE { public EResultCS result; }

/// <summary>Asks for the alliance's rallies.</summary>
[Message]
public partial class CS_RALLY_GET_LIST;

/// <summary>Joins a rally with a new troop.</summary>
[Message(Reply = typeof(SC_RALLY_PARTICIPATION))]
public partial class CS_RALLY_PARTICIPATION
{
    public long rallyObjectId;
    public int commanderId;
    public int subCommanderId;
    public List<SoldierData> soldierList;
    public Vector2 targetPosition;
}

[Message]
public partial class SC_RALLY_PARTICIPATION { public EResultCS result; }

/// <summary>Joins a rally with a troop that is on the map.</summary>
[Message(Reply = typeof(SC_RALLY_PARTICIPATION_TROOP))]
public partial class CS_RALLY_PARTICIPATION_TROOP
{
    public long rallyObjectId;
    public long troopObjectId;
    public Vector2 targetPosition;
}

[Message]
public partial class SC_RALLY_PARTICIPATION_TROOP { public EResultCS result; }

/// <summary>Calls the alliance to attack together.</summary>
[Message(Reply = typeof(SC_RALLY_START))]
public partial class CS_RALLY_START
{
    public int commanderId;
    public int subCommanderId;
    public List<SoldierData> soldierList;
    public long targetObjectId;
    public int readyTime;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}

[Message]
public partial class SC_RALLY_START { public EResultCS result; }

/// <summary>Leaves a rally.</summary>
[Message(Reply = typeof(SC_RALLY_UNJOIN))]
public partial class CS_RALLY_UNJOIN { public long unjoinObjectId; }

[Message]
public partial class SC_RALLY_UNJOIN { public EResultCS result; }

/// <summary>All rallies that concern the player.</summary>
[Message]
public partial class SC_RALLY_INFO_LIST { public List<RallyInfo> rallyInfos; }

/// <summary>A rally has changed.</summary>
[Message]
public partial class SC_RALLY_UPDATE { public RallyInfo updateRallyData; }

/// <summary>A rally has begun.</summary>
[Message]
public partial class SC_RALLY_UPDATE_ADD { public RallyInfo addRallyData; }

/// <summary>A rally has ended.</summary>
[Message]
public partial class SC_RALLY_UPDATE_DELETE
{
    public long rallyObjectId;
    public ERallyDisperseReason reason;
}

/// <summary>A rally marches.</summary>
[Message]
public partial class SC_RALLY_UPDATE_MOVEDATA
{
    public long rallyObjectId;
    public FieldObjectMoveData moveData;
}

/// <summary>A rally has entered a new state.</summary>
[Message]
public partial class SC_RALLY_UPDATE_STATE
{
    public long rallyObjectId;
    public ERallyStateType stateType;
    public DateTime lastStateUpdateTime;
}

/// <summary>Someone joined or left a rally.</summary>
[Message]
public partial class SC_RALLY_UPDATE_TROOP
{
    public long rallyObjectId;
    public long curSoldierAmount;
    public StationData rallyParticipantData;
}

/// <summary>A rally asks for other kinds of soldiers.</summary>
[Message]
public partial class SC_RALLY_UPDATE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}
