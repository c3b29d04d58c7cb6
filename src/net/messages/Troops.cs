using System.Numerics;

namespace NetworkMessage;

[Message(Gap = 1000)]
public partial class CS_ASSIST_CANCEL { public int index; }

[Message]
public partial class SC_ASSIST_CANCEL { public EResultCS result; }

[Message(Reply = typeof(SC_ASSIST_POPUP))]
public partial class CS_ASSIST_POPUP { public long memberCharacterId; }

[Message]
public partial class SC_ASSIST_POPUP
{
    public EResultCS result;
    public List<Vector2> preCalcPath;
    public int todayAssistCount;
}

[Message(Reply = typeof(SC_ASSIST_RESPONSE))]
public partial class CS_ASSIST_REQUEST
{
    public int index;
    public long targetId;
    public List<CurrencyData> data;
}

[Message]
public partial class SC_ASSIST_RESPONSE { public EResultCS result; }

[Message(Reply = typeof(SC_CHANGE_TROOP_DECK))]
public partial class CS_CHANGE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_CHANGE_TROOP_DECK { public EResultCS result; }

[Message(Reply = typeof(SC_DELETE_TROOP_DECK))]
public partial class CS_DELETE_TROOP_DECK
{
    public TroopDeckData troopData;
    public DateTime timeStamp;
}

[Message]
public partial class SC_DELETE_TROOP_DECK { public EResultCS result; }

[Message(Reply = typeof(SC_INIT_TROOP_DECK))]
public partial class CS_INIT_TROOP_DECK { public DateTime timeStamp; }

[Message]
public partial class SC_INIT_TROOP_DECK { public List<TroopDeckData> troopDatas; }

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
    public List<Vector2> path;
}

[Message(Reply = typeof(SC_SCOUT_RECON))]
public partial class CS_SCOUT_RECON
{
    public int scoutIndex;
    public long targetObjectId;
}

[Message]
public partial class SC_SCOUT_RECON { public EResultCS result; }

[Message]
public partial class CS_SCOUT_RETURN { public int scoutIndex; }

[Message]
public partial class SC_SCOUT_RETURN { public EResultCS result; }

[Message]
public partial class CS_TROOP_GATHER { public long targetId; }

[Message]
public partial class SC_TROOP_GATHER { public EResultCS result; }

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

[Message]
public partial class CS_TROOP_MOVE
{
    public long objectId;
    public MoveTargetData targetData;
    public bool returnOnNPCBattleEnd;
}

[Message]
public partial class CS_TROOP_STOP { public long objectId; }

[Message]
public partial class SC_TROOP_STOP { public EResultCS result; }

[Message]
public partial class SC_CHANGE_TROOP_TARGET_SUMMARY_DATA { public List<FieldObjectSummaryData> targeted; }

[Message]
public partial class SC_FAILED_CALC_PATH { public Vector2 nearestPassPos; }

[Message]
public partial class SC_TROOP_MOVE_OBJECT { public EResultCS result; }

[Message]
public partial class SC_TROOP_MOVE_POSITION { public EResultCS result; }
