namespace NetworkMessage;

/// A part of the introduction is done.
[Message(Reply = typeof(SC_CLEAR_TUTORIAL_FORCED), Id = 675)]
public partial class CS_CLEAR_TUTORIAL_FORCED { public int templateId; }

[Message]
public partial class SC_CLEAR_TUTORIAL_FORCED
{
    public EResultCS result;
    public int templateId;
}

/// Takes the reward of a daily quest.
[Message(Reply = typeof(SC_DAILY_QUEST_RECEIVE_REWARD))]
public partial class CS_DAILY_QUEST_RECEIVE_REWARD { public int groupTemplateId; }

[Message]
public partial class SC_DAILY_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// Takes the reward of a finished chapter and opens the next.
[Message(Reply = typeof(SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { public int chapterTemplateId; }

[Message]
public partial class SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD
{
    public EResultCS result;
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> updateAttainData;
}

/// Takes the reward of a guide mission.
[Message(Reply = typeof(SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public int questTId; }

[Message]
public partial class SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// Takes the reward of the current quest in a row of quests.
[Message(Reply = typeof(SC_SEQUENCE_QUEST_RECEIVE_REWARD))]
public partial class CS_SEQUENCE_QUEST_RECEIVE_REWARD
{
    public int sequenceTId;
    public int questTId;
}

[Message]
public partial class SC_SEQUENCE_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// Takes the reward of a side quest.
[Message(Reply = typeof(SC_SIDE_QUEST_RECEIVE_REWARD))]
public partial class CS_SIDE_QUEST_RECEIVE_REWARD { public int questTId; }

[Message]
public partial class SC_SIDE_QUEST_RECEIVE_REWARD { public EResultCS result; }

/// A guide has been shown and need not come again.
[Message(Reply = typeof(SC_TUTORIAL_COMPLETE))]
public partial class CS_TUTORIAL_COMPLETE { public int templateId; }

[Message]
public partial class SC_TUTORIAL_COMPLETE
{
    public int templateId;
    public EResultCS result;
}

/// Calls the enemy of the introduction.
[Message(Reply = typeof(SC_TUTORIAL_FORCED_NPCSPAWN))]
public partial class CS_TUTORIAL_FORCED_NPCSPAWN
{
    public int posX;
    public int posY;
}

[Message]
public partial class SC_TUTORIAL_FORCED_NPCSPAWN { public EResultCS result; }

/// Opens the chest of the introduction.
[Message(Reply = typeof(SC_TUTORIAL_FORCED_SUMMON))]
public partial class CS_TUTORIAL_FORCED_SUMMON;

[Message]
public partial class SC_TUTORIAL_FORCED_SUMMON { public EResultCS result; }

/// Daily quests have moved.
[Message]
public partial class SC_CHANGE_DAILY_QUEST_DATA { public List<DailyQuestData> updateQuestData; }

/// Guide missions have moved.
[Message]
public partial class SC_CHANGE_GUIDE_MISSION_ATTAIN { public List<GuideMissionQuestData> updateAttainData; }

/// Tasks that bring special offers have moved.
[Message]
public partial class SC_CHANGE_PAKAGEQUEST_DATA { public List<PackageQuestData> updatePackageQuests; }

/// Rows of quests have moved.
[Message]
public partial class SC_CHANGE_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> updateQuestData; }

/// Side quests have moved.
[Message]
public partial class SC_CHANGE_SIDEQUEST_DATA { public List<SideQuestData> updateQuestData; }

/// The daily quests begin anew, for a temple of this level.
[Message]
public partial class SC_DAILY_QUEST_RESET_INFO
{
    public int templeLevel;
    public DateTime lastResetTime;
}

/// Today's quests.
[Message]
public partial class SC_INIT_DAILY_QUEST_DATA { public List<DailyQuestData> addQuestData; }

/// The missions of the current chapter.
[Message]
public partial class SC_INIT_GUIDE_MISSION_ATTAIN
{
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> initAttainData;
}

/// The rows of quests.
[Message]
public partial class SC_INIT_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> addQuestData; }

/// The side quests.
[Message]
public partial class SC_INIT_SIDEQUEST_DATA { public List<SideQuestData> addQuestData; }

/// Tasks have brought their special offer.
[Message]
public partial class SC_REWARDED_PAKAGEQUEST_DATA { public List<PackageQuestData> rewardedPackageQuests; }

/// The guides that have been shown.
[Message]
public partial class SC_TUTORIAL_COMPLETE_LIST { public List<int> completeList; }

/// How far the player is in the introduction.
[Message]
public partial class SC_TUTORIAL_FORCED_DATA
{
    public int currentTemplateId;
    public int lastClearTemplateId;
}
