namespace NetworkMessage;

/// Asks for one ranking of the alliance's members, if it has changed since a revision.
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

/// Asks for the first member in every ranking of the alliance.
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN), Gap = 100)]
public partial class CS_ALLIANCE_MEMBER_RANKING_POPUP_OPEN;

[Message]
public partial class SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN
{
    public EResultCS result;
    public List<AllianceMemberRankData> topMemberRankers;
}

/// Asks for an event's ranking of alliances.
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

/// Asks where the own alliance stands in an event.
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

/// Takes the reward of a task in an event that runs in stages.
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

/// Asks for one ranking, if it has changed since a revision.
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
    /// Empty when nothing has changed.
    public List<RankData> rankData;
}

/// Asks for the first of every ranking.
[Message(Reply = typeof(SC_RANKING_POPUP_OPEN))]
public partial class CS_RANKING_POPUP_OPEN;

[Message]
public partial class SC_RANKING_POPUP_OPEN
{
    public EResultCS result;
    public List<TopRankerData> topRankers;
}

/// Asks for the scoreboard of an event that runs in stages.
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
    /// The player's rank in each stage.
    public List<StageRankingPrivateSummaryData> privateSummaryData;
    /// The best players of each stage.
    public List<StageRankingPublicSummaryData> publicSummaryData;
}

/// Asks where the player stands in the running stage.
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

/// Asks where the player stood, while the event's results are shown.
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

/// Tasks of a stage have moved.
[Message]
public partial class SC_CHANGE_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> updateAttainData; }

/// How far the tasks of a stage are.
[Message]
public partial class SC_INIT_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> initAttainData; }

/// Which stage of an event runs.
[Message]
public partial class SC_STAGE_RANKING_EVENT_START_DATA
{
    public int scheduleTId;
    /// -1 between two stages.
    public int stageNumber;
    /// The player's temple level when the stage began decides the tasks.
    public int startTempleLevel;
}
