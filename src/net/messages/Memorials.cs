namespace NetworkMessage;

/// Sends a scout to wake a memorial.
[Message(Reply = typeof(SC_MEMORIAL_ACTIVATE))]
public partial class CS_MEMORIAL_ACTIVATE
{
    public int scoutIndex;
    public int spawnTemplateId;
    public bool waitingFlag;
}

[Message]
public partial class SC_MEMORIAL_ACTIVATE { public EResultCS result; }

/// Chooses which memorials stay awake when there are too many.
[Message(Reply = typeof(SC_MEMORIAL_DEACTIVE_LOCK))]
public partial class CS_MEMORIAL_DEACTIVE_LOCK { public List<int> candidateMemorialTIds; }

[Message]
public partial class SC_MEMORIAL_DEACTIVE_LOCK
{
    public EResultCS result;
    public List<int> deactiveLockedMemorialTIds;
}

/// Takes what was found in a memorial.
[Message(Reply = typeof(SC_MEMORIAL_EXCAVATED_REWARD), Gap = 500)]
public partial class CS_MEMORIAL_EXCAVATED_REWARD { public int spawnTemplateId; }

[Message]
public partial class SC_MEMORIAL_EXCAVATED_REWARD
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// Sends a scout to restore a memorial.
[Message(Reply = typeof(SC_MEMORIAL_RESTORE))]
public partial class CS_MEMORIAL_RESTORE
{
    public int scoutIndex;
    public int spawnTemplateId;
    public bool waitingFlag;
}

[Message]
public partial class SC_MEMORIAL_RESTORE { public EResultCS result; }

/// All memorials, and which of them stay awake.
[Message]
public partial class SC_MEMORIAL_FULL_DATA
{
    public List<MemorialData> fullData;
    public List<int> deactiveLockedMemorialTIds;
}

/// A memorial that should have stayed awake sleeps.
[Message]
public partial class SC_MEMORIAL_LOCKED_ONE_DEACTIVATED;

/// Memorials that changed.
[Message]
public partial class SC_MEMORIAL_UPDATE { public List<MemorialData> updateMemorial; }
