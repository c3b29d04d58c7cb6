namespace NetworkMessage;

/// <summary>Takes the free daily gift on the shop's page of god packages.</summary>
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD
{
    public EResultCS result;
    public DateTime lastDailyFreeRewardTime;
}

/// <summary>Asks for the state of the shop's page of god packages, which change each day.</summary>
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_ENTER_PAGE))]
public partial class CS_PACKAGE_DAILY_GOD_ENTER_PAGE;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_ENTER_PAGE
{
    public EResultCS result;
    public int currentGodIndex;
    public DateTime lastDailyFreeRewardTime;
}

/// <summary>Exchanges the points that come with god packages for their reward.</summary>
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_MILEAGE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD { public EResultCS result; }

/// <summary>Asks how often the player has bought the given packages.</summary>
[Message(Reply = typeof(SC_PACKAGE_PURCHASE_DATA))]
public partial class CS_PACKAGE_PURCHASE_DATA { public List<int> templateIds; }

[Message]
public partial class SC_PACKAGE_PURCHASE_DATA { public List<PackagePurchaseData> purchaseDataList; }

/// <summary>Asks for the shop's pages and how often the player has bought their packages.</summary>
[Message(Reply = typeof(SC_PACKAGE_STORE_DATA))]
public partial class CS_PACKAGE_STORE_DATA;

[Message]
public partial class SC_PACKAGE_STORE_DATA { public List<PackagePageData> pageDataList; }

/// <summary>Asks the server for a package that the player has paid for in the platform's store.</summary>
[Message(Reply = typeof(SC_PACKAGE_STORE_PURCHASE))]
public partial class CS_PACKAGE_STORE_PURCHASE
{
    public int templateId;
    /// <summary>The store's proof of payment.</summary>
    [Secret] public string stampToken;
    public string productId;
    public string eventId;
}

/// <summary>Tells how often the player has now bought the package.</summary>
[Message]
public partial class SC_PACKAGE_STORE_PURCHASE
{
    public EResultCS result;
    public PackagePurchaseData purchaseData;
}

/// <summary>Takes the reward for a number of chests opened in the pub.</summary>
[Message(Reply = typeof(SC_PUBMILEAGE_REWARD))]
public partial class CS_PUBMILEAGE_REWARD { public EPointType pointType; }

[Message]
public partial class SC_PUBMILEAGE_REWARD
{
    public EResultCS result;
    public List<MileageRewardData> nextRewards;
}

/// <summary>Buys and opens chests in the pub.</summary>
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
    /// <summary>The extra rewards for the number of chests that the player has opened.</summary>
    public List<StuffData> mileageStuffs;
}

/// <summary>Takes the reward of a quest in a growth fund, a package that pays out as the player advances.</summary>
[Message(Reply = typeof(SC_RECEIVE_GROWTH_FUND_REWARD))]
public partial class CS_RECEIVE_GROWTH_FUND_REWARD
{
    public EGrowthFundQuestRewardType rewardType;
    public int packageTId;
    public int questTId;
}

[Message]
public partial class SC_RECEIVE_GROWTH_FUND_REWARD { public EResultCS result; }

/// <summary>Takes today's reward of a subscription.</summary>
[Message(Reply = typeof(SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD))]
public partial class CS_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD { public int packageTemplateId; }

[Message]
public partial class SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD
{
    public EResultCS result;
    public List<StuffData> rewards;
}

/// <summary>Replaces the goods of the travelling merchants with new ones.</summary>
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

/// <summary>Buys goods from a travelling merchant.</summary>
[Message(Reply = typeof(SC_SPECIAL_SHOP_PURCHASE))]
public partial class CS_SPECIAL_SHOP_PURCHASE
{
    public int templateId;
    public int goodsIndex;
    public int indexId;
}

[Message]
public partial class SC_SPECIAL_SHOP_PURCHASE { public EResultCS result; }

/// <summary>Buys items from a store. They go to the inventory.</summary>
[Message(Reply = typeof(SC_STORE_BUY))]
public partial class CS_STORE_BUY
{
    public EStoreType storeType;
    public int templateId;
    public int count;
}

[Message]
public partial class SC_STORE_BUY { public EResultCS result; }

/// <summary>Asks when the player last took the daily reward of each subscription.</summary>
[Message(Reply = typeof(SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA))]
public partial class CS_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA;

[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA { public List<SubscribePackageDailyRewardData> data; }

/// <summary>Buys goods from the VIP store.</summary>
[Message(Reply = typeof(SC_VIP_STORE_PURCHASE))]
public partial class CS_VIP_STORE_PURCHASE
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_VIP_STORE_PURCHASE { public EResultCS result; }

/// <summary>Asks how often the player has bought each of the VIP store's goods this week.</summary>
[Message(Reply = typeof(SC_VIP_STORE_PURCHASE_FULL_DATA))]
public partial class CS_VIP_STORE_PURCHASE_FULL_DATA;

[Message]
public partial class SC_VIP_STORE_PURCHASE_FULL_DATA { public List<VipGoodsPurchaseData> purchaseDataList; }

/// <summary>The progress of quests in growth funds has changed.</summary>
[Message]
public partial class SC_CHANGE_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> updateAttainData; }

/// <summary>The rewards for the player's first purchase are about to be sent.</summary>
[Message]
public partial class SC_FIRSTPURCHASE_REWARD_START;

/// <summary>For each growth fund, the rewards that the player has taken, and whether the paid ones are unlocked.</summary>
[Message]
public partial class SC_INIT_GROWTH_FUND_DATA { public List<GrowthFundQuestData> initData; }

/// <summary>The progress of all quests in growth funds.</summary>
[Message]
public partial class SC_INIT_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> initAttainData; }

/// <summary>The progress of all quests that unlock special offers.</summary>
[Message]
public partial class SC_INIT_PACKAGEQUEST_DATA { public List<PackageQuestData> packageQuests; }

/// <summary>When the player last took the free daily gift on the shop's page of god packages.</summary>
[Message]
public partial class SC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME { public DateTime lastDailyFreeRewardTime; }

/// <summary>The server has exchanged the points that were left from earlier god packages for their reward.</summary>
[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE
{
    public StuffData reward;
    public long spendPointAmount;
}

/// <summary>The next rewards for the number of chests opened in the pub.</summary>
[Message]
public partial class SC_PUBMILEAGE_INIT { public List<MileageRewardData> nextRewards; }

/// <summary>How many chests the player has opened for free in the pub today, and when the last one was.</summary>
[Message]
public partial class SC_PUB_CHEST_INFO { public List<PubChestInfo> infos; }

/// <summary>When the player bought each subscription.</summary>
[Message]
public partial class SC_SUBSCRIBE_PACKAGE_ACHIEVE_TIME_DATA { public List<SubscribePackageAchieveTimeData> data; }

/// <summary>The player's subscriptions with their times. Some may have ended.</summary>
[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DATA { public List<PackageSubscribeData> packageSubscribeData; }

/// <summary>One of the player's growth funds has changed.</summary>
[Message]
public partial class SC_UPDATE_GROWTH_FUND_DATA { public GrowthFundQuestData data; }
