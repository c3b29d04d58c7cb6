namespace NetworkMessage;

[Record]
public partial class AttainContentsSyncData
{
    public long attainValue;
    public bool rewarded;
}

[Record]
public partial class DailyQuestData : AttainContentsSyncData
{
    public int groupTemplateId;
    public int questTemplateId;
}

[Record]
public partial class SideQuestData : AttainContentsSyncData { public int questTemplateId; }

[Record]
public partial class GuideMissionQuestData : AttainContentsSyncData { public int questTemplateId; }

[Record]
public partial class PackageQuestData : AttainContentsSyncData
{
    public string packageId;
    public int questTemplateId;
    public DateTime achieveTime;
}

[Record]
public partial class EventAttainData : AttainContentsSyncData { public int scheduleTemplateId; }

[Record]
public partial class EventStageRankingAttainData : EventAttainData
{
    public int stageNumber;
    public int questTemplateId;
}

[Record]
public partial class EventSwitchPointAttainData : EventAttainData { public int questTemplateId; }

[Record]
public partial class EventDailyResetQuestAttainData : EventAttainData { public int questTemplateId; }

[Record]
public partial class EventDailyOpenQuestAttainData : EventAttainData { public int questTemplateId; }

[Record]
public partial class EventSimpleQuestAttainData : EventAttainData { public int questTemplteId; }

[Record]
public partial class SequenceQuestData : AttainContentsSyncData
{
    public int sequenceTemplateId;
    public int questTemplateId;
}

[Record]
public partial class EventItemExchangeData
{
    public int scheduleTId;
    public int idx;
    public int exchangeCount;
}

[Record]
public partial class BattlePassAttainData : EventAttainData { public int missionTemplateId; }

[Record]
public partial class GrowthFundQuestAttainData : AttainContentsSyncData
{
    public int packageTemplateId;
    public int questTemplateId;
}

[Record(Copy = CopyKind.Clone)]
public partial class GrowthFundQuestData
{
    public int packageTemplateId;
    public int lastFreeRewardTId;
    public int lastPremiumRewardTId;
    public bool premiumRegister;
}
