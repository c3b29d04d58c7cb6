using System.Numerics;

namespace NetworkMessage;

[Message(Reply = typeof(SC_RALLY_CHANGE_UNITRECOMMAND))]
public partial class CS_RALLY_CHANGE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}

[Message(Id = 33428)]
public partial class SC_RALLY_CHANGE_UNITRECOMMAND { public EResultCS result; }

[Message(Reply = typeof(SC_RALLY_DEPORT))]
public partial class CS_RALLY_DEPORT
{
    public long rallyObjectId;
    public long deportObjectId;
}

[Message]
public partial class SC_RALLY_DEPORT { public EResultCS result; }

[Message(Reply = typeof(SC_RALLY_DISPERSE))]
public partial class CS_RALLY_DISPERSE { public long rallyObjectId; }

[Message]
public partial class SC_RALLY_DISPERSE { public EResultCS result; }

[Message]
public partial class CS_RALLY_GET_LIST;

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

[Message(Reply = typeof(SC_RALLY_PARTICIPATION_TROOP))]
public partial class CS_RALLY_PARTICIPATION_TROOP
{
    public long rallyObjectId;
    public long troopObjectId;
    public Vector2 targetPosition;
}

[Message]
public partial class SC_RALLY_PARTICIPATION_TROOP { public EResultCS result; }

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

[Message(Reply = typeof(SC_RALLY_UNJOIN))]
public partial class CS_RALLY_UNJOIN { public long unjoinObjectId; }

[Message]
public partial class SC_RALLY_UNJOIN { public EResultCS result; }

[Message]
public partial class SC_RALLY_INFO_LIST { public List<RallyInfo> rallyInfos; }

[Message]
public partial class SC_RALLY_UPDATE { public RallyInfo updateRallyData; }

[Message]
public partial class SC_RALLY_UPDATE_ADD { public RallyInfo addRallyData; }

[Message]
public partial class SC_RALLY_UPDATE_DELETE
{
    public long rallyObjectId;
    public ERallyDisperseReason reason;
}

[Message]
public partial class SC_RALLY_UPDATE_MOVEDATA
{
    public long rallyObjectId;
    public FieldObjectMoveData moveData;
}

[Message]
public partial class SC_RALLY_UPDATE_STATE
{
    public long rallyObjectId;
    public ERallyStateType stateType;
    public DateTime lastStateUpdateTime;
}

[Message]
public partial class SC_RALLY_UPDATE_TROOP
{
    public long rallyObjectId;
    public long curSoldierAmount;
    public StationData rallyParticipantData;
}

[Message]
public partial class SC_RALLY_UPDATE_UNITRECOMMAND
{
    public long rallyObjectId;
    public ERallyUnitRecommendFlag unitRecommendFlag;
}
