using System.Numerics;

namespace NetworkMessage;

/// <summary>Changes the kinds of soldiers that the rally's leader recommends to bring.</summary>
[Message(Reply = typeof(SC_RALLY_CHANGE_UNITRECOMMAND))]
public partial class CS_RALLY_CHANGE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}

[Message(Id = 33428)]
public partial class SC_RALLY_CHANGE_UNITRECOMMAND { public EResultCS result; }

/// <summary>Removes a member's troop from the rally. Only the leader can do this.</summary>
[Message(Reply = typeof(SC_RALLY_DEPORT))]
public partial class CS_RALLY_DEPORT
{
    public long rallyObjectId;
    public long deportObjectId;
}

[Message]
public partial class SC_RALLY_DEPORT { public EResultCS result; }

/// <summary>Cancels the rally. Only the leader can do this.</summary>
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

/// <summary>Starts a rally, an attack that other members of the alliance can join.</summary>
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

/// <summary>Takes the player's troop out of a rally.</summary>
[Message(Reply = typeof(SC_RALLY_UNJOIN))]
public partial class CS_RALLY_UNJOIN { public long unjoinObjectId; }

[Message]
public partial class SC_RALLY_UNJOIN { public EResultCS result; }

/// <summary>All rallies that the player's alliance has started, and all that attack the alliance.</summary>
[Message]
public partial class SC_RALLY_INFO_LIST { public List<RallyInfo> rallyInfos; }

/// <summary>A rally has changed.</summary>
[Message]
public partial class SC_RALLY_UPDATE { public RallyInfo updateRallyData; }

/// <summary>A rally has begun, or its leader's city has moved while the rally gathers.</summary>
[Message]
public partial class SC_RALLY_UPDATE_ADD { public RallyInfo addRallyData; }

/// <summary>A rally has ended, or its target no longer belongs to the player's alliance.</summary>
[Message]
public partial class SC_RALLY_UPDATE_DELETE
{
    public long rallyObjectId;
    public ERallyDisperseReason reason;
}

/// <summary>A rally's troops have started to march, or their path has changed.</summary>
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

/// <summary>The troops of a rally have changed. Players of the attacked alliance get the troops that defend the target instead.</summary>
[Message]
public partial class SC_RALLY_UPDATE_TROOP
{
    public long rallyObjectId;
    public long curSoldierAmount;
    public StationData rallyParticipantData;
}

/// <summary>A rally's leader has changed which soldiers members should bring.</summary>
[Message]
public partial class SC_RALLY_UPDATE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}
