namespace NetworkMessage;

/// <summary>Takes a gift for many days.</summary>
[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_BONUS_REWARD))]
public partial class CS_DAILY_LOGIN_TIME_BONUS_REWARD { public int bonusRewardTId; }

[Message]
public partial class SC_DAILY_LOGIN_TIME_BONUS_REWARD
{
    public EResultCS result;
    public StuffData reward;
}

/// <summary>Takes a gift for time played.</summary>
[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_DAILY_REWARD))]
public partial class CS_DAILY_LOGIN_TIME_DAILY_REWARD { public int dailyRewardTId; }

[Message]
public partial class SC_DAILY_LOGIN_TIME_DAILY_REWARD
{
    public EResultCS result;
    public DailyLoginTime timeData;
    public List<StuffData> rewards;
}

/// <summary>Asks how long the player has played today.</summary>
[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_DATA))]
public partial class CS_DAILY_LOGIN_TIME_DATA;

[Message]
public partial class SC_DAILY_LOGIN_TIME_DATA
{
    public EResultCS result;
    public DailyLoginTime timeData;
    public DailyLoginTimeReward rewardData;
}

/// <summary>Takes the reward of a task in an event that opens new tasks each day.</summary>
[Message(Reply = typeof(SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Takes the reward for a number of such tasks.</summary>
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

/// <summary>Takes the reward of a task that begins anew each day.</summary>
[Message(Reply = typeof(SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Trades an event's items in.</summary>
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

/// <summary>Takes the reward of an event's task.</summary>
[Message(Reply = typeof(SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_SIMPLE_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Looks for the event's monster on the map.</summary>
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

/// <summary>Calls the event's monster.</summary>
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

/// <summary>Takes the reward for an event's points.</summary>
[Message(Reply = typeof(SC_EVENT_SWITCH_POINT_RECEIVE_REWARD))]
public partial class CS_EVENT_SWITCH_POINT_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SWITCH_POINT_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Asks what the player has found today, since there is a limit.</summary>
[Message(Reply = typeof(SC_GET_PROBABILITY_DROP_ACTION_DATA))]
public partial class CS_GET_PROBABILITY_DROP_ACTION_DATA;

[Message]
public partial class SC_GET_PROBABILITY_DROP_ACTION_DATA
{
    public EResultCS result;
    public List<ProbabilityDropActionData> probabilityDropActionData;
}

/// <summary>Asks for the ranking by items found.</summary>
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

/// <summary>Asks where the player stands by items found.</summary>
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

/// <summary>Asks for the ranking by event points.</summary>
[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_FULL_DATA), Gap = 100)]
public partial class CS_SWITCH_POINT_EVENT_GET_FULL_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_FULL_DATA
{
    public CharacterRankerData myRankData;
    public List<CharacterRankerData> highRankerData;
}

/// <summary>Asks where the player stands by event points.</summary>
[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_MY_DATA))]
public partial class CS_SWITCH_POINT_EVENT_GET_MY_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_MY_DATA { public CharacterRankerData myRankData; }

/// <summary>Marks today in the week's book.</summary>
[Message(Reply = typeof(SC_WEEK_ATTENDANCE_BOOK_CHECK))]
public partial class CS_WEEK_ATTENDANCE_BOOK_CHECK;

[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_CHECK
{
    public EResultCS result;
    public int lastRewardTId;
    public DateTime openDate;
}

/// <summary>Tasks that open day by day have moved.</summary>
[Message]
public partial class SC_CHANGE_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> updateAttainData; }

/// <summary>Tasks that begin anew each day have moved.</summary>
[Message]
public partial class SC_CHANGE_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> updateAttainData; }

/// <summary>Events' tasks have moved.</summary>
[Message]
public partial class SC_CHANGE_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> updateAttainData; }

/// <summary>Goals for event points have moved.</summary>
[Message]
public partial class SC_CHANGE_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> updateAttainData; }

/// <summary>Events that were planned or called off.</summary>
[Message]
public partial class SC_CHANGE_SCHEDULE_DATA
{
    public List<ScheduleGroupData> added;
    public List<int> deleted;
}

/// <summary>How long the player has played today.</summary>
[Message]
public partial class SC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN
{
    public DailyLoginTime timeData;
    public DailyLoginTimeReward rewardData;
}

/// <summary>How far the player is with the event's monster.</summary>
[Message(Id = 28847)]
public partial class SC_EVENT_SPAWN_VOZIZID_DATA
{
    public int scheduleTId;
    public int clearedLevel;
    public bool isSpawned;
    public long objectId;
}

/// <summary>The event's monster is beaten.</summary>
[Message(Id = 11853)]
public partial class SC_EVENT_SPAWN_VOZIZID_DEATH
{
    public int scheduleTId;
    public int npcId;
}

/// <summary>How far the tasks are that open day by day.</summary>
[Message]
public partial class SC_INIT_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> initAttainData; }

/// <summary>The last section rewards taken, event by event.</summary>
[Message]
public partial class SC_INIT_EVENT_DAILY_QUEST_INFO { public List<EventDailyOpenQuestSectionRewardInfo> rewardInfoList; }

/// <summary>How far the tasks are that begin anew each day.</summary>
[Message]
public partial class SC_INIT_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> initAttainData; }

/// <summary>How often the player has traded.</summary>
[Message]
public partial class SC_INIT_EVENT_ITEM_EXCHANGE_DATA { public List<EventItemExchangeData> data; }

/// <summary>How far events' tasks are.</summary>
[Message]
public partial class SC_INIT_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> initAttainData; }

/// <summary>How far the goals for event points are.</summary>
[Message]
public partial class SC_INIT_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> initAttainData; }

/// <summary>All events that run or are planned.</summary>
[Message]
public partial class SC_INIT_SCHEDULE_DATA { public List<ScheduleGroupData> schedules; }

/// <summary>What the week's book gave.</summary>
[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_REWARD { public int rewardTId; }
