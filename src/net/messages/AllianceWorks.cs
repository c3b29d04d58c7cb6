namespace NetworkMessage;

/// <summary>Asks who has sent troops to help.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA))]
public partial class CS_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA_REQUEST;

[Message]
public partial class SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA { public List<AllianceSupportTroopLogData> datas; }

/// <summary>Asks for the alliance's currencies.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_SYNC
{
    public EResultCS result;
    public List<AllianceCurrencyData> currencyData;
    public List<AllianceCurrencyMaxData> currencyMaxData;
}

/// <summary>Asks what the alliance has spent.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_USELOG_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_USELOG_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_USELOG_SYNC
{
    public EResultCS result;
    /// <summary>The list is whole and replaces the one before.</summary>
    public bool isFirstSync;
    public List<AllianceCurrencyUseLog> currencyUseLogs;
}

/// <summary>Clears gifts of a kind away.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_DELETE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_DELETE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_DELETE_BY_TYPE
{
    public EAllianceGiftType type;
    public EResultCS result;
    public List<long> ids;
}

/// <summary>Asks how close the alliance is to better gifts.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_GET_EXP))]
public partial class CS_ALLIANCE_GIFT_GET_EXP;

[Message]
public partial class SC_ALLIANCE_GIFT_GET_EXP { public long exp; }

/// <summary>Opens a gift.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_ID))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_ID { public long id; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_ID
{
    public EResultCS result;
    public AllianceGiftData data;
}

/// <summary>Opens all gifts of a kind.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE
{
    public EResultCS result;
    public List<AllianceGiftData> datas;
}

/// <summary>Asks who filled the alliance store, from an entry on.</summary>
[Message(Reply = typeof(SC_ALLIANCE_GOODS_STOCKLOG_SYNC))]
public partial class CS_ALLIANCE_GOODS_STOCKLOG_SYNC;

[Message]
public partial class SC_ALLIANCE_GOODS_STOCKLOG_SYNC
{
    public EResultCS result;
    /// <summary>The list is whole and replaces the one before.</summary>
    public bool isFirstSync;
    public List<AllianceStoreGoodsStockLog> goodsStockLogs;
}

/// <summary>Tells members what to give to.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET), Gap = 3000)]
public partial class CS_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public int researchTemplateId; }

[Message]
public partial class SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public EResultCS result; }

/// <summary>Gives to the next level of a research.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_FUND))]
public partial class CS_ALLIANCE_RESEARCH_FUND
{
    public int templateId;
    public byte level;
    /// <summary>Pays in resources instead of gems.</summary>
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

/// <summary>Asks for the alliance's research.</summary>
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

/// <summary>Starts a research that has been paid for.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_START))]
public partial class CS_ALLIANCE_RESEARCH_START
{
    public int templateId;
    public byte level;
}

[Message]
public partial class SC_ALLIANCE_RESEARCH_START { public EResultCS result; }

/// <summary>Collects what the alliance's mines and fields brought the player.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_GET_CURRENCY), Id = 49733)]
public partial class CS_ALLIANCE_RESOURCE_GET_CURRENCY;

[Message]
public partial class SC_ALLIANCE_RESOURCE_GET_CURRENCY { public EResultCS result; }

/// <summary>Asks what the alliance's mines and fields bring.</summary>
[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_LIST_REQUEST))]
public partial class CS_ALLIANCE_RESOURCE_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_RESOURCE_LIST_REQUEST
{
    public EResultCS result;
    public List<CurrencyData> personalCurrencyData;
    public List<AllianceResourceCountData> allianceResourceCountData;
}

/// <summary>Buys in the alliance store.</summary>
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_BUY))]
public partial class CS_ALLIANCE_STORE_GOODS_BUY
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_BUY { public EResultCS result; }

/// <summary>Fills the alliance store with alliance credit.</summary>
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK { public EResultCS result; }

/// <summary>Asks what the alliance store has.</summary>
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK_LIST))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK_LIST;

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK_LIST { public List<AllianceStoreGoods> allianceStoreGoodsStockList; }

/// <summary>Asks who needs help with a job.</summary>
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_INFO))]
public partial class CS_ALLIANCE_SUPPORT_INFO;

[Message]
public partial class SC_ALLIANCE_SUPPORT_INFO
{
    public EResultCS result;
    public List<AllianceSupportRequestView> supportRequestData;
}

/// <summary>Helps everyone who asked.</summary>
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_JOIN))]
public partial class CS_ALLIANCE_SUPPORT_JOIN;

[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN { public EResultCS result; }

/// <summary>Asks the alliance for help with a job.</summary>
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_REGISTER))]
public partial class CS_ALLIANCE_SUPPORT_REGISTER { public ObjectIdType jobObjectId; }

[Message]
public partial class SC_ALLIANCE_SUPPORT_REGISTER { public EResultCS result; }

/// <summary>New gifts.</summary>
[Message]
public partial class SC_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }

/// <summary>A running research was stopped.</summary>
[Message]
public partial class SC_ALLIANCE_RESEARCH_CANCEL { public EResultCS result; }

/// <summary>A research has moved on.</summary>
[Message]
public partial class SC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE { public AllianceResearchData changed; }

/// <summary>Whether the alliance's storage is full.</summary>
[Message]
public partial class SC_ALLIANCE_RESOURCE_MAX_CURRENCY { public bool isMax; }

/// <summary>Someone asks for help.</summary>
[Message]
public partial class SC_ALLIANCE_SUPPORT_ADD { public long supportRegisterId; }

/// <summary>These no longer need help.</summary>
[Message]
public partial class SC_ALLIANCE_SUPPORT_DELETE { public List<long> supportRegisterIds; }

/// <summary>Someone has helped the player.</summary>
[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN_NOTIFY
{
    public long registerId;
    public string supportCharacter;
    public ETimeJobType jobType;
    public int currentSupportCount;
    public int maxSupportCount;
}

/// <summary>What the player has done for the alliance today.</summary>
[Message]
public partial class SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO { public List<IndividualCreditDailyAchieveInfo> dailyAchieveInfos; }

/// <summary>All gifts.</summary>
[Message]
public partial class SC_INIT_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }
