namespace NetworkMessage;

/// The last section reward taken in an event.
[Record]
public partial class EventDailyOpenQuestSectionRewardInfo
{
    public int scheduleTId;
    public int lastRewardedSectionIndex;
}

/// When an event runs.
[Record]
public partial class ScheduleData
{
    public int templateId;
    public EScheduleContentsType contentsType;
    /// The event's own row.
    public int contentsTemplateId;
    public DateTime startDate;
    public DateTime endDate;
    public int round;
}

/// The events of one server.
[Record]
public partial class ScheduleGroupData
{
    public int serverId;
    public List<ScheduleData> scheduleData;
}

/// In one way of doing it.
[Record]
public partial class ProbabilityDropDetailActionData
{
    public int detailActionParameter;
    public long acheiveAmount;
    public DateTime lastAcheiveDate;
}

/// What the player has found by one kind of action.
[Record]
public partial class ProbabilityDropActionData
{
    public int scheduleTId;
    public int actionTId;
    public List<ProbabilityDropDetailActionData> detailActionData;
}

/// The player's battle pass.
[Record(Copy = CopyKind.Clone)]
public partial class BattlePassData
{
    public int scheduleTId;
    public int round;
    /// The paid half is open.
    public bool premiumRegister;
    public long exp;
    public int lastFreeRewardedLevel;
    public int lastPremiumRewardedLevel;
}

/// A kingdom that takes part.
[Record]
public partial class SvSSeasonEntryData
{
    public int serverId;
    public int idx;
}

/// A season in which kingdoms fight each other.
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

/// The next reward for points.
[Record]
public partial class MileageRewardData
{
    public EPointType poinTypet;
    public StuffData nextReward;
}

/// How long the player has played today.
[Record(Copy = CopyKind.Clone)]
public partial class DailyLoginTime
{
    /// Milliseconds up to lastUpdateTime.
    public long accumulatedTime;
    public DateTime lastUpdateTime;
}

/// What was taken of the gifts for it.
[Record(Copy = CopyKind.Clone)]
public partial class DailyLoginTimeReward
{
    public int currentRewardGroupTId;
    public int lastRewardTId;
    public int rewardCount;
    public int lastBonusRewardTId;
}

/// What the week's book gave last.
[Record(Copy = CopyKind.Clone)]
public partial class WeekAttendanceBookLastReward
{
    public int rewardedTId;
    public DateTime rewardedDate;
}
