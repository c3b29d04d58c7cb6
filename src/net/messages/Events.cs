namespace NetworkMessage;

/// Takes a gift for many days.
[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_BONUS_REWARD))]
public partial class CS_DAILY_LOGIN_TIME_BONUS_REWARD { public int bonusRewardTId; }

[Message]
public partial class SC_DAILY_LOGIN_TIME_BONUS_REWARD
{
    public EResultCS result;
    public StuffData reward;
}

/// Takes a gift for time played.
[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_DAILY_REWARD))]
public partial class CS_DAILY_LOGIN_TIME_DAILY_REWARD { public int dailyRewardTId; }

[Message]
public partial class SC_DAILY_LOGIN_TIME_DAILY_REWARD
{
    public EResultCS result;
    public DailyLoginTime timeData;
    public List<StuffData> rewards;
}

/// Asks how long the player has played today.
[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_DATA))]
public partial class CS_DAILY_LOGIN_TIME_DATA;

[Message]
public partial class SC_DAILY_LOGIN_TIME_DATA
{
    public EResultCS result;
    public DailyLoginTime timeData;
    public DailyLoginTimeReward rewardData;
}

/// Takes the reward of a task in an event that opens new tasks each day.
[Message(Reply = typeof(SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// Takes the reward for a number of such tasks.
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

/// Takes the reward of a task that begins anew each day.
[Message(Reply = typeof(SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// Trades an event's items in.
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

/// Takes the reward of an event's task.
[Message(Reply = typeof(SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_SIMPLE_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// Looks for the event's monster on the map.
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

/// Calls the event's monster.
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

/// Takes the reward for an event's points.
[Message(Reply = typeof(SC_EVENT_SWITCH_POINT_RECEIVE_REWARD))]
public partial class CS_EVENT_SWITCH_POINT_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SWITCH_POINT_RECEIVE_REWARD { public EResultCS result; }

/// Asks what the player has found today, since there is a limit.
[Message(Reply = typeof(SC_GET_PROBABILITY_DROP_ACTION_DATA))]
public partial class CS_GET_PROBABILITY_DROP_ACTION_DATA;

[Message]
public partial class SC_GET_PROBABILITY_DROP_ACTION_DATA
{
    public EResultCS result;
    public List<ProbabilityDropActionData> probabilityDropActionData;
}

/// Asks for the ranking by items found.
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

/// Asks where the player stands by items found.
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

/// Asks for the ranking by event points.
[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_FULL_DATA), Gap = 100)]
public partial class CS_SWITCH_POINT_EVENT_GET_FULL_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_FULL_DATA
{
    public CharacterRankerData myRankData;
    public List<CharacterRankerData> highRankerData;
}

/// Asks where the player stands by event points.
[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_MY_DATA))]
public partial class CS_SWITCH_POINT_EVENT_GET_MY_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_MY_DATA { public CharacterRankerData myRankData; }

/// Marks today in the week's book.
[Message(Reply = typeof(SC_WEEK_ATTENDANCE_BOOK_CHECK))]
public partial class CS_WEEK_ATTENDANCE_BOOK_CHECK;

[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_CHECK
{
    public EResultCS result;
    public int lastRewardTId;
    public DateTime openDate;
}

/// Tasks that open day by day have moved.
[Message]
public partial class SC_CHANGE_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> updateAttainData; }

/// Tasks that begin anew each day have moved.
[Message]
public partial class SC_CHANGE_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> updateAttainData; }

/// Events' tasks have moved.
[Message]
public partial class SC_CHANGE_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> updateAttainData; }

/// Goals for event points have moved.
[Message]
public partial class SC_CHANGE_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> updateAttainData; }

/// Events that were planned or called off.
[Message]
public partial class SC_CHANGE_SCHEDULE_DATA
{
    public List<ScheduleGroupData> added;
    public List<int> deleted;
}

/// How long the player has played today.
[Message]
public partial class SC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN
{
    public DailyLoginTime timeData;
    public DailyLoginTimeReward rewardData;
}

/// How far the player is with the event's monster.
[Message(Id = 28847)]
public partial class SC_EVENT_SPAWN_VOZIZID_DATA
{
    public int scheduleTId;
    public int clearedLevel;
    public bool isSpawned;
    public long objectId;
}

/// The event's monster is beaten.
[Message(Id = 11853)]
public partial class SC_EVENT_SPAWN_VOZIZID_DEATH
{
    public int scheduleTId;
    public int npcId;
}

/// How far the tasks are that open day by day.
[Message]
public partial class SC_INIT_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> initAttainData; }

/// The last section rewards taken, event by event.
[Message]
public partial class SC_INIT_EVENT_DAILY_QUEST_INFO { public List<EventDailyOpenQuestSectionRewardInfo> rewardInfoList; }

/// How far the tasks are that begin anew each day.
[Message]
public partial class SC_INIT_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> initAttainData; }

/// How often the player has traded.
[Message]
public partial class SC_INIT_EVENT_ITEM_EXCHANGE_DATA { public List<EventItemExchangeData> data; }

/// How far events' tasks are.
[Message]
public partial class SC_INIT_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> initAttainData; }

/// How far the goals for event points are.
[Message]
public partial class SC_INIT_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> initAttainData; }

/// All events that run or are planned.
[Message]
public partial class SC_INIT_SCHEDULE_DATA { public List<ScheduleGroupData> schedules; }

/// What the week's book gave.
[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_REWARD { public int rewardTId; }
