namespace NetworkMessage;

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

[Message(Reply = typeof(SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN), Gap = 100)]
public partial class CS_ALLIANCE_MEMBER_RANKING_POPUP_OPEN;

[Message]
public partial class SC_ALLIANCE_MEMBER_RANKING_POPUP_OPEN
{
    public EResultCS result;
    public List<AllianceMemberRankData> topMemberRankers;
}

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
    public List<RankData> rankData;
}

[Message(Reply = typeof(SC_RANKING_POPUP_OPEN))]
public partial class CS_RANKING_POPUP_OPEN;

[Message]
public partial class SC_RANKING_POPUP_OPEN
{
    public EResultCS result;
    public List<TopRankerData> topRankers;
}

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
    public List<StageRankingPrivateSummaryData> privateSummaryData;
    public List<StageRankingPublicSummaryData> publicSummaryData;
}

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

[Message]
public partial class SC_CHANGE_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> updateAttainData; }

[Message]
public partial class SC_INIT_EVENT_STAGE_RANKING_ATTAIN { public List<EventStageRankingAttainData> initAttainData; }

[Message]
public partial class SC_STAGE_RANKING_EVENT_START_DATA
{
    public int scheduleTId;
    public int stageNumber;
    public int startTempleLevel;
}
