namespace NetworkMessage;

/// Calls commanders back from a mission.
[Message(Reply = typeof(SC_DISPATCH_CANCEL_RESPONSE))]
public partial class CS_DISPATCH_CANCEL_REQUEST { public int dispatchTId; }

[Message]
public partial class SC_DISPATCH_CANCEL_RESPONSE { public EResultCS result; }

/// Takes the reward of a finished mission.
[Message(Reply = typeof(SC_DISPATCH_REWARD))]
public partial class CS_DISPATCH_REWARD { public int dispatchTId; }

[Message]
public partial class SC_DISPATCH_REWARD
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// Sends commanders on a mission.
[Message(Reply = typeof(SC_DISPATCH_START_RESPONSE))]
public partial class CS_DISPATCH_START_REQUEST
{
    public int dispatchTId;
    public List<int> commanderTIds;
}

[Message]
public partial class SC_DISPATCH_START_RESPONSE
{
    public EResultCS result;
    public DateTime startTime;
}

/// Asks for the missions that commanders can be sent on.
[Message(Reply = typeof(SC_DISPATCH_SYNC_RESPONSE))]
public partial class CS_DISPATCH_SYNC_REQUEST;

[Message]
public partial class SC_DISPATCH_SYNC_RESPONSE { public DispatchSyncData syncData; }
