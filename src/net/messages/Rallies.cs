using System.Numerics;

namespace NetworkMessage;

/// The leader asks for other kinds of soldiers.
[Message(Reply = typeof(SC_RALLY_CHANGE_UNITRECOMMAND))]
public partial class CS_RALLY_CHANGE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}

[Message(Id = 33428)]
public partial class SC_RALLY_CHANGE_UNITRECOMMAND { public EResultCS result; }

/// The leader sends a member's troop away.
[Message(Reply = typeof(SC_RALLY_DEPORT))]
public partial class CS_RALLY_DEPORT
{
    public long rallyObjectId;
    public long deportObjectId;
}

[Message]
public partial class SC_RALLY_DEPORT { public EResultCS result; }

/// The leader ends the rally.
[Message(Reply = typeof(SC_RALLY_DISPERSE))]
public partial class CS_RALLY_DISPERSE { public long rallyObjectId; }

[Message]
public partial class SC_RALLY_DISPERSE { public EResultCS result; }

/// Asks for the alliance's rallies.
[Message]
public partial class CS_RALLY_GET_LIST;

/// Joins a rally with a new troop.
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

/// Joins a rally with a troop that is on the map.
[Message(Reply = typeof(SC_RALLY_PARTICIPATION_TROOP))]
public partial class CS_RALLY_PARTICIPATION_TROOP
{
    public long rallyObjectId;
    public long troopObjectId;
    public Vector2 targetPosition;
}

[Message]
public partial class SC_RALLY_PARTICIPATION_TROOP { public EResultCS result; }

/// Calls the alliance to attack together.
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

/// Leaves a rally.
[Message(Reply = typeof(SC_RALLY_UNJOIN))]
public partial class CS_RALLY_UNJOIN { public long unjoinObjectId; }

[Message]
public partial class SC_RALLY_UNJOIN { public EResultCS result; }

/// All rallies that concern the player.
[Message]
public partial class SC_RALLY_INFO_LIST { public List<RallyInfo> rallyInfos; }

/// A rally has changed.
[Message]
public partial class SC_RALLY_UPDATE { public RallyInfo updateRallyData; }

/// A rally has begun.
[Message]
public partial class SC_RALLY_UPDATE_ADD { public RallyInfo addRallyData; }

/// A rally has ended.
[Message]
public partial class SC_RALLY_UPDATE_DELETE
{
    public long rallyObjectId;
    public ERallyDisperseReason reason;
}

/// A rally marches.
[Message]
public partial class SC_RALLY_UPDATE_MOVEDATA
{
    public long rallyObjectId;
    public FieldObjectMoveData moveData;
}

/// A rally has entered a new state.
[Message]
public partial class SC_RALLY_UPDATE_STATE
{
    public long rallyObjectId;
    public ERallyStateType stateType;
    public DateTime lastStateUpdateTime;
}

/// Someone joined or left a rally.
[Message]
public partial class SC_RALLY_UPDATE_TROOP
{
    public long rallyObjectId;
    public long curSoldierAmount;
    public StationData rallyParticipantData;
}

/// A rally asks for other kinds of soldiers.
[Message]
public partial class SC_RALLY_UPDATE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}
