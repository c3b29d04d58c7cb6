namespace NetworkMessage;

/// <summary>Refills the player's action points.</summary>
[Message(Reply = typeof(SC_ACTION_POINT_BUY))]
public partial class CS_ACTION_POINT_BUY
{
    /// <summary>Whether the player uses the day's free refill of action points instead of paying gems.</summary>
    public bool isFree;
}

[Message]
public partial class SC_ACTION_POINT_BUY { public EResultCS result; }

/// <summary>Takes the daily reward of the player's VIP level.</summary>
[Message(Reply = typeof(SC_VIP_DAILY_REWARD))]
public partial class CS_VIP_DAILY_REWARD;

[Message]
public partial class SC_VIP_DAILY_REWARD
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Takes the VIP points that the player gets for logging in today.</summary>
[Message(Reply = typeof(SC_VIP_POINT_DAILY_REWARD))]
public partial class CS_VIP_POINT_DAILY_REWARD;

[Message]
public partial class SC_VIP_POINT_DAILY_REWARD
{
    public EResultCS result;
    public long attendanceCount;
    public long accumulatedVipPoint;
}

/// <summary>Temporary bonuses that have started, changed or ended.</summary>
[Message]
public partial class SC_CHANGE_BUFF_DATA
{
    public List<BuffData> added;
    public List<BuffData> updated;
    public List<BuffData> deleted;
}

/// <summary>The player's own objects on the map that were added, changed or removed.</summary>
[Message]
public partial class SC_CHANGE_CHARACTER_OBJECT_DATA
{
    public List<FieldObjectData> added;
    public List<FieldObjectData> updated;
    public List<long> deleted;
}

/// <summary>The player's new totals of the currencies that have changed.</summary>
[Message]
public partial class SC_CHANGE_CURRENCY_DATA { public List<CurrencyData> updated; }

/// <summary>The player's new totals of the points that have changed, such as action points.</summary>
[Message]
public partial class SC_CHANGE_POINT_DATA { public List<PointData> updated; }

/// <summary>The player has gained or lost bonuses.</summary>
[Message]
public partial class SC_CHANGE_STAT_DATA
{
    public List<StatData> added;
    public List<StatData> deleted;
}

/// <summary>
/// The player's city and troops on the map. The client first removes all that it knew of the player's troops, scouts and carriages. Scouts
/// and carriages follow in `SC_CHANGE_CHARACTER_OBJECT_DATA`.
/// </summary>
[Message]
public partial class SC_INIT_CHARACTER_OBJECT_DATA { public List<FieldObjectData> objects; }

/// <summary>The action points that the player has just paid to send a troop.</summary>
[Message]
public partial class SC_TROOP_ACTION_POINT_SPEND { public int amount; }

/// <summary>The player's VIP points, and when the daily VIP rewards were last taken.</summary>
[Message]
public partial class SC_VIP_DATA
{
    public long accumulatedVipPoint;
    public long attendanceCount;
    public DateTime lastVipDailyReward;
    public DateTime lastVipPointDailyReward;
    public List<PackagePurchaseData> vipPackagePurchaseList;
}
