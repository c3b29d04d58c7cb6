namespace NetworkMessage;

[Message(Reply = typeof(SC_ACTION_POINT_BUY))]
public partial class CS_ACTION_POINT_BUY { public bool isFree; }

[Message]
public partial class SC_ACTION_POINT_BUY { public EResultCS result; }

[Message(Reply = typeof(SC_VIP_DAILY_REWARD))]
public partial class CS_VIP_DAILY_REWARD;

[Message]
public partial class SC_VIP_DAILY_REWARD
{
    public EResultCS result;
    public List<StuffData> rewardList;
}

[Message(Reply = typeof(SC_VIP_POINT_DAILY_REWARD))]
public partial class CS_VIP_POINT_DAILY_REWARD;

[Message]
public partial class SC_VIP_POINT_DAILY_REWARD
{
    public EResultCS result;
    public long attendanceCount;
    public long accumulatedVipPoint;
}

[Message]
public partial class SC_CHANGE_BUFF_DATA
{
    public List<BuffData> added;
    public List<BuffData> updated;
    public List<BuffData> deleted;
}

[Message]
public partial class SC_CHANGE_CHARACTER_OBJECT_DATA
{
    public List<FieldObjectData> added;
    public List<FieldObjectData> updated;
    public List<long> deleted;
}

[Message]
public partial class SC_CHANGE_CURRENCY_DATA { public List<CurrencyData> updated; }

[Message]
public partial class SC_CHANGE_POINT_DATA { public List<PointData> updated; }

[Message]
public partial class SC_CHANGE_STAT_DATA
{
    public List<StatData> added;
    public List<StatData> deleted;
}

[Message]
public partial class SC_INIT_CHARACTER_OBJECT_DATA { public List<FieldObjectData> objects; }

[Message]
public partial class SC_TROOP_ACTION_POINT_SPEND { public int amount; }

[Message]
public partial class SC_VIP_DATA
{
    public long accumulatedVipPoint;
    public long attendanceCount;
    public DateTime lastVipDailyReward;
    public DateTime lastVipPointDailyReward;
    public List<PackagePurchaseData> vipPackagePurchaseList;
}
