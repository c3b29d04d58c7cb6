namespace NetworkMessage;

/// <summary>How far a task is. What derives from it tells which task.</summary>
[Record]
public partial class AttainContentsSyncData
{
    public long attainValue;
    public bool rewarded;
}

/// <summary>A daily quest.</summary>
[Record]
public partial class DailyQuestData : AttainContentsSyncData
{
    public int groupTemplateId;
    public int questTemplateId;
}

/// <summary>A side quest.</summary>
[Record]
public partial class SideQuestData : AttainContentsSyncData { public int questTemplateId; }

/// <summary>A guide mission.</summary>
[Record]
public partial class GuideMissionQuestData : AttainContentsSyncData { public int questTemplateId; }

/// <summary>A task that brings a special offer.</summary>
[Record]
public partial class PackageQuestData : AttainContentsSyncData
{
    public string packageId;
    public int questTemplateId;
    public DateTime achieveTime;
}

/// <summary>A task of an event.</summary>
[Record]
public partial class EventAttainData : AttainContentsSyncData { public int scheduleTemplateId; }

/// <summary>A task of a stage.</summary>
[Record]
public partial class EventStageRankingAttainData : EventAttainData
{
    public int stageNumber;
    public int questTemplateId;
}

/// <summary>A goal for event points.</summary>
[Record]
public partial class EventSwitchPointAttainData : EventAttainData { public int questTemplateId; }

/// <summary>A task that begins anew each day.</summary>
[Record]
public partial class EventDailyResetQuestAttainData : EventAttainData { public int questTemplateId; }

/// <summary>A task that opens on a certain day.</summary>
[Record]
public partial class EventDailyOpenQuestAttainData : EventAttainData { public int questTemplateId; }

/// <summary>A simple task.</summary>
[Record]
public partial class EventSimpleQuestAttainData : EventAttainData { public int questTemplteId; }

/// <summary>The current quest of a row.</summary>
[Record]
public partial class SequenceQuestData : AttainContentsSyncData
{
    public int sequenceTemplateId;
    public int questTemplateId;
}

/// <summary>How often the player has made a trade.</summary>
[Record]
public partial class EventItemExchangeData
{
    public int scheduleTId;
    public int idx;
    public int exchangeCount;
}

/// <summary>A mission of the battle pass.</summary>
[Record]
public partial class BattlePassAttainData : EventAttainData { public int missionTemplateId; }

/// <summary>A step of a growth fund.</summary>
[Record]
public partial class GrowthFundQuestAttainData : AttainContentsSyncData
{
    public int packageTemplateId;
    public int questTemplateId;
}

/// <summary>What was taken of a growth fund.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class GrowthFundQuestData
{
    public int packageTemplateId;
    public int lastFreeRewardTId;
    public int lastPremiumRewardTId;
    public bool premiumRegister;
}
