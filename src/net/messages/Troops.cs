using System.Numerics;

namespace NetworkMessage;

/// <summary>Calls a carriage back.</summary>
[Message(Gap = 1000)]
public partial class CS_ASSIST_CANCEL { public int index; }

[Message]
public partial class SC_ASSIST_CANCEL { public EResultCS result; }

/// <summary>Asks how much can be sent to a member of the alliance.</summary>
[Message(Reply = typeof(SC_ASSIST_POPUP))]
public partial class CS_ASSIST_POPUP { public long memberCharacterId; }

[Message]
public partial class SC_ASSIST_POPUP
{
    public EResultCS result;
    public List<Vector2> preCalcPath;
    public int todayAssistCount;
}

/// <summary>Sends resources to a member of the alliance.</summary>
[Message(Reply = typeof(SC_ASSIST_RESPONSE))]
public partial class CS_ASSIST_REQUEST
{
    public int index;
    public long targetId;
    public List<CurrencyData> data;
}

[Message]
public partial class SC_ASSIST_RESPONSE { public EResultCS result; }

/// <summary>Stores a troop put together in advance.</summary>
[Message(Reply = typeof(SC_CHANGE_TROOP_DECK))]
public partial class CS_CHANGE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_CHANGE_TROOP_DECK { public EResultCS result; }

/// <summary>Forgets a troop put together in advance.</summary>
[Message(Reply = typeof(SC_DELETE_TROOP_DECK))]
public partial class CS_DELETE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_DELETE_TROOP_DECK { public EResultCS result; }

/// <summary>Asks for the troops that the player has put together in advance.</summary>
[Message(Reply = typeof(SC_INIT_TROOP_DECK))]
public partial class CS_INIT_TROOP_DECK { public DateTime timeStamp; }

[Message]
public partial class SC_INIT_TROOP_DECK { public List<TroopDeckData> troopDatas; }

/// <summary>Asks for the way between two places.</summary>
[Message]
public partial class CS_MOVE_CALC_PATH
{
    public Vector2 objectPosition;
    public Vector2 targetPosition;
}

[Message]
public partial class SC_MOVE_CALC_PATH
{
    public EResultCS result;
    /// <summary>From the start to the target.</summary>
    public List<Vector2> path;
}

/// <summary>Sends a scout to spy on an object.</summary>
[Message(Reply = typeof(SC_SCOUT_RECON))]
public partial class CS_SCOUT_RECON
{
    public int scoutIndex;
    public long targetObjectId;
}

[Message]
public partial class SC_SCOUT_RECON { public EResultCS result; }

/// <summary>Calls a scout back.</summary>
[Message]
public partial class CS_SCOUT_RETURN { public int scoutIndex; }

[Message]
public partial class SC_SCOUT_RETURN { public EResultCS result; }

/// <summary>Asks whether a troop may gather there.</summary>
[Message]
public partial class CS_TROOP_GATHER { public long targetId; }

[Message]
public partial class SC_TROOP_GATHER { public EResultCS result; }

/// <summary>Sends a new troop out of the city.</summary>
[Message(Reply = typeof(SC_TROOP_MAKE))]
public partial class CS_TROOP_MAKE
{
    public int commanderId;
    public int subCommanderId;
    public List<SoldierData> soldierList;
    public MoveTargetData targetData;
    public bool returnOnNPCBattleEnd;
}

[Message]
public partial class SC_TROOP_MAKE { public EResultCS result; }

/// <summary>Sends a troop that is already on the map somewhere else.</summary>
[Message]
public partial class CS_TROOP_MOVE
{
    public long objectId;
    public MoveTargetData targetData;
    public bool returnOnNPCBattleEnd;
}

/// <summary>Lets a troop stand where it is.</summary>
[Message]
public partial class CS_TROOP_STOP { public long objectId; }

[Message]
public partial class SC_TROOP_STOP { public EResultCS result; }

/// <summary>Objects that matter to the player, and who is on the way to them.</summary>
[Message]
public partial class SC_CHANGE_TROOP_TARGET_SUMMARY_DATA { public List<FieldObjectSummaryData> targeted; }

/// <summary>There is no way. It comes in place of the answer.</summary>
[Message]
public partial class SC_FAILED_CALC_PATH
{
    /// <summary>A pass that has to be open first.</summary>
    public Vector2 nearestPassPos;
}

/// <summary>Answers CS_TROOP_MOVE to an object.</summary>
[Message]
public partial class SC_TROOP_MOVE_OBJECT { public EResultCS result; }

/// <summary>Answers CS_TROOP_MOVE to a place.</summary>
[Message]
public partial class SC_TROOP_MOVE_POSITION { public EResultCS result; }
