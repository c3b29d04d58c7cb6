namespace NetworkMessage;

/// <summary>The last section reward taken in an event.</summary>
[Record]
public partial class EventDailyOpenQuestSectionRewardInfo
{
    public int scheduleTId;
    public int lastRewardedSectionIndex;
}

/// <summary>When an event runs.</summary>
[Record]
public partial class ScheduleData
{
    public int templateId;
    public EScheduleContentsType contentsType;
    /// <summary>The event's own row.</summary>
    public int contentsTemplateId;
    public DateTime startDate;
    public DateTime endDate;
    public int round;
}

/// <summary>The events of one server.</summary>
[Record]
public partial class ScheduleGroupData
{
    public int serverId;
    public List<ScheduleData> scheduleData;
}

/// <summary>In one way of doing it.</summary>
[Record]
public partial class ProbabilityDropDetailActionData
{
    public int detailActionParameter;
    public long acheiveAmount;
    public DateTime lastAcheiveDate;
}

/// <summary>What the player has found by one kind of action.</summary>
[Record]
public partial class ProbabilityDropActionData
{
    public int scheduleTId;
    public int actionTId;
    public List<ProbabilityDropDetailActionData> detailActionData;
}

/// <summary>The player's battle pass.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class BattlePassData
{
    public int scheduleTId;
    public int round;
    /// <summary>The paid half is open.</summary>
    public bool premiumRegister;
    public long exp;
    public int lastFreeRewardedLevel;
    public int lastPremiumRewardedLevel;
}

/// <summary>A kingdom that takes part.</summary>
[Record]
public partial class SvSSeasonEntryData
{
    public int serverId;
    public int idx;
}

/// <summary>A season in which kingdoms fight each other.</summary>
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

/// <summary>The next reward for points.</summary>
[Record]
public partial class MileageRewardData
{
    public EPointType poinTypet;
    public StuffData nextReward;
}

/// <summary>How long the player has played today.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class DailyLoginTime
{
    /// <summary>Milliseconds up to lastUpdateTime.</summary>
    public long accumulatedTime;
    public DateTime lastUpdateTime;
}

/// <summary>What was taken of the gifts for it.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class DailyLoginTimeReward
{
    public int currentRewardGroupTId;
    public int lastRewardTId;
    public int rewardCount;
    public int lastBonusRewardTId;
}

/// <summary>What the week's book gave last.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class WeekAttendanceBookLastReward
{
    public int rewardedTId;
    public DateTime rewardedDate;
}
