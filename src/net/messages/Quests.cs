namespace NetworkMessage;

/// <summary>Tells the server that the player has finished a step of the introduction to the game.</summary>
[Message(Reply = typeof(SC_CLEAR_TUTORIAL_FORCED), Id = 675)]
public partial class CS_CLEAR_TUTORIAL_FORCED { public int templateId; }

[Message]
public partial class SC_CLEAR_TUTORIAL_FORCED
{
    public EResultCS result;
    public int templateId;
}

/// <summary>Takes the reward of a daily quest.</summary>
[Message(Reply = typeof(SC_DAILY_QUEST_RECEIVE_REWARD))]
public partial class CS_DAILY_QUEST_RECEIVE_REWARD { public int groupTemplateId; }

[Message]
public partial class SC_DAILY_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Takes the reward of a chapter of the story and opens the next chapter.</summary>
[Message(Reply = typeof(SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { public int chapterTemplateId; }

[Message]
public partial class SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD
{
    public EResultCS result;
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> updateAttainData;
}

/// <summary>Takes the reward of a mission of the story.</summary>
[Message(Reply = typeof(SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public int questTId; }

[Message]
public partial class SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Takes the reward of the current quest in a sequence. The next quest of the sequence then starts.</summary>
[Message(Reply = typeof(SC_SEQUENCE_QUEST_RECEIVE_REWARD))]
public partial class CS_SEQUENCE_QUEST_RECEIVE_REWARD
{
    public int sequenceTId;
    public int questTId;
}

[Message]
public partial class SC_SEQUENCE_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Takes the reward of a side quest.</summary>
[Message(Reply = typeof(SC_SIDE_QUEST_RECEIVE_REWARD))]
public partial class CS_SIDE_QUEST_RECEIVE_REWARD { public int questTId; }

[Message]
public partial class SC_SIDE_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Tells the server that the player has seen a tutorial, so that it isn't shown again.</summary>
[Message(Reply = typeof(SC_TUTORIAL_COMPLETE))]
public partial class CS_TUTORIAL_COMPLETE { public int templateId; }

[Message]
public partial class SC_TUTORIAL_COMPLETE
{
    public int templateId;
    public EResultCS result;
}

/// <summary>Puts the enemy on the map that the player fights in the introduction to the game.</summary>
[Message(Reply = typeof(SC_TUTORIAL_FORCED_NPCSPAWN))]
public partial class CS_TUTORIAL_FORCED_NPCSPAWN
{
    public int posX;
    public int posY;
}

[Message]
public partial class SC_TUTORIAL_FORCED_NPCSPAWN { public EResultCS result; }

/// <summary>Opens the chest that the player gets in the introduction to the game.</summary>
[Message(Reply = typeof(SC_TUTORIAL_FORCED_SUMMON))]
public partial class CS_TUTORIAL_FORCED_SUMMON;

[Message]
public partial class SC_TUTORIAL_FORCED_SUMMON { public EResultCS result; }

/// <summary>The progress of daily quests has changed.</summary>
[Message]
public partial class SC_CHANGE_DAILY_QUEST_DATA { public List<DailyQuestData> updateQuestData; }

/// <summary>The progress of the story's missions has changed.</summary>
[Message]
public partial class SC_CHANGE_GUIDE_MISSION_ATTAIN { public List<GuideMissionQuestData> updateAttainData; }

/// <summary>The progress of quests that unlock special offers has changed.</summary>
[Message]
public partial class SC_CHANGE_PAKAGEQUEST_DATA { public List<PackageQuestData> updatePackageQuests; }

/// <summary>The progress of quests in sequences has changed.</summary>
[Message]
public partial class SC_CHANGE_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> updateQuestData; }

/// <summary>The progress of side quests has changed.</summary>
[Message]
public partial class SC_CHANGE_SIDEQUEST_DATA { public List<SideQuestData> updateQuestData; }

/// <summary>
/// When the daily quests were last reset, and the level of the temple at that time, which determines the quests. Also sent at each login.
/// </summary>
[Message]
public partial class SC_DAILY_QUEST_RESET_INFO
{
    public int templeLevel;
    public DateTime lastResetTime;
}

/// <summary>The progress of all daily quests.</summary>
[Message]
public partial class SC_INIT_DAILY_QUEST_DATA { public List<DailyQuestData> addQuestData; }

/// <summary>The progress of the story's current missions.</summary>
[Message]
public partial class SC_INIT_GUIDE_MISSION_ATTAIN
{
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> initAttainData;
}

/// <summary>The current quest of each sequence, and its progress.</summary>
[Message]
public partial class SC_INIT_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> addQuestData; }

/// <summary>The progress of the side quests whose reward the player has not taken yet.</summary>
[Message]
public partial class SC_INIT_SIDEQUEST_DATA { public List<SideQuestData> addQuestData; }

/// <summary>Quests that the player has finished, which unlocks their special offers.</summary>
[Message]
public partial class SC_REWARDED_PAKAGEQUEST_DATA { public List<PackageQuestData> rewardedPackageQuests; }

/// <summary>The tutorials that the player has seen.</summary>
[Message]
public partial class SC_TUTORIAL_COMPLETE_LIST { public List<int> completeList; }

/// <summary>The step that the player has reached in the introduction to the game.</summary>
[Message]
public partial class SC_TUTORIAL_FORCED_DATA
{
    public int currentTemplateId;
    public int lastClearTemplateId;
}
