namespace NetworkMessage;

[Message(Reply = typeof(SC_CLEAR_TUTORIAL_FORCED), Id = 675)]
public partial class CS_CLEAR_TUTORIAL_FORCED { public int templateId; }

[Message]
public partial class SC_CLEAR_TUTORIAL_FORCED
{
    public EResultCS result;
    public int templateId;
}

[Message(Reply = typeof(SC_DAILY_QUEST_RECEIVE_REWARD))]
public partial class CS_DAILY_QUEST_RECEIVE_REWARD { public int groupTemplateId; }

[Message]
public partial class SC_DAILY_QUEST_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD { public int chapterTemplateId; }

[Message]
public partial class SC_GUIDE_MISSION_CHAPTER_RECEIVE_REWARD
{
    public EResultCS result;
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> updateAttainData;
}

[Message(Reply = typeof(SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD))]
public partial class CS_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public int questTId; }

[Message]
public partial class SC_GUIDE_MISSION_QUEST_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_SEQUENCE_QUEST_RECEIVE_REWARD))]
public partial class CS_SEQUENCE_QUEST_RECEIVE_REWARD
{
    public int sequenceTId;
    public int questTId;
}

[Message]
public partial class SC_SEQUENCE_QUEST_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_SIDE_QUEST_RECEIVE_REWARD))]
public partial class CS_SIDE_QUEST_RECEIVE_REWARD { public int questTId; }

[Message]
public partial class SC_SIDE_QUEST_RECEIVE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_TUTORIAL_COMPLETE))]
public partial class CS_TUTORIAL_COMPLETE { public int templateId; }

[Message]
public partial class SC_TUTORIAL_COMPLETE
{
    public int templateId;
    public EResultCS result;
}

[Message(Reply = typeof(SC_TUTORIAL_FORCED_NPCSPAWN))]
public partial class CS_TUTORIAL_FORCED_NPCSPAWN
{
    public int posX;
    public int posY;
}

[Message]
public partial class SC_TUTORIAL_FORCED_NPCSPAWN { public EResultCS result; }

[Message(Reply = typeof(SC_TUTORIAL_FORCED_SUMMON))]
public partial class CS_TUTORIAL_FORCED_SUMMON;

[Message]
public partial class SC_TUTORIAL_FORCED_SUMMON { public EResultCS result; }

[Message]
public partial class SC_CHANGE_DAILY_QUEST_DATA { public List<DailyQuestData> updateQuestData; }

[Message]
public partial class SC_CHANGE_GUIDE_MISSION_ATTAIN { public List<GuideMissionQuestData> updateAttainData; }

[Message]
public partial class SC_CHANGE_PAKAGEQUEST_DATA { public List<PackageQuestData> updatePackageQuests; }

[Message]
public partial class SC_CHANGE_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> updateQuestData; }

[Message]
public partial class SC_CHANGE_SIDEQUEST_DATA { public List<SideQuestData> updateQuestData; }

[Message]
public partial class SC_DAILY_QUEST_RESET_INFO
{
    public int templeLevel;
    public DateTime lastResetTime;
}

[Message]
public partial class SC_INIT_DAILY_QUEST_DATA { public List<DailyQuestData> addQuestData; }

[Message]
public partial class SC_INIT_GUIDE_MISSION_ATTAIN
{
    public int lastRewardedChapter;
    public List<GuideMissionQuestData> initAttainData;
}

[Message]
public partial class SC_INIT_SEQUENCE_QUEST_DATA { public List<SequenceQuestData> addQuestData; }

[Message]
public partial class SC_INIT_SIDEQUEST_DATA { public List<SideQuestData> addQuestData; }

[Message]
public partial class SC_REWARDED_PAKAGEQUEST_DATA { public List<PackageQuestData> rewardedPackageQuests; }

[Message]
public partial class SC_TUTORIAL_COMPLETE_LIST { public List<int> completeList; }

[Message]
public partial class SC_TUTORIAL_FORCED_DATA
{
    public int currentTemplateId;
    public int lastClearTemplateId;
}
