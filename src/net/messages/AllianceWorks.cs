namespace NetworkMessage;

[Message(Reply = typeof(SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA))]
public partial class CS_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA_REQUEST;

[Message]
public partial class SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA { public List<AllianceSupportTroopLogData> datas; }

[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_SYNC
{
    public EResultCS result;
    public List<AllianceCurrencyData> currencyData;
    public List<AllianceCurrencyMaxData> currencyMaxData;
}

[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_USELOG_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_USELOG_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_USELOG_SYNC
{
    public EResultCS result;
    public bool isFirstSync;
    public List<AllianceCurrencyUseLog> currencyUseLogs;
}

[Message(Reply = typeof(SC_ALLIANCE_GIFT_DELETE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_DELETE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_DELETE_BY_TYPE
{
    public EAllianceGiftType type;
    public EResultCS result;
    public List<long> ids;
}

[Message(Reply = typeof(SC_ALLIANCE_GIFT_GET_EXP))]
public partial class CS_ALLIANCE_GIFT_GET_EXP;

[Message]
public partial class SC_ALLIANCE_GIFT_GET_EXP { public long exp; }

[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_ID))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_ID { public long id; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_ID
{
    public EResultCS result;
    public AllianceGiftData data;
}

[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE
{
    public EResultCS result;
    public List<AllianceGiftData> datas;
}

[Message(Reply = typeof(SC_ALLIANCE_GOODS_STOCKLOG_SYNC))]
public partial class CS_ALLIANCE_GOODS_STOCKLOG_SYNC;

[Message]
public partial class SC_ALLIANCE_GOODS_STOCKLOG_SYNC
{
    public EResultCS result;
    public bool isFirstSync;
    public List<AllianceStoreGoodsStockLog> goodsStockLogs;
}

[Message(Reply = typeof(SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET), Gap = 3000)]
public partial class CS_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public int researchTemplateId; }

[Message]
public partial class SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_FUND))]
public partial class CS_ALLIANCE_RESEARCH_FUND
{
    public int templateId;
    public byte level;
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

[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_START))]
public partial class CS_ALLIANCE_RESEARCH_START
{
    public int templateId;
    public byte level;
}

[Message]
public partial class SC_ALLIANCE_RESEARCH_START { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_GET_CURRENCY), Id = 49733)]
public partial class CS_ALLIANCE_RESOURCE_GET_CURRENCY;

[Message]
public partial class SC_ALLIANCE_RESOURCE_GET_CURRENCY { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_LIST_REQUEST))]
public partial class CS_ALLIANCE_RESOURCE_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_RESOURCE_LIST_REQUEST
{
    public EResultCS result;
    public List<CurrencyData> personalCurrencyData;
    public List<AllianceResourceCountData> allianceResourceCountData;
}

[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_BUY))]
public partial class CS_ALLIANCE_STORE_GOODS_BUY
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_BUY { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK_LIST))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK_LIST;

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK_LIST { public List<AllianceStoreGoods> allianceStoreGoodsStockList; }

[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_INFO))]
public partial class CS_ALLIANCE_SUPPORT_INFO;

[Message]
public partial class SC_ALLIANCE_SUPPORT_INFO
{
    public EResultCS result;
    public List<AllianceSupportRequestView> supportRequestData;
}

[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_JOIN))]
public partial class CS_ALLIANCE_SUPPORT_JOIN;

[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_REGISTER))]
public partial class CS_ALLIANCE_SUPPORT_REGISTER { public ObjectIdType jobObjectId; }

[Message]
public partial class SC_ALLIANCE_SUPPORT_REGISTER { public EResultCS result; }

[Message]
public partial class SC_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }

[Message]
public partial class SC_ALLIANCE_RESEARCH_CANCEL { public EResultCS result; }

[Message]
public partial class SC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE { public AllianceResearchData changed; }

[Message]
public partial class SC_ALLIANCE_RESOURCE_MAX_CURRENCY { public bool isMax; }

[Message]
public partial class SC_ALLIANCE_SUPPORT_ADD { public long supportRegisterId; }

[Message]
public partial class SC_ALLIANCE_SUPPORT_DELETE { public List<long> supportRegisterIds; }

[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN_NOTIFY
{
    public long registerId;
    public string supportCharacter;
    public ETimeJobType jobType;
    public int currentSupportCount;
    public int maxSupportCount;
}

[Message]
public partial class SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO { public List<IndividualCreditDailyAchieveInfo> dailyAchieveInfos; }

[Message]
public partial class SC_INIT_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }
