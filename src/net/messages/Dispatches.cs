namespace NetworkMessage;

/// <summary>Cancels a mission and calls its commanders back.</summary>
[Message(Reply = typeof(SC_DISPATCH_CANCEL_RESPONSE))]
public partial class CS_DISPATCH_CANCEL_REQUEST { public int dispatchTId; }

[Message]
public partial class SC_DISPATCH_CANCEL_RESPONSE { public EResultCS result; }

/// <summary>Takes the reward of a finished mission.</summary>
[Message(Reply = typeof(SC_DISPATCH_REWARD))]
public partial class CS_DISPATCH_REWARD { public int dispatchTId; }

[Message]
public partial class SC_DISPATCH_REWARD
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Sends commanders on a mission.</summary>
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

/// <summary>Asks which missions commanders are on or have done today, and which mission has a bonus.</summary>
[Message(Reply = typeof(SC_DISPATCH_SYNC_RESPONSE))]
public partial class CS_DISPATCH_SYNC_REQUEST;

[Message]
public partial class SC_DISPATCH_SYNC_RESPONSE { public DispatchSyncData syncData; }
