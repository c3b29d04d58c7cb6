namespace NetworkMessage;

/// <summary>The last reward that the player has taken for reaching a number of finished quests in an event.</summary>
[Record]
public partial class EventDailyOpenQuestSectionRewardInfo
{
    public int scheduleTId;
    public int lastRewardedSectionIndex;
}

/// <summary>The time in which an event runs.</summary>
[Record]
public partial class ScheduleData
{
    public int templateId;
    public EScheduleContentsType contentsType;
    /// <summary>The id of the event's row in the table of its kind.</summary>
    public int contentsTemplateId;
    public DateTime startDate;
    public DateTime endDate;
    public int round;
}

/// <summary>All scheduled events of one server.</summary>
[Record]
public partial class ScheduleGroupData
{
    public int serverId;
    public List<ScheduleData> scheduleData;
}

/// <summary>How many event items were found by one variant of an action, such as gathering one resource.</summary>
[Record]
public partial class ProbabilityDropDetailActionData
{
    public int detailActionParameter;
    public long acheiveAmount;
    public DateTime lastAcheiveDate;
}

/// <summary>How many event items were found by one kind of action.</summary>
[Record]
public partial class ProbabilityDropActionData
{
    public int scheduleTId;
    public int actionTId;
    public List<ProbabilityDropDetailActionData> detailActionData;
}

/// <summary>The player's level and rewards in the battle pass.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class BattlePassData
{
    public int scheduleTId;
    public int round;
    /// <summary>Whether the player has unlocked the paid rewards.</summary>
    public bool premiumRegister;
    public long exp;
    public int lastFreeRewardedLevel;
    public int lastPremiumRewardedLevel;
}

/// <summary>A kingdom that takes part in the war between kingdoms.</summary>
[Record]
public partial class SvSSeasonEntryData
{
    public int serverId;
    public int idx;
}

/// <summary>A season of the war between kingdoms.</summary>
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

/// <summary>The next reward that the player can buy with points of one kind.</summary>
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
    /// <summary>Milliseconds that the player had played today at `lastUpdateTime`.</summary>
    public long accumulatedTime;
    public DateTime lastUpdateTime;
}

/// <summary>The rewards for time played that the player has already taken.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class DailyLoginTimeReward
{
    public int currentRewardGroupTId;
    public int lastRewardTId;
    public int rewardCount;
    public int lastBonusRewardTId;
}

/// <summary>The last reward that the player got for logging in.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class WeekAttendanceBookLastReward
{
    public int rewardedTId;
    public DateTime rewardedDate;
}
