namespace NetworkMessage;

[Record]
public partial class EventDailyOpenQuestSectionRewardInfo
{
    public int scheduleTId;
    public int lastRewardedSectionIndex;
}

[Record]
public partial class ScheduleData
{
    public int templateId;
    public EScheduleContentsType contentsType;
    public int contentsTemplateId;
    public DateTime startDate;
    public DateTime endDate;
    public int round;
}

[Record]
public partial class ScheduleGroupData
{
    public int serverId;
    public List<ScheduleData> scheduleData;
}

[Record]
public partial class ProbabilityDropDetailActionData
{
    public int detailActionParameter;
    public long acheiveAmount;
    public DateTime lastAcheiveDate;
}

[Record]
public partial class ProbabilityDropActionData
{
    public int scheduleTId;
    public int actionTId;
    public List<ProbabilityDropDetailActionData> detailActionData;
}

[Record(Copy = CopyKind.Clone)]
public partial class BattlePassData
{
    public int scheduleTId;
    public int round;
    public bool premiumRegister;
    public long exp;
    public int lastFreeRewardedLevel;
    public int lastPremiumRewardedLevel;
}

[Record]
public partial class SvSSeasonEntryData
{
    public int serverId;
    public int idx;
}

[Record]
public partial class SvSSeasonData
{
    public int seasonNum;
    public int svsServerId;
    public ESeasonState state;
    public DateTime prepareTime;
    public DateTime openTime;
    public DateTime finishTime;
    public int mapIndex;
}

[Record]
public partial class MileageRewardData
{
    public EPointType poinTypet;
    public StuffData nextReward;
}

[Record(Copy = CopyKind.Clone)]
public partial class DailyLoginTime
{
    public long accumulatedTime;
    public DateTime lastUpdateTime;
}

[Record(Copy = CopyKind.Clone)]
public partial class DailyLoginTimeReward
{
    public int currentRewardGroupTId;
    public int lastRewardTId;
    public int rewardCount;
    public int lastBonusRewardTId;
}

[Record(Copy = CopyKind.Clone)]
public partial class WeekAttendanceBookLastReward
{
    public int rewardedTId;
    public DateTime rewardedDate;
}
