namespace NetworkMessage;

/// <summary>Asks which members have sent troops to defend the player's city.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA))]
public partial class CS_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA_REQUEST;

[Message]
public partial class SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA { public List<AllianceSupportTroopLogData> datas; }

/// <summary>Asks how much the alliance has of its currencies.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_SYNC
{
    public EResultCS result;
    public List<AllianceCurrencyData> currencyData;
    public List<AllianceCurrencyMaxData> currencyMaxData;
}

/// <summary>Asks for the list of what the alliance has spent.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_USELOG_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_USELOG_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_USELOG_SYNC
{
    public EResultCS result;
    /// <summary>Whether the list is complete and replaces the client's list. Otherwise its entries are added.</summary>
    public bool isFirstSync;
    public List<AllianceCurrencyUseLog> currencyUseLogs;
}

/// <summary>Deletes the opened and expired gifts of one type.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_DELETE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_DELETE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_DELETE_BY_TYPE
{
    public EAllianceGiftType type;
    public EResultCS result;
    public List<long> ids;
}

/// <summary>Asks for the alliance's gift experience, which leads to better gifts.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_GET_EXP))]
public partial class CS_ALLIANCE_GIFT_GET_EXP;

[Message]
public partial class SC_ALLIANCE_GIFT_GET_EXP { public long exp; }

/// <summary>Opens an alliance gift.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_ID))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_ID { public long id; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_ID
{
    public EResultCS result;
    public AllianceGiftData data;
}

/// <summary>Opens all alliance gifts of one type.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE
{
    public EResultCS result;
    public List<AllianceGiftData> datas;
}

/// <summary>Asks which members have stocked the alliance store with goods.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GOODS_STOCKLOG_SYNC))]
public partial class CS_ALLIANCE_GOODS_STOCKLOG_SYNC;

[Message]
public partial class SC_ALLIANCE_GOODS_STOCKLOG_SYNC
{
    public EResultCS result;
    /// <summary>Whether the list is complete and replaces the client's list. Otherwise its entries are added.</summary>
    public bool isFirstSync;
    public List<AllianceStoreGoodsStockLog> goodsStockLogs;
}

/// <summary>Marks the research that members should donate to.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET), Gap = 3000)]
public partial class CS_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public int researchTemplateId; }

[Message]
public partial class SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public EResultCS result; }

/// <summary>Donates to the next level of an alliance research.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_FUND))]
public partial class CS_ALLIANCE_RESEARCH_FUND
{
    public int templateId;
    public byte level;
    /// <summary>Whether the player donates resources instead of gems.</summary>
    public bool useNormalCost;
}

[Message]
public partial class SC_ALLIANCE_RESEARCH_FUND
{
    public int templateId;
    public int criticalValue;
    public bool useNormalCost;
    public EResultCS result;
}

/// <summary>Asks for the levels and donations of the alliance's research.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_INFO))]
public partial class CS_ALLIANCE_RESEARCH_INFO_REQUEST;

[Message]
public partial class SC_ALLIANCE_RESEARCH_INFO
{
    public List<AllianceResearchData> researchDataList;
    public int dailyFundingContribution;
    public int dailyGemFundingCount;
    public int recommendResearchTemplateId;
    public EResultCS result;
}

/// <summary>Starts an alliance research whose donations are complete.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_START))]
public partial class CS_ALLIANCE_RESEARCH_START
{
    public int templateId;
    public byte level;
}

[Message]
public partial class SC_ALLIANCE_RESEARCH_START { public EResultCS result; }

/// <summary>Collects the player's share of what the alliance's resource buildings have produced.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_GET_CURRENCY), Id = 49733)]
public partial class CS_ALLIANCE_RESOURCE_GET_CURRENCY;

[Message]
public partial class SC_ALLIANCE_RESOURCE_GET_CURRENCY { public EResultCS result; }

/// <summary>Asks for the player's share of what the alliance's resource buildings produce.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_LIST_REQUEST))]
public partial class CS_ALLIANCE_RESOURCE_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_RESOURCE_LIST_REQUEST
{
    public EResultCS result;
    public List<CurrencyData> personalCurrencyData;
    public List<AllianceResourceCountData> allianceResourceCountData;
}

/// <summary>Buys goods from the alliance store.</summary>
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_BUY))]
public partial class CS_ALLIANCE_STORE_GOODS_BUY
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_BUY { public EResultCS result; }

/// <summary>Pays with the alliance's credit to put goods into its store.</summary>
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK { public EResultCS result; }

/// <summary>Asks for the goods in the alliance store.</summary>
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK_LIST))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK_LIST;

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK_LIST { public List<AllianceStoreGoods> allianceStoreGoodsStockList; }

/// <summary>Asks which members want help with a job, such as a construction.</summary>
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_INFO))]
public partial class CS_ALLIANCE_SUPPORT_INFO;

[Message]
public partial class SC_ALLIANCE_SUPPORT_INFO
{
    public EResultCS result;
    public List<AllianceSupportRequestView> supportRequestData;
}

/// <summary>Helps all members who have asked for help with a job.</summary>
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_JOIN))]
public partial class CS_ALLIANCE_SUPPORT_JOIN;

[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN { public EResultCS result; }

/// <summary>Asks the alliance's members to shorten one of the player's jobs.</summary>
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_REGISTER))]
public partial class CS_ALLIANCE_SUPPORT_REGISTER { public ObjectIdType jobObjectId; }

[Message]
public partial class SC_ALLIANCE_SUPPORT_REGISTER { public EResultCS result; }

/// <summary>New alliance gifts for the player.</summary>
[Message]
public partial class SC_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }

/// <summary>A running alliance research was cancelled. Not used: nothing cancels such research.</summary>
[Message]
public partial class SC_ALLIANCE_RESEARCH_CANCEL { public EResultCS result; }

/// <summary>An alliance research has new donations, a new state or a new level.</summary>
[Message]
public partial class SC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE { public AllianceResearchData changed; }

/// <summary>Whether the player's share from the alliance's resource buildings has reached its limit.</summary>
[Message]
public partial class SC_ALLIANCE_RESOURCE_MAX_CURRENCY { public bool isMax; }

/// <summary>A member has asked for help with a job.</summary>
[Message]
public partial class SC_ALLIANCE_SUPPORT_ADD { public long supportRegisterId; }

/// <summary>The requests for help that have ended.</summary>
[Message]
public partial class SC_ALLIANCE_SUPPORT_DELETE { public List<long> supportRegisterIds; }

/// <summary>A member has helped with one of the player's jobs.</summary>
[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN_NOTIFY
{
    public long registerId;
    public string supportCharacter;
    public ETimeJobType jobType;
    public int currentSupportCount;
    public int maxSupportCount;
}

/// <summary>How much credit (`IndividualCredit`) the player has earned today by building and by helping. Both have a daily limit.</summary>
[Message]
public partial class SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO { public List<IndividualCreditDailyAchieveInfo> dailyAchieveInfos; }

/// <summary>All alliance gifts of the player.</summary>
[Message]
public partial class SC_INIT_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }
