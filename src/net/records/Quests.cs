namespace NetworkMessage;

/// How far a task is. What derives from it tells which task.
[Record]
public partial class AttainContentsSyncData
{
    public long attainValue;
    public bool rewarded;
}

/// A daily quest.
[Record]
public partial class DailyQuestData : AttainContentsSyncData
{
    public int groupTemplateId;
    public int questTemplateId;
}

/// A side quest.
[Record]
public partial class SideQuestData : AttainContentsSyncData { public int questTemplateId; }

/// A guide mission.
[Record]
public partial class GuideMissionQuestData : AttainContentsSyncData { public int questTemplateId; }

/// A task that brings a special offer.
[Record]
public partial class PackageQuestData : AttainContentsSyncData
{
    public string packageId;
    public int questTemplateId;
    public DateTime achieveTime;
}

/// A task of an event.
[Record]
public partial class EventAttainData : AttainContentsSyncData { public int scheduleTemplateId; }

/// A task of a stage.
[Record]
public partial class EventStageRankingAttainData : EventAttainData
{
    public int stageNumber;
    public int questTemplateId;
}

/// A goal for event points.
[Record]
public partial class EventSwitchPointAttainData : EventAttainData { public int questTemplateId; }

/// A task that begins anew each day.
[Record]
public partial class EventDailyResetQuestAttainData : EventAttainData { public int questTemplateId; }

/// A task that opens on a certain day.
[Record]
public partial class EventDailyOpenQuestAttainData : EventAttainData { public int questTemplateId; }

/// A simple task.
[Record]
public partial class EventSimpleQuestAttainData : EventAttainData { public int questTemplteId; }

/// The current quest of a row.
[Record]
public partial class SequenceQuestData : AttainContentsSyncData
{
    public int sequenceTemplateId;
    public int questTemplateId;
}

/// How often the player has made a trade.
[Record]
public partial class EventItemExchangeData
{
    public int scheduleTId;
    public int idx;
    public int exchangeCount;
}

/// A mission of the battle pass.
[Record]
public partial class BattlePassAttainData : EventAttainData { public int missionTemplateId; }

/// A step of a growth fund.
[Record]
public partial class GrowthFundQuestAttainData : AttainContentsSyncData
{
    public int packageTemplateId;
    public int questTemplateId;
}

/// What was taken of a growth fund.
[Record(Copy = CopyKind.Clone)]
public partial class GrowthFundQuestData
{
    public int packageTemplateId;
    public int lastFreeRewardTId;
    public int lastPremiumRewardTId;
    public bool premiumRegister;
}
