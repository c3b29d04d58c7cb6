namespace NetworkMessage;

/// <summary>Asks for one ranking of the alliance's members, if it has changed since a revision.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN), Gap = 100)]
public partial class CS_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN
{
    public int revision;
    public EAllianceMemberRankingType type;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_RANKING_DETAIL_POPUP_OPEN
{
    public EResultCS result;
    public int revision;
    public List<AllianceMemberRankData> allianceMemberRankData;
}

/// <summary>Asks for the first member in every ranking of the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN), Gap = 100)]
public partial class CS_ALLIANCE_MEMBER_RANKING_POPUP_OPEN;

[Message]
public partial class SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN
{
    public EResultCS result;
    public List<AllianceMemberRankData> topMemberRankers;
}

/// <summary>Asks for an event's ranking of alliances.</summary>
[Message(Reply = typeof(SC_EVENT_ALLIANCE_RANKING_GET_FULL_DATA), Gap = 100)]
public partial class CS_EVENT_ALLIANCE_RANKING_GET_FULL_DATA
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_EVENT_ALLIANCE_RANKING_GET_FULL_DATA
{
    public EResultCS result;
    public AllianceRankerData myAllianceRankData;
    public List<AllianceRankerData> highRankerData;
}

/// <summary>Asks where the own alliance stands in an event.</summary>
[Message(Reply = typeof(SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA))]
public partial class CS_EVENT_ALLIANCE_RANKING_GET_MY_DATA
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA
{
    public EResultCS result;
    public AllianceRankerData myAllianceRankData;
    public EventAllianceRankPointRewardData pointRewardData;
}

/// <summary>Takes the reward of a task in an event that runs in stages.</summary>
[Message(Reply = typeof(SC_EVENT_STAGE_RANKING_RECEIVE_REWARD))]
public partial class CS_EVENT_STAGE_RANKING_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int stageNumber;
    public int questTId;
}

[Message]
public partial class SC_EVENT_STAGE_RANKING_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Asks for one ranking, if it has changed since a revision.</summary>
[Message(Reply = typeof(SC_RANKING_DETAIL_POPUP_OPEN), Gap = 100)]
public partial class CS_RANKING_DETAIL_POPUP_OPEN
{
    public int revision;
    public ERankingBasicType type;
}

[Message]
public partial class SC_RANKING_DETAIL_POPUP_OPEN
{
    public EResultCS result;
    public int revision;
    public RankData myRankData;
    /// <summary>Empty when nothing has changed.</summary>
    public List<RankData> rankData;
}

/// <summary>Asks for the first of every ranking.</summary>
[Message(Reply = typeof(SC_RANKING_POPUP_OPEN))]
public partial class CS_RANKING_POPUP_OPEN;

[Message]
public partial class SC_RANKING_POPUP_OPEN
{
    public EResultCS result;
    public List<TopRankerData> topRankers;
}

/// <summary>Asks for the scoreboard of an event that runs in stages.</summary>
[Message(Reply = typeof(SC_STAGE_RANKING_EVENT_GET_FULL_DATA), Gap = 100)]
public partial class CS_STAGE_RANKING_EVENT_GET_FULL_DATA
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_STAGE_RANKING_EVENT_GET_FULL_DATA
{
    public EResultCS result;
    public int templeLevel;
    public CharacterRankerData stageRankData;
    public CharacterRankerData totalRankData;
    /// <summary>The player's rank in each stage.</summary>
    public List<StageRankingPrivateSummaryData> privateSummaryData;
    /// <summary>The best players of each stage.</summary>
    public List<StageRankingPublicSummaryData> publicSummaryData;
}

/// <summary>Asks where the player stands in the running stage.</summary>
[Message(Reply = typeof(SC_STAGE_RANKING_EVENT_GET_MY_DATA))]
public partial class CS_STAGE_RANKING_EVENT_GET_MY_DATA
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_STAGE_RANKING_EVENT_GET_MY_DATA
{
    public EResultCS result;
    public int templeLevel;
    public CharacterRankerData myRankData;
}

/// <summary>Asks where the player stood, while the event's results are shown.</summary>
[Message(Reply = typeof(SC_STAGE_RANKING_EVENT_GET_SUMMARY_DATA))]
public partial class CS_STAGE_RANKING_EVENT_GET_SUMMRAY_DATA
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_STAGE_RANKING_EVENT_GET_SUMMARY_DATA
{
    public EResultCS result;
    public CharacterRankerData myRankData;
    public List<StageRankingPrivateSummaryData> summaryData;
}

/// <summary>Tasks of a stage have moved.</summary>
[Message]
public partial class SC_CHANGE_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> updateAttainData; }

/// <summary>How far the tasks of a stage are.</summary>
[Message]
public partial class SC_INIT_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> initAttainData; }

/// <summary>Which stage of an event runs.</summary>
[Message]
public partial class SC_STAGE_RANKING_EVENT_START_DATA
{
    public int scheduleTId;
    /// <summary>-1 between two stages.</summary>
    public int stageNumber;
    /// <summary>The player's temple level when the stage began decides the tasks.</summary>
    public int startTempleLevel;
}
