namespace NetworkMessage;

/// <summary>
/// Asks for a ranking of the alliance's members. `revision` is that of the client's list; the reply is empty if nothing has changed since.
/// </summary>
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

/// <summary>Asks for the best member in each ranking of the alliance.</summary>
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

/// <summary>Asks for the rank of the player's alliance in an event.</summary>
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

/// <summary>Takes the reward of a quest, in an event that has stages.</summary>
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

/// <summary>Asks for a ranking of the kingdom. `revision` is that of the client's list.</summary>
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
    /// <summary>Empty when the ranking has not changed since the client's `revision`.</summary>
    public List<RankData> rankData;
}

/// <summary>Asks for the best player or alliance in each ranking of the kingdom.</summary>
[Message(Reply = typeof(SC_RANKING_POPUP_OPEN))]
public partial class CS_RANKING_POPUP_OPEN;

[Message]
public partial class SC_RANKING_POPUP_OPEN
{
    public EResultCS result;
    public List<TopRankerData> topRankers;
}

/// <summary>Asks for the rankings of an event that has stages.</summary>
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
    /// <summary>The player's rank in each stage that has begun. Stage 0 stands for all stages together.</summary>
    public List<StageRankingPrivateSummaryData> privateSummaryData;
    /// <summary>The best players in each stage that has begun. Stage 0 stands for all stages together.</summary>
    public List<StageRankingPublicSummaryData> publicSummaryData;
}

/// <summary>Asks for the player's rank in the current stage of an event.</summary>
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

/// <summary>Asks for the player's final ranks in an event whose last stage is over.</summary>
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

/// <summary>The progress of an event stage's quests has changed.</summary>
[Message]
public partial class SC_CHANGE_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> updateAttainData; }

/// <summary>The progress of all quests in an event's current stage.</summary>
[Message]
public partial class SC_INIT_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> initAttainData; }

/// <summary>The current stage of an event.</summary>
[Message]
public partial class SC_STAGE_RANKING_EVENT_START_DATA
{
    public int scheduleTId;
    /// <summary>-1 after the last stage, when the event only shows the results.</summary>
    public int stageNumber;
    /// <summary>The level of the player's temple when the stage began. It determines the stage's quests.</summary>
    public int startTempleLevel;
}
