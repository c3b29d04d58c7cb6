namespace NetworkMessage;

/// <summary>Sends a scout to activate a memorial, so that it raises a bonus.</summary>
[Message(Reply = typeof(SC_MEMORIAL_ACTIVATE))]
public partial class CS_MEMORIAL_ACTIVATE
{
    public int scoutIndex;
    public int spawnTemplateId;
    public bool waitingFlag;
}

[Message]
public partial class SC_MEMORIAL_ACTIVATE { public EResultCS result; }

/// <summary>
/// Chooses the kinds of memorials that stay active as long as possible. When too many memorials are active, one of another kind is
/// deactivated first.
/// </summary>
[Message(Reply = typeof(SC_MEMORIAL_DEACTIVE_LOCK))]
public partial class CS_MEMORIAL_DEACTIVE_LOCK { public List<int> candidateMemorialTIds; }

[Message]
public partial class SC_MEMORIAL_DEACTIVE_LOCK
{
    public EResultCS result;
    public List<int> deactiveLockedMemorialTIds;
}

/// <summary>Digs out a memorial and takes the reward for it.</summary>
[Message(Reply = typeof(SC_MEMORIAL_EXCAVATED_REWARD), Gap = 500)]
public partial class CS_MEMORIAL_EXCAVATED_REWARD { public int spawnTemplateId; }

[Message]
public partial class SC_MEMORIAL_EXCAVATED_REWARD
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Sends a scout to restore a memorial.</summary>
[Message(Reply = typeof(SC_MEMORIAL_RESTORE))]
public partial class CS_MEMORIAL_RESTORE
{
    public int scoutIndex;
    public int spawnTemplateId;
    public bool waitingFlag;
}

[Message]
public partial class SC_MEMORIAL_RESTORE { public EResultCS result; }

/// <summary>All memorials, and the kinds that the player has chosen to stay active.</summary>
[Message]
public partial class SC_MEMORIAL_FULL_DATA
{
    public List<MemorialData> fullData;
    public List<int> deactiveLockedMemorialTIds;
}

/// <summary>A memorial of a kind that the player had chosen to stay active was deactivated, since too many were active.</summary>
[Message]
public partial class SC_MEMORIAL_LOCKED_ONE_DEACTIVATED;

/// <summary>Memorials whose state has changed.</summary>
[Message]
public partial class SC_MEMORIAL_UPDATE { public List<MemorialData> updateMemorial; }
