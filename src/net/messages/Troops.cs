using System.Numerics;

namespace NetworkMessage;

/// Calls a carriage back.
[Message(Gap = 1000)]
public partial class CS_ASSIST_CANCEL { public int index; }

[Message]
public partial class SC_ASSIST_CANCEL { public EResultCS result; }

/// Asks how much can be sent to a member of the alliance.
[Message(Reply = typeof(SC_ASSIST_POPUP))]
public partial class CS_ASSIST_POPUP { public long memberCharacterId; }

[Message]
public partial class SC_ASSIST_POPUP
{
    public EResultCS result;
    public List<Vector2> preCalcPath;
    public int todayAssistCount;
}

/// Sends resources to a member of the alliance.
[Message(Reply = typeof(SC_ASSIST_RESPONSE))]
public partial class CS_ASSIST_REQUEST
{
    public int index;
    public long targetId;
    public List<CurrencyData> data;
}

[Message]
public partial class SC_ASSIST_RESPONSE { public EResultCS result; }

/// Stores a troop put together in advance.
[Message(Reply = typeof(SC_CHANGE_TROOP_DECK))]
public partial class CS_CHANGE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_CHANGE_TROOP_DECK { public EResultCS result; }

/// Forgets a troop put together in advance.
[Message(Reply = typeof(SC_DELETE_TROOP_DECK))]
public partial class CS_DELETE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_DELETE_TROOP_DECK { public EResultCS result; }

/// Asks for the troops that the player has put together in advance.
[Message(Reply = typeof(SC_INIT_TROOP_DECK))]
public partial class CS_INIT_TROOP_DECK { public DateTime timeStamp; }

[Message]
public partial class SC_INIT_TROOP_DECK { public List<TroopDeckData> troopDatas; }

/// Asks for the way between two places.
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
    /// From the start to the target.
    public List<Vector2> path;
}

/// Sends a scout to spy on an object.
[Message(Reply = typeof(SC_SCOUT_RECON))]
public partial class CS_SCOUT_RECON
{
    public int scoutIndex;
    public long targetObjectId;
}

[Message]
public partial class SC_SCOUT_RECON { public EResultCS result; }

/// Calls a scout back.
[Message]
public partial class CS_SCOUT_RETURN { public int scoutIndex; }

[Message]
public partial class SC_SCOUT_RETURN { public EResultCS result; }

/// Asks whether a troop may gather there.
[Message]
public partial class CS_TROOP_GATHER { public long targetId; }

[Message]
public partial class SC_TROOP_GATHER { public EResultCS result; }

/// Sends a new troop out of the city.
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

/// Sends a troop that is already on the map somewhere else.
[Message]
public partial class CS_TROOP_MOVE
{
    public long objectId;
    public MoveTargetData targetData;
    public bool returnOnNPCBattleEnd;
}

/// Lets a troop stand where it is.
[Message]
public partial class CS_TROOP_STOP { public long objectId; }

[Message]
public partial class SC_TROOP_STOP { public EResultCS result; }

/// Objects that matter to the player, and who is on the way to them.
[Message]
public partial class SC_CHANGE_TROOP_TARGET_SUMMARY_DATA { public List<FieldObjectSummaryData> targeted; }

/// There is no way. It comes in place of the answer.
[Message]
public partial class SC_FAILED_CALC_PATH
{
    /// A pass that has to be open first.
    public Vector2 nearestPassPos;
}

/// Answers CS_TROOP_MOVE to an object.
[Message]
public partial class SC_TROOP_MOVE_OBJECT { public EResultCS result; }

/// Answers CS_TROOP_MOVE to a place.
[Message]
public partial class SC_TROOP_MOVE_POSITION { public EResultCS result; }
