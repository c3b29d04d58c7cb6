namespace NetworkMessage;

/// <summary>Takes the free gift of the daily offer.</summary>
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD
{
    public EResultCS result;
    public DateTime lastDailyFreeRewardTime;
}

/// <summary>Asks for the state of the daily offer's page.</summary>
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_ENTER_PAGE))]
public partial class CS_PACKAGE_DAILY_GOD_ENTER_PAGE;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_ENTER_PAGE
{
    public EResultCS result;
    public int currentGodIndex;
    public DateTime lastDailyFreeRewardTime;
}

/// <summary>Takes what the points of the daily offer give.</summary>
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_MILEAGE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD { public EResultCS result; }

/// <summary>Asks how often packages were bought.</summary>
[Message(Reply = typeof(SC_PACKAGE_PURCHASE_DATA))]
public partial class CS_PACKAGE_PURCHASE_DATA { public List<int> templateIds; }

[Message]
public partial class SC_PACKAGE_PURCHASE_DATA { public List<PackagePurchaseData> purchaseDataList; }

/// <summary>Asks for the shop's pages and what was bought there.</summary>
[Message(Reply = typeof(SC_PACKAGE_STORE_DATA))]
public partial class CS_PACKAGE_STORE_DATA;

[Message]
public partial class SC_PACKAGE_STORE_DATA { public List<PackagePageData> pageDataList; }

/// <summary>Hands over what was paid for in the platform's store.</summary>
[Message(Reply = typeof(SC_PACKAGE_STORE_PURCHASE))]
public partial class CS_PACKAGE_STORE_PURCHASE
{
    public int templateId;
    /// <summary>The store's proof of payment.</summary>
    [Secret] public string stampToken;
    public string productId;
    public string eventId;
}

/// <summary>How often the package was bought by now.</summary>
[Message]
public partial class SC_PACKAGE_STORE_PURCHASE
{
    public EResultCS result;
    public PackagePurchaseData purchaseData;
}

/// <summary>Takes the reward for many opened chests.</summary>
[Message(Reply = typeof(SC_PUBMILEAGE_REWARD))]
public partial class CS_PUBMILEAGE_REWARD { public EPointType pointType; }

[Message]
public partial class SC_PUBMILEAGE_REWARD
{
    public EResultCS result;
    public List<MileageRewardData> nextRewards;
}

/// <summary>Opens chests in the pub.</summary>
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
    /// <summary>What the chests gave on top, for the number opened so far.</summary>
    public List<StuffData> mileageStuffs;
}

/// <summary>Takes a step's reward of a growth fund.</summary>
[Message(Reply = typeof(SC_RECEIVE_GROWTH_FUND_REWARD))]
public partial class CS_RECEIVE_GROWTH_FUND_REWARD
{
    public EGrowthFundQuestRewardType rewardType;
    public int packageTId;
    public int questTId;
}

[Message]
public partial class SC_RECEIVE_GROWTH_FUND_REWARD { public EResultCS result; }

/// <summary>Takes today's share of a subscription.</summary>
[Message(Reply = typeof(SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD))]
public partial class CS_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD { public int packageTemplateId; }

[Message]
public partial class SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD
{
    public EResultCS result;
    public List<StuffData> rewards;
}

/// <summary>Gives the travelling merchants new goods.</summary>
[Message(Reply = typeof(SC_SPECIAL_SHOP_FULL_LIST))]
public partial class CS_SPECIAL_FULL_LIST_BY_RESET;

/// <summary>The goods of the travelling merchants.</summary>
[Message]
public partial class SC_SPECIAL_SHOP_FULL_LIST
{
    public List<SpecialShopData> specialShopDatas;
    public int resetCount;
    public DateTime startTime;
}

/// <summary>Buys from a travelling merchant.</summary>
[Message(Reply = typeof(SC_SPECIAL_SHOP_PURCHASE))]
public partial class CS_SPECIAL_SHOP_PURCHASE
{
    public int templateId;
    public int goodsIndex;
    public int indexId;
}

[Message]
public partial class SC_SPECIAL_SHOP_PURCHASE { public EResultCS result; }

/// <summary>Buys goods into the inventory.</summary>
[Message(Reply = typeof(SC_STORE_BUY))]
public partial class CS_STORE_BUY
{
    public EStoreType storeType;
    public int templateId;
    public int count;
}

[Message]
public partial class SC_STORE_BUY { public EResultCS result; }

/// <summary>Asks which subscriptions still give something today.</summary>
[Message(Reply = typeof(SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA))]
public partial class CS_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA;

[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA { public List<SubscribePackageDailyRewardData> data; }

/// <summary>Buys in the VIP store.</summary>
[Message(Reply = typeof(SC_VIP_STORE_PURCHASE))]
public partial class CS_VIP_STORE_PURCHASE
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_VIP_STORE_PURCHASE { public EResultCS result; }

/// <summary>Asks how often each VIP article was bought.</summary>
[Message(Reply = typeof(SC_VIP_STORE_PURCHASE_FULL_DATA))]
public partial class CS_VIP_STORE_PURCHASE_FULL_DATA;

[Message]
public partial class SC_VIP_STORE_PURCHASE_FULL_DATA { public List<VipGoodsPurchaseData> purchaseDataList; }

/// <summary>Steps of growth funds have moved.</summary>
[Message]
public partial class SC_CHANGE_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> updateAttainData; }

/// <summary>The gift for the first purchase follows.</summary>
[Message]
public partial class SC_FIRSTPURCHASE_REWARD_START;

/// <summary>The player's growth funds.</summary>
[Message]
public partial class SC_INIT_GROWTH_FUND_DATA { public List<GrowthFundQuestData> initData; }

/// <summary>How far the steps of the growth funds are.</summary>
[Message]
public partial class SC_INIT_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> initAttainData; }

/// <summary>The tasks that bring special offers.</summary>
[Message]
public partial class SC_INIT_PACKAGEQUEST_DATA { public List<PackageQuestData> packageQuests; }

/// <summary>When the free gift of the daily offer was last taken.</summary>
[Message]
public partial class SC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME { public DateTime lastDailyFreeRewardTime; }

/// <summary>Points of the daily offer that were left over have been turned into their reward.</summary>
[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE
{
    public StuffData reward;
    public long spendPointAmount;
}

/// <summary>The next rewards for opened chests.</summary>
[Message]
public partial class SC_PUBMILEAGE_INIT { public List<MileageRewardData> nextRewards; }

/// <summary>How many chests were bought today.</summary>
[Message]
public partial class SC_PUB_CHEST_INFO { public List<PubChestInfo> infos; }

/// <summary>When each subscription began.</summary>
[Message]
public partial class SC_SUBSCRIBE_PACKAGE_ACHIEVE_TIME_DATA { public List<SubscribePackageAchieveTimeData> data; }

/// <summary>The running subscriptions.</summary>
[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DATA { public List<PackageSubscribeData> packageSubscribeData; }

/// <summary>A growth fund has changed.</summary>
[Message]
public partial class SC_UPDATE_GROWTH_FUND_DATA { public GrowthFundQuestData data; }
