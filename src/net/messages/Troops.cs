using System.Numerics;

namespace NetworkMessage;

/// <summary>Calls back a carriage that brings resources to an ally.</summary>
[Message(Gap = 1000)]
public partial class CS_ASSIST_CANCEL { public int index; }

[Message]
public partial class SC_ASSIST_CANCEL { public EResultCS result; }

/// <summary>Asks for the path to an ally's city, and how many carriages the player has sent today.</summary>
[Message(Reply = typeof(SC_ASSIST_POPUP))]
public partial class CS_ASSIST_POPUP { public long memberCharacterId; }

[Message]
public partial class SC_ASSIST_POPUP
{
    public EResultCS result;
    public List<Vector2> preCalcPath;
    public int todayAssistCount;
}

/// <summary>Sends a carriage with resources to an ally.</summary>
[Message(Reply = typeof(SC_ASSIST_RESPONSE))]
public partial class CS_ASSIST_REQUEST
{
    public int index;
    public long targetId;
    public List<CurrencyData> data;
}

[Message]
public partial class SC_ASSIST_RESPONSE { public EResultCS result; }

/// <summary>Saves a troop's commanders and soldiers as a preset.</summary>
[Message(Reply = typeof(SC_CHANGE_TROOP_DECK))]
public partial class CS_CHANGE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_CHANGE_TROOP_DECK { public EResultCS result; }

/// <summary>Deletes a preset of commanders and soldiers.</summary>
[Message(Reply = typeof(SC_DELETE_TROOP_DECK))]
public partial class CS_DELETE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_DELETE_TROOP_DECK { public EResultCS result; }

/// <summary>
/// Asks for the player's presets of commanders and soldiers. The reply is empty if they have not changed since `timeStamp`.
/// </summary>
[Message(Reply = typeof(SC_INIT_TROOP_DECK))]
public partial class CS_INIT_TROOP_DECK { public DateTime timeStamp; }

[Message]
public partial class SC_INIT_TROOP_DECK { public List<TroopDeckData> troopDatas; }

/// <summary>Asks for a march's path between two positions of the map.</summary>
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
    /// <summary>The points of the path, from the start to the target.</summary>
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

/// <summary>Asks whether the player may send a troop to this gather point.</summary>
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

/// <summary>Sends a troop that is already on the map to another target.</summary>
[Message]
public partial class CS_TROOP_MOVE
{
    public long objectId;
    public MoveTargetData targetData;
    public bool returnOnNPCBattleEnd;
}

/// <summary>Stops a marching troop where it is.</summary>
[Message]
public partial class CS_TROOP_STOP { public long objectId; }

[Message]
public partial class SC_TROOP_STOP { public EResultCS result; }

/// <summary>
/// Short descriptions of objects: targets of the player's marches, and the player's own city and troops with all others that are on their
/// way to them.
/// </summary>
[Message]
public partial class SC_CHANGE_TROOP_TARGET_SUMMARY_DATA { public List<FieldObjectSummaryData> targeted; }

/// <summary>No path leads to the target. The server sends this instead of the reply to the request.</summary>
[Message]
public partial class SC_FAILED_CALC_PATH
{
    /// <summary>The position of the nearest pass. The alliance may have to conquer it to open the way.</summary>
    public Vector2 nearestPassPos;
}

/// <summary>The reply to a `CS_TROOP_MOVE` whose target is an object.</summary>
[Message]
public partial class SC_TROOP_MOVE_OBJECT { public EResultCS result; }

/// <summary>The reply to a `CS_TROOP_MOVE` whose target is a position.</summary>
[Message]
public partial class SC_TROOP_MOVE_POSITION { public EResultCS result; }
