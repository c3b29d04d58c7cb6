namespace NetworkMessage;

/// <summary>Fills up action points.</summary>
[Message(Reply = typeof(SC_ACTION_POINT_BUY))]
public partial class CS_ACTION_POINT_BUY
{
    /// <summary>The daily free filling instead of one for gems.</summary>
    public bool isFree;
}

[Message]
public partial class SC_ACTION_POINT_BUY { public EResultCS result; }

/// <summary>Opens today's VIP chest.</summary>
[Message(Reply = typeof(SC_VIP_DAILY_REWARD))]
public partial class CS_VIP_DAILY_REWARD;

[Message]
public partial class SC_VIP_DAILY_REWARD
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

/// <summary>Takes today's VIP points.</summary>
[Message(Reply = typeof(SC_VIP_POINT_DAILY_REWARD))]
public partial class CS_VIP_POINT_DAILY_REWARD;

[Message]
public partial class SC_VIP_POINT_DAILY_REWARD
{
    public EResultCS result;
    public long attendanceCount;
    public long accumulatedVipPoint;
}

/// <summary>Temporary bonuses that began, changed or ended.</summary>
[Message]
public partial class SC_CHANGE_BUFF_DATA
{
    public List<BuffData> added;
    public List<BuffData> updated;
    public List<BuffData> deleted;
}

/// <summary>The player's objects on the map that are new, changed or gone.</summary>
[Message]
public partial class SC_CHANGE_CHARACTER_OBJECT_DATA
{
    public List<FieldObjectData> added;
    public List<FieldObjectData> updated;
    public List<long> deleted;
}

/// <summary>Currencies that changed, with what the player now has.</summary>
[Message]
public partial class SC_CHANGE_CURRENCY_DATA { public List<CurrencyData> updated; }

/// <summary>Points that changed, with what the player now has.</summary>
[Message]
public partial class SC_CHANGE_POINT_DATA { public List<PointData> updated; }

/// <summary>Bonuses that the player gained and lost.</summary>
[Message]
public partial class SC_CHANGE_STAT_DATA
{
    public List<StatData> added;
    public List<StatData> deleted;
}

/// <summary>What the player has on the map: city, troops, scouts and carriages.</summary>
[Message]
public partial class SC_INIT_CHARACTER_OBJECT_DATA { public List<FieldObjectData> objects; }

/// <summary>What an order has just cost.</summary>
[Message]
public partial class SC_TROOP_ACTION_POINT_SPEND { public int amount; }

/// <summary>The player's VIP points and what was taken of the daily gifts.</summary>
[Message]
public partial class SC_VIP_DATA
{
    public long accumulatedVipPoint;
    public long attendanceCount;
    public DateTime lastVipDailyReward;
    public DateTime lastVipPointDailyReward;
    public List<PackagePurchaseData> vipPackagePurchaseList;
}
