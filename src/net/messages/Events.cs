namespace NetworkMessage;

/// <summary>Takes the bonus for a number of rewards that the player has taken for time played.</summary>
[Message(Reply = typeof(SC_DAILY_LOGIN_TIME_BONUS_REWARD))]
public partial class CS_DAILY_LOGIN_TIME_BONUS_REWARD { public int bonusRewardTId; }

[Message]
public partial class SC_DAILY_LOGIN_TIME_BONUS_REWARD
{
    public EResultCS result;
    public StuffData reward;
}

/// <summary>Takes the reward for the time played today.</summary>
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

/// <summary>Takes the reward of a quest, in an event that opens new quests each day.</summary>
[Message(Reply = typeof(SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_OPEN_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>
/// Takes the reward for a number of quests, in an event that opens new quests each day. Only quests whose own rewards were taken count.
/// </summary>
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

/// <summary>Takes the reward of an event's quest that is reset each day.</summary>
[Message(Reply = typeof(SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_DAILY_RESET_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Exchanges an event's items for a reward.</summary>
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

/// <summary>Takes the reward of an event's quest.</summary>
[Message(Reply = typeof(SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD))]
public partial class CS_EVENT_SIMPLE_QUEST_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SIMPLE_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Asks where the monster is that the player has summoned in an event.</summary>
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

/// <summary>Summons the event's monster to the map.</summary>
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

/// <summary>Takes the reward of a quest, in an event with quests and one ranking by points.</summary>
[Message(Reply = typeof(SC_EVENT_SWITCH_POINT_RECEIVE_REWARD))]
public partial class CS_EVENT_SWITCH_POINT_RECEIVE_REWARD
{
    public int serverId;
    public int scheduleTId;
    public int questTId;
}

[Message]
public partial class SC_EVENT_SWITCH_POINT_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Asks how many event items the player has found by each kind of action. Each kind has a limit, most of them for a day.</summary>
[Message(Reply = typeof(SC_GET_PROBABILITY_DROP_ACTION_DATA))]
public partial class CS_GET_PROBABILITY_DROP_ACTION_DATA;

[Message]
public partial class SC_GET_PROBABILITY_DROP_ACTION_DATA
{
    public EResultCS result;
    public List<ProbabilityDropActionData> probabilityDropActionData;
}

/// <summary>Asks for the ranking of players by event items found.</summary>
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

/// <summary>
/// Asks for the player's own rank by event items found. Not used: `SC_PROBABILITY_DROP_EVENT_GET_FULL_DATA` has that rank, too.
/// </summary>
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

/// <summary>Asks for the ranking of players by event points.</summary>
[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_FULL_DATA), Gap = 100)]
public partial class CS_SWITCH_POINT_EVENT_GET_FULL_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_FULL_DATA
{
    public CharacterRankerData myRankData;
    public List<CharacterRankerData> highRankerData;
}

/// <summary>Asks for the player's own rank by event points.</summary>
[Message(Reply = typeof(SC_SWITCH_POINT_EVENT_GET_MY_DATA))]
public partial class CS_SWITCH_POINT_EVENT_GET_MY_DATA { public int scheduleTId; }

[Message]
public partial class SC_SWITCH_POINT_EVENT_GET_MY_DATA { public CharacterRankerData myRankData; }

/// <summary>Asks for the attendance book. The first request of each day also brings that day's reward.</summary>
[Message(Reply = typeof(SC_WEEK_ATTENDANCE_BOOK_CHECK))]
public partial class CS_WEEK_ATTENDANCE_BOOK_CHECK;

[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_CHECK
{
    public EResultCS result;
    public int lastRewardTId;
    public DateTime openDate;
}

/// <summary>The progress of quests has changed, in an event that opens new quests each day.</summary>
[Message]
public partial class SC_CHANGE_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> updateAttainData; }

/// <summary>The progress of event quests that are reset each day has changed.</summary>
[Message]
public partial class SC_CHANGE_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> updateAttainData; }

/// <summary>The progress of quests has changed, in an event without stages or daily quests.</summary>
[Message]
public partial class SC_CHANGE_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> updateAttainData; }

/// <summary>The progress of quests has changed, in an event with quests and one ranking by points.</summary>
[Message]
public partial class SC_CHANGE_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> updateAttainData; }

/// <summary>Events that were added to the schedule or removed from it.</summary>
[Message]
public partial class SC_CHANGE_SCHEDULE_DATA
{
    public List<ScheduleGroupData> added;
    public List<int> deleted;
}

/// <summary>How long the player has played today. Sent at the login and when a new day begins.</summary>
[Message]
public partial class SC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN
{
    public DailyLoginTime timeData;
    public DailyLoginTimeReward rewardData;
}

/// <summary>The highest level at which the player has beaten the event's monster, and whether the monster is on the map now.</summary>
[Message(Id = 28847)]
public partial class SC_EVENT_SPAWN_VOZIZID_DATA
{
    public int scheduleTId;
    public int clearedLevel;
    public bool isSpawned;
    public long objectId;
}

/// <summary>The monster that the player has summoned in an event was defeated.</summary>
[Message(Id = 11853)]
public partial class SC_EVENT_SPAWN_VOZIZID_DEATH
{
    public int scheduleTId;
    public int npcId;
}

/// <summary>The progress of all quests, in an event that opens new quests each day.</summary>
[Message]
public partial class SC_INIT_EVENT_DAILY_OPEN_QUEST_ATTAIN { public List<EventDailyOpenQuestAttainData> initAttainData; }

/// <summary>The last reward taken for reaching a number of finished quests, for each event that opens new quests each day.</summary>
[Message]
public partial class SC_INIT_EVENT_DAILY_QUEST_INFO { public List<EventDailyOpenQuestSectionRewardInfo> rewardInfoList; }

/// <summary>The progress of all event quests that are reset each day.</summary>
[Message]
public partial class SC_INIT_EVENT_DAILY_RESET_QUEST_ATTAIN { public List<EventDailyResetQuestAttainData> initAttainData; }

/// <summary>How often the player has exchanged an event's items.</summary>
[Message]
public partial class SC_INIT_EVENT_ITEM_EXCHANGE_DATA { public List<EventItemExchangeData> data; }

/// <summary>The progress of all quests in events without stages or daily quests.</summary>
[Message]
public partial class SC_INIT_EVENT_SIMPLE_QUEST_ATTAIN { public List<EventSimpleQuestAttainData> initAttainData; }

/// <summary>The progress of all quests, in events with quests and one ranking by points.</summary>
[Message]
public partial class SC_INIT_EVENT_SWITCH_POINT_ATTAIN { public List<EventSwitchPointAttainData> initAttainData; }

/// <summary>The events for this player that run now or begin in the next weeks.</summary>
[Message]
public partial class SC_INIT_SCHEDULE_DATA { public List<ScheduleGroupData> schedules; }

/// <summary>The reward that the player got for logging in today.</summary>
[Message]
public partial class SC_WEEK_ATTENDANCE_BOOK_REWARD { public int rewardTId; }
