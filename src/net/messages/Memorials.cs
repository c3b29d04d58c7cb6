namespace NetworkMessage;

/// <summary>Sends a scout to wake a memorial.</summary>
[Message(Reply = typeof(SC_MEMORIAL_ACTIVATE))]
public partial class CS_MEMORIAL_ACTIVATE
{
    public int scoutIndex;
    public int spawnTemplateId;
    public bool waitingFlag;
}

[Message]
public partial class SC_MEMORIAL_ACTIVATE { public EResultCS result; }

/// <summary>Chooses which memorials stay awake when there are too many.</summary>
[Message(Reply = typeof(SC_MEMORIAL_DEACTIVE_LOCK))]
public partial class CS_MEMORIAL_DEACTIVE_LOCK { public List<int> candidateMemorialTIds; }

[Message]
public partial class SC_MEMORIAL_DEACTIVE_LOCK
{
    public EResultCS result;
    public List<int> deactiveLockedMemorialTIds;
}

/// <summary>Takes what was found in a memorial.</summary>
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

/// <summary>All memorials, and which of them stay awake.</summary>
[Message]
public partial class SC_MEMORIAL_FULL_DATA
{
    public List<MemorialData> fullData;
    public List<int> deactiveLockedMemorialTIds;
}

/// <summary>A memorial that should have stayed awake sleeps.</summary>
[Message]
public partial class SC_MEMORIAL_LOCKED_ONE_DEACTIVATED;

/// <summary>Memorials that changed.</summary>
[Message]
public partial class SC_MEMORIAL_UPDATE { public List<MemorialData> updateMemorial; }
