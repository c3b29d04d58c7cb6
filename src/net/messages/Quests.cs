namespace NetworkMessage;

/// <summary>A part of the introduction is done.</summary>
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

/// <summary>Takes the reward of a finished chapter and opens the next.</summary>
[Message(Reply = typeof(SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { public int chapterTemplateId; }

[Message]
public partial class SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD
{
    public EResultCS result;
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> updateAttainData;
}

/// <summary>Takes the reward of a guide mission.</summary>
[Message(Reply = typeof(SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public int questTId; }

[Message]
public partial class SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// <summary>Takes the reward of the current quest in a row of quests.</summary>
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

/// <summary>A guide has been shown and need not come again.</summary>
[Message(Reply = typeof(SC_TUTORIAL_COMPLETE))]
public partial class CS_TUTORIAL_COMPLETE { public int templateId; }

[Message]
public partial class SC_TUTORIAL_COMPLETE
{
    public int templateId;
    public EResultCS result;
}

/// <summary>Calls the enemy of the introduction.</summary>
[Message(Reply = typeof(SC_TUTORIAL_FORCED_NPCSPAWN))]
public partial class CS_TUTORIAL_FORCED_NPCSPAWN
{
    public int posX;
    public int posY;
}

[Message]
public partial class SC_TUTORIAL_FORCED_NPCSPAWN { public EResultCS result; }

/// <summary>Opens the chest of the introduction.</summary>
[Message(Reply = typeof(SC_TUTORIAL_FORCED_SUMMON))]
public partial class CS_TUTORIAL_FORCED_SUMMON;

[Message]
public partial class SC_TUTORIAL_FORCED_SUMMON { public EResultCS result; }

/// <summary>Daily quests have moved.</summary>
[Message]
public partial class SC_CHANGE_DAILY_QUEST_DATA { public List<DailyQuestData> updateQuestData; }

/// <summary>Guide missions have moved.</summary>
[Message]
public partial class SC_CHANGE_GUIDE_MISSION_ATTAIN { public List<GuideMissionQuestData> updateAttainData; }

/// <summary>Tasks that bring special offers have moved.</summary>
[Message]
public partial class SC_CHANGE_PAKAGEQUEST_DATA { public List<PackageQuestData> updatePackageQuests; }

/// <summary>Rows of quests have moved.</summary>
[Message]
public partial class SC_CHANGE_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> updateQuestData; }

/// <summary>Side quests have moved.</summary>
[Message]
public partial class SC_CHANGE_SIDEQUEST_DATA { public List<SideQuestData> updateQuestData; }

/// <summary>The daily quests begin anew, for a temple of this level.</summary>
[Message]
public partial class SC_DAILY_QUEST_RESET_INFO
{
    public int templeLevel;
    public DateTime lastResetTime;
}

/// <summary>Today's quests.</summary>
[Message]
public partial class SC_INIT_DAILY_QUEST_DATA { public List<DailyQuestData> addQuestData; }

/// <summary>The missions of the current chapter.</summary>
[Message]
public partial class SC_INIT_GUIDE_MISSION_ATTAIN
{
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> initAttainData;
}

/// <summary>The rows of quests.</summary>
[Message]
public partial class SC_INIT_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> addQuestData; }

/// <summary>The side quests.</summary>
[Message]
public partial class SC_INIT_SIDEQUEST_DATA { public List<SideQuestData> addQuestData; }

/// <summary>Tasks have brought their special offer.</summary>
[Message]
public partial class SC_REWARDED_PAKAGEQUEST_DATA { public List<PackageQuestData> rewardedPackageQuests; }

/// <summary>The guides that have been shown.</summary>
[Message]
public partial class SC_TUTORIAL_COMPLETE_LIST { public List<int> completeList; }

/// <summary>How far the player is in the introduction.</summary>
[Message]
public partial class SC_TUTORIAL_FORCED_DATA
{
    public int currentTemplateId;
    public int lastClearTemplateId;
}
