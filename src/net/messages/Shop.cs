namespace NetworkMessage;

[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD
{
    public EResultCS result;
    public DateTime lastDailyFreeRewardTime;
}

[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_ENTER_PAGE))]
public partial class CS_PACKAGE_DAILY_GOD_ENTER_PAGE;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_ENTER_PAGE
{
    public EResultCS result;
    public int currentGodIndex;
    public DateTime lastDailyFreeRewardTime;
}

[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_MILEAGE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_PACKAGE_PURCHASE_DATA))]
public partial class CS_PACKAGE_PURCHASE_DATA { public List<int> templateIds; }

[Message]
public partial class SC_PACKAGE_PURCHASE_DATA { public List<PackagePurchaseData> purchaseDataList; }

[Message(Reply = typeof(SC_PACKAGE_STORE_DATA))]
public partial class CS_PACKAGE_STORE_DATA;

[Message]
public partial class SC_PACKAGE_STORE_DATA { public List<PackagePageData> pageDataList; }

[Message(Reply = typeof(SC_PACKAGE_STORE_PURCHASE))]
public partial class CS_PACKAGE_STORE_PURCHASE
{
    public int templateId;
    [Secret] public string stampToken;
    public string productId;
    public string eventId;
}

[Message]
public partial class SC_PACKAGE_STORE_PURCHASE
{
    public EResultCS result;
    public PackagePurchaseData purchaseData;
}

[Message(Reply = typeof(SC_PUBMILEAGE_REWARD))]
public partial class CS_PUBMILEAGE_REWARD { public EPointType pointType; }

[Message]
public partial class SC_PUBMILEAGE_REWARD
{
    public EResultCS result;
    public List<MileageRewardData> nextRewards;
}

[Message(Reply = typeof(SC_PUB_CHEST_BUY))]
public partial class CS_PUB_CHEST_BUY
{
    public EChestType type;
    public long count;
    public bool byFree;
    public bool byGem;
}

[Message]
public partial class SC_PUB_CHEST_BUY
{
    public EResultCS result;
    public EChestType type;
    public long count;
    public List<StuffData> stuffs;
    public List<StuffData> mileageStuffs;
}

[Message(Reply = typeof(SC_RECEIVE_GROWTH_FUND_REWARD))]
public partial class CS_RECEIVE_GROWTH_FUND_REWARD
{
    public EGrowthFundQuestRewardType rewardType;
    public int packageTId;
    public int questTId;
}

[Message]
public partial class SC_RECEIVE_GROWTH_FUND_REWARD { public EResultCS result; }

[Message(Reply = typeof(SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD))]
public partial class CS_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD { public int packageTemplateId; }

[Message]
public partial class SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD
{
    public EResultCS result;
    public List<StuffData> rewards;
}

[Message(Reply = typeof(SC_SPECIAL_SHOP_FULL_LIST))]
public partial class CS_SPECIAL_FULL_LIST_BY_RESET;

[Message]
public partial class SC_SPECIAL_SHOP_FULL_LIST
{
    public List<SpecialShopData> specialShopDatas;
    public int resetCount;
    public DateTime startTime;
}

[Message(Reply = typeof(SC_SPECIAL_SHOP_PURCHASE))]
public partial class CS_SPECIAL_SHOP_PURCHASE
{
    public int templateId;
    public int goodsIndex;
    public int indexId;
}

[Message]
public partial class SC_SPECIAL_SHOP_PURCHASE { public EResultCS result; }

[Message(Reply = typeof(SC_STORE_BUY))]
public partial class CS_STORE_BUY
{
    public EStoreType storeType;
    public int templateId;
    public int count;
}

[Message]
public partial class SC_STORE_BUY { public EResultCS result; }

[Message(Reply = typeof(SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA))]
public partial class CS_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA;

[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA { public List<SubscribePackageDailyRewardData> data; }

[Message(Reply = typeof(SC_VIP_STORE_PURCHASE))]
public partial class CS_VIP_STORE_PURCHASE
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_VIP_STORE_PURCHASE { public EResultCS result; }

[Message(Reply = typeof(SC_VIP_STORE_PURCHASE_FULL_DATA))]
public partial class CS_VIP_STORE_PURCHASE_FULL_DATA;

[Message]
public partial class SC_VIP_STORE_PURCHASE_FULL_DATA { public List<VipGoodsPurchaseData> purchaseDataList; }

[Message]
public partial class SC_CHANGE_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> updateAttainData; }

[Message]
public partial class SC_FIRSTPURCHASE_REWARD_START;

[Message]
public partial class SC_INIT_GROWTH_FUND_DATA { public List<GrowthFundQuestData> initData; }

[Message]
public partial class SC_INIT_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> initAttainData; }

[Message]
public partial class SC_INIT_PACKAGEQUEST_DATA { public List<PackageQuestData> packageQuests; }

[Message]
public partial class SC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME { public DateTime lastDailyFreeRewardTime; }

[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE
{
    public StuffData reward;
    public long spendPointAmount;
}

[Message]
public partial class SC_PUBMILEAGE_INIT { public List<MileageRewardData> nextRewards; }

[Message]
public partial class SC_PUB_CHEST_INFO { public List<PubChestInfo> infos; }

[Message]
public partial class SC_SUBSCRIBE_PACKAGE_ACHIEVE_TIME_DATA { public List<SubscribePackageAchieveTimeData> data; }

[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DATA { public List<PackageSubscribeData> packageSubscribeData; }

[Message]
public partial class SC_UPDATE_GROWTH_FUND_DATA { public GrowthFundQuestData data; }
