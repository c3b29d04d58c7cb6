namespace NetworkMessage;

/// <summary>The player's progress in a quest. Each subclass stands for one kind of quest.</summary>
[Record]
public partial class AttainContentsSyncData
{
    public long attainValue;
    public bool rewarded;
}

/// <summary>The progress of a daily quest.</summary>
[Record]
public partial class DailyQuestData : AttainContentsSyncData
{
    public int groupTemplateId;
    public int questTemplateId;
}

/// <summary>The progress of a side quest.</summary>
[Record]
public partial class SideQuestData : AttainContentsSyncData { public int questTemplateId; }

/// <summary>The progress of a mission of the story.</summary>
[Record]
public partial class GuideMissionQuestData : AttainContentsSyncData { public int questTemplateId; }

/// <summary>The progress of a quest that unlocks a special offer or the gift for the first purchase.</summary>
[Record]
public partial class PackageQuestData : AttainContentsSyncData
{
    public string packageId;
    public int questTemplateId;
    public DateTime achieveTime;
}

/// <summary>The progress of an event's quest. `scheduleTemplateId` tells which event.</summary>
[Record]
public partial class EventAttainData : AttainContentsSyncData { public int scheduleTemplateId; }

/// <summary>The progress of a quest in an event that has stages.</summary>
[Record]
public partial class EventStageRankingAttainData : EventAttainData
{
    public int stageNumber;
    public int questTemplateId;
}

/// <summary>The progress of a quest in an event that has one ranking by points.</summary>
[Record]
public partial class EventSwitchPointAttainData : EventAttainData { public int questTemplateId; }

/// <summary>The progress of an event's quest that is reset each day.</summary>
[Record]
public partial class EventDailyResetQuestAttainData : EventAttainData { public int questTemplateId; }

/// <summary>The progress of a quest in an event that opens new quests each day.</summary>
[Record]
public partial class EventDailyOpenQuestAttainData : EventAttainData { public int questTemplateId; }

/// <summary>The progress of a quest in an event without stages or daily quests.</summary>
[Record]
public partial class EventSimpleQuestAttainData : EventAttainData { public int questTemplteId; }

/// <summary>The progress of the current quest in a sequence.</summary>
[Record]
public partial class SequenceQuestData : AttainContentsSyncData
{
    public int sequenceTemplateId;
    public int questTemplateId;
}

/// <summary>How often the player has exchanged an event's items for one of the rewards.</summary>
[Record]
public partial class EventItemExchangeData
{
    public int scheduleTId;
    public int idx;
    public int exchangeCount;
}

/// <summary>The progress of a mission of the battle pass.</summary>
[Record]
public partial class BattlePassAttainData : EventAttainData { public int missionTemplateId; }

/// <summary>The progress of a quest in a growth fund.</summary>
[Record]
public partial class GrowthFundQuestAttainData : AttainContentsSyncData
{
    public int packageTemplateId;
    public int questTemplateId;
}

/// <summary>The rewards of a growth fund that the player has taken, and whether the paid ones are unlocked.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class GrowthFundQuestData
{
    public int packageTemplateId;
    public int lastFreeRewardTId;
    public int lastPremiumRewardTId;
    public bool premiumRegister;
}
