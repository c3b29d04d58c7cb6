namespace NetworkMessage;

[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_BONUS_REWARD))]
public partial class CS_DAILY_LOGIN_TIME_BONUS_REWARD { public int bonusRewardTId; }

[Message]
public partial class SC_DAILY_LOGIN_TIME_BONUS_REWARD
{
    public EResultCS result;
    public StuffData reward;
}

[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_DAILY_REWARD))]
public partial class CS_DAILY_LOGIN_TIME_DAILY_REWARD { public int dailyRewardTId; }

[Message]
public partial class SC_DAILY_LOGIN_TIME_DAILY_REWARD
{
    public EResultCS result;
    public DailyLoginTime timeData;
    public List<StuffData> rewards;
}

[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_DATA))]
public partial class CS_DAILY_LOGIN_TIME_DATA;

[Message]
public partial class SC_DAILY_LOGIN_TIME_DATA
{
    public EResultCS result;
    public DailyLoginTime timeData;
    public DailyLoginTimeReward rewardData;
}

[Message(Reply = typeof(SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD))]
public partial class CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_SECTION_REWARD
{
    public EResultCS result;
    public int lastRewardedSectionIndex;
}

[Message(Reply = typeof(SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_EVENT_ITEM_EXCHANGE_REWARD))]
public partial class CS_EVENT_ITEM_EXCHANGE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int index;
    public int amount;
}

[Message]
public partial class SC_EVENT_ITEM_EXCHANGE_REWARD
{
    public EResultCS result;
    public EventItemExchangeData data;
}

[Message(Reply = typeof(SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_SIMPLE_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_EVENT_SPAWN_VOZIZID_SEARCH), Id = 50493, Gap = 100)]
public partial class CS_EVENT_SPAWN_VOZIZID_SEARCH
{
    public int serverId;
    public int scheduleTId;
}

[Message(Id = 15029)]
public partial class SC_EVENT_SPAWN_VOZIZID_SEARCH
{
    public EResultCS result;
    public FieldObjectData objectData;
}

[Message(Reply = typeof(SC_EVENT_SPAWN_VOZIZID_SPAWN), Id = 41948, Gap = 100)]
public partial class CS_EVENT_SPAWN_VOZIZID_SPAWN
{
    public int serverId;
    public int scheduleTId;
}

[Message(Id = 46655)]
public partial class SC_EVENT_SPAWN_VOZIZID_SPAWN
{
    public EResultCS result;
    public FieldObjectData objectData;
}

[Message(Reply = typeof(SC_EVENT_SWITCH_POINT_RECEIVE_REWARD))]
public partial class CS_EVENT_SWITCH_POINT_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SWITCH_POINT_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_GET_PROBABILITY_DROP_ACTION_DATA))]
public partial class CS_GET_PROBABILITY_DROP_ACTION_DATA;

[Message]
public partial class SC_GET_PROBABILITY_DROP_ACTION_DATA
{
    public EResultCS result;
    public List<ProbabilityDropActionData> probabilityDropActionData;
}

[Message(Reply = typeof(SC_PROBABILITY_DROP_EVENT_GET_FULL_DATA), Gap = 100)]
public partial class CS_PROBABILITY_DROP_EVENT_GET_FULL_DATA
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_PROBABILITY_DROP_EVENT_GET_FULL_DATA
{
    public EResultCS result;
    public CharacterRankerData myRankData;
    public List<CharacterRankerData> highRankerData;
}

[Message(Reply = typeof(SC_PROBABILITY_DROP_EVENT_GET_MY_DATA))]
public partial class CS_PROBABILITY_DROP_EVENT_GET_MY_DATA
{
    public int serverId;
    public int scheduleTId;
}

[Message]
public partial class SC_PROBABILITY_DROP_EVENT_GET_MY_DATA
{
    public EResultCS result;
    public CharacterRankerData myRankData;
}

[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_FULL_DATA), Gap = 100)]
public partial class CS_SWITCH_POINT_EVENT_GET_FULL_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_FULL_DATA
{
    public CharacterRankerData myRankData;
    public List<CharacterRankerData> highRankerData;
}

[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_MY_DATA))]
public partial class CS_SWITCH_POINT_EVENT_GET_MY_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_MY_DATA { public CharacterRankerData myRankData; }

[Message(Reply = typeof(SC_WEEK_ATTENDANCE_BOOK_CHECK))]
public partial class CS_WEEK_ATTENDANCE_BOOK_CHECK;

[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_CHECK
{
    public EResultCS result;
    public int lastRewardTId;
    public DateTime openDate;
}

[Message]
public partial class SC_CHANGE_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> updateAttainData; }

[Message]
public partial class SC_CHANGE_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> updateAttainData; }

[Message]
public partial class SC_CHANGE_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> updateAttainData; }

[Message]
public partial class SC_CHANGE_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> updateAttainData; }

[Message]
public partial class SC_CHANGE_SCHEDULE_DATA
{
    public List<ScheduleGroupData> added;
    public List<int> deleted;
}

[Message]
public partial class SC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN
{
    public DailyLoginTime timeData;
    public DailyLoginTimeReward rewardData;
}

[Message(Id = 28847)]
public partial class SC_EVENT_SPAWN_VOZIZID_DATA
{
    public int scheduleTId;
    public int clearedLevel;
    public bool isSpawned;
    public long objectId;
}

[Message(Id = 11853)]
public partial class SC_EVENT_SPAWN_VOZIZID_DEATH
{
    public int scheduleTId;
    public int npcId;
}

[Message]
public partial class SC_INIT_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> initAttainData; }

[Message]
public partial class SC_INIT_EVENT_DAILY_QUEST_INFO { public List<EventDailyOpenQuestSectionRewardInfo> rewardInfoList; }

[Message]
public partial class SC_INIT_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> initAttainData; }

[Message]
public partial class SC_INIT_EVENT_ITEM_EXCHANGE_DATA { public List<EventItemExchangeData> data; }

[Message]
public partial class SC_INIT_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> initAttainData; }

[Message]
public partial class SC_INIT_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> initAttainData; }

[Message]
public partial class SC_INIT_SCHEDULE_DATA { public List<ScheduleGroupData> schedules; }

[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_REWARD { public int rewardTId; }
