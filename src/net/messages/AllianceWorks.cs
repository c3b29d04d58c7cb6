namespace NetworkMessage;

/// Asks who has sent troops to help.
[Message(Reply = typeof(SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA))]
public partial class CS_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA_REQUEST;

[Message]
public partial class SC_ALLIANCE_CITY_SUPPORT_TROOP_LOGDATA { public List<AllianceSupportTroopLogData> datas; }

/// Asks for the alliance's currencies.
[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_SYNC
{
    public EResultCS result;
    public List<AllianceCurrencyData> currencyData;
    public List<AllianceCurrencyMaxData> currencyMaxData;
}

/// Asks what the alliance has spent.
[Message(Reply = typeof(SC_ALLIANCE_CURRENCY_USELOG_SYNC))]
public partial class CS_ALLIANCE_CURRENCY_USELOG_SYNC;

[Message]
public partial class SC_ALLIANCE_CURRENCY_USELOG_SYNC
{
    public EResultCS result;
    /// The list is whole and replaces the one before.
    public bool isFirstSync;
    public List<AllianceCurrencyUseLog> currencyUseLogs;
}

/// Clears gifts of a kind away.
[Message(Reply = typeof(SC_ALLIANCE_GIFT_DELETE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_DELETE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_DELETE_BY_TYPE
{
    public EAllianceGiftType type;
    public EResultCS result;
    public List<long> ids;
}

/// Asks how close the alliance is to better gifts.
[Message(Reply = typeof(SC_ALLIANCE_GIFT_GET_EXP))]
public partial class CS_ALLIANCE_GIFT_GET_EXP;

[Message]
public partial class SC_ALLIANCE_GIFT_GET_EXP { public long exp; }

/// Opens a gift.
[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_ID))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_ID { public long id; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_ID
{
    public EResultCS result;
    public AllianceGiftData data;
}

/// Opens all gifts of a kind.
[Message(Reply = typeof(SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE))]
public partial class CS_ALLIANCE_GIFT_RECEIVE_BY_TYPE { public EAllianceGiftType type; }

[Message]
public partial class SC_ALLIANCE_GIFT_RECEIVE_BY_TYPE
{
    public EResultCS result;
    public List<AllianceGiftData> datas;
}

/// Asks who filled the alliance store, from an entry on.
[Message(Reply = typeof(SC_ALLIANCE_GOODS_STOCKLOG_SYNC))]
public partial class CS_ALLIANCE_GOODS_STOCKLOG_SYNC;

[Message]
public partial class SC_ALLIANCE_GOODS_STOCKLOG_SYNC
{
    public EResultCS result;
    /// The list is whole and replaces the one before.
    public bool isFirstSync;
    public List<AllianceStoreGoodsStockLog> goodsStockLogs;
}

/// Tells members what to give to.
[Message(Reply = typeof(SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET), Gap = 3000)]
public partial class CS_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public int researchTemplateId; }

[Message]
public partial class SC_ALLIANCE_RECOMMEND_RESERACH_FUNDING_SET { public EResultCS result; }

/// Gives to the next level of a research.
[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_FUND))]
public partial class CS_ALLIANCE_RESEARCH_FUND
{
    public int templateId;
    public byte level;
    /// Pays in resources instead of gems.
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

/// Asks for the alliance's research.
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

/// Starts a research that has been paid for.
[Message(Reply = typeof(SC_ALLIANCE_RESEARCH_START))]
public partial class CS_ALLIANCE_RESEARCH_START
{
    public int templateId;
    public byte level;
}

[Message]
public partial class SC_ALLIANCE_RESEARCH_START { public EResultCS result; }

/// Collects what the alliance's mines and fields brought the player.
[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_GET_CURRENCY), Id = 49733)]
public partial class CS_ALLIANCE_RESOURCE_GET_CURRENCY;

[Message]
public partial class SC_ALLIANCE_RESOURCE_GET_CURRENCY { public EResultCS result; }

/// Asks what the alliance's mines and fields bring.
[Message(Reply = typeof(SC_ALLIANCE_RESOURCE_LIST_REQUEST))]
public partial class CS_ALLIANCE_RESOURCE_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_RESOURCE_LIST_REQUEST
{
    public EResultCS result;
    public List<CurrencyData> personalCurrencyData;
    public List<AllianceResourceCountData> allianceResourceCountData;
}

/// Buys in the alliance store.
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_BUY))]
public partial class CS_ALLIANCE_STORE_GOODS_BUY
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_BUY { public EResultCS result; }

/// Fills the alliance store with alliance credit.
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK { public EResultCS result; }

/// Asks what the alliance store has.
[Message(Reply = typeof(SC_ALLIANCE_STORE_GOODS_STOCK_LIST))]
public partial class CS_ALLIANCE_STORE_GOODS_STOCK_LIST;

[Message]
public partial class SC_ALLIANCE_STORE_GOODS_STOCK_LIST { public List<AllianceStoreGoods> allianceStoreGoodsStockList; }

/// Asks who needs help with a job.
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_INFO))]
public partial class CS_ALLIANCE_SUPPORT_INFO;

[Message]
public partial class SC_ALLIANCE_SUPPORT_INFO
{
    public EResultCS result;
    public List<AllianceSupportRequestView> supportRequestData;
}

/// Helps everyone who asked.
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_JOIN))]
public partial class CS_ALLIANCE_SUPPORT_JOIN;

[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN { public EResultCS result; }

/// Asks the alliance for help with a job.
[Message(Reply = typeof(SC_ALLIANCE_SUPPORT_REGISTER))]
public partial class CS_ALLIANCE_SUPPORT_REGISTER { public ObjectIdType jobObjectId; }

[Message]
public partial class SC_ALLIANCE_SUPPORT_REGISTER { public EResultCS result; }

/// New gifts.
[Message]
public partial class SC_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }

/// A running research was stopped.
[Message]
public partial class SC_ALLIANCE_RESEARCH_CANCEL { public EResultCS result; }

/// A research has moved on.
[Message]
public partial class SC_ALLIANCE_RESEARCH_NOTIFY_CHANGE_STATE { public AllianceResearchData changed; }

/// Whether the alliance's storage is full.
[Message]
public partial class SC_ALLIANCE_RESOURCE_MAX_CURRENCY { public bool isMax; }

/// Someone asks for help.
[Message]
public partial class SC_ALLIANCE_SUPPORT_ADD { public long supportRegisterId; }

/// These no longer need help.
[Message]
public partial class SC_ALLIANCE_SUPPORT_DELETE { public List<long> supportRegisterIds; }

/// Someone has helped the player.
[Message]
public partial class SC_ALLIANCE_SUPPORT_JOIN_NOTIFY
{
    public long registerId;
    public string supportCharacter;
    public ETimeJobType jobType;
    public int currentSupportCount;
    public int maxSupportCount;
}

/// What the player has done for the alliance today.
[Message]
public partial class SC_INDIVIDUALCREDIT_DAILY_ACHIEVE_INFO { public List<IndividualCreditDailyAchieveInfo> dailyAchieveInfos; }

/// All gifts.
[Message]
public partial class SC_INIT_ALLIANCE_GIFT_SYNC_DATA { public List<AllianceGiftData> datas; }
