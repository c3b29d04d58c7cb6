namespace NetworkMessage;

/// Takes the free gift of the daily offer.
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_DAILY_FREE_REWARD
{
    public EResultCS result;
    public DateTime lastDailyFreeRewardTime;
}

/// Asks for the state of the daily offer's page.
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_ENTER_PAGE))]
public partial class CS_PACKAGE_DAILY_GOD_ENTER_PAGE;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_ENTER_PAGE
{
    public EResultCS result;
    public int currentGodIndex;
    public DateTime lastDailyFreeRewardTime;
}

/// Takes what the points of the daily offer give.
[Message(Reply = typeof(SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD))]
public partial class CS_PACKAGE_DAILY_GOD_MILEAGE_REWARD;

[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD { public EResultCS result; }

/// Asks how often packages were bought.
[Message(Reply = typeof(SC_PACKAGE_PURCHASE_DATA))]
public partial class CS_PACKAGE_PURCHASE_DATA { public List<int> templateIds; }

[Message]
public partial class SC_PACKAGE_PURCHASE_DATA { public List<PackagePurchaseData> purchaseDataList; }

/// Asks for the shop's pages and what was bought there.
[Message(Reply = typeof(SC_PACKAGE_STORE_DATA))]
public partial class CS_PACKAGE_STORE_DATA;

[Message]
public partial class SC_PACKAGE_STORE_DATA { public List<PackagePageData> pageDataList; }

/// Hands over what was paid for in the platform's store.
[Message(Reply = typeof(SC_PACKAGE_STORE_PURCHASE))]
public partial class CS_PACKAGE_STORE_PURCHASE
{
    public int templateId;
    /// The store's proof of payment.
    [Secret] public string stampToken;
    public string productId;
    public string eventId;
}

/// How often the package was bought by now.
[Message]
public partial class SC_PACKAGE_STORE_PURCHASE
{
    public EResultCS result;
    public PackagePurchaseData purchaseData;
}

/// Takes the reward for many opened chests.
[Message(Reply = typeof(SC_PUBMILEAGE_REWARD))]
public partial class CS_PUBMILEAGE_REWARD { public EPointType pointType; }

[Message]
public partial class SC_PUBMILEAGE_REWARD
{
    public EResultCS result;
    public List<MileageRewardData> nextRewards;
}

/// Opens chests in the pub.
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
    /// What the chests gave on top, for the number opened so far.
    public List<StuffData> mileageStuffs;
}

/// Takes a step's reward of a growth fund.
[Message(Reply = typeof(SC_RECEIVE_GROWTH_FUND_REWARD))]
public partial class CS_RECEIVE_GROWTH_FUND_REWARD
{
    public EGrowthFundQuestRewardType rewardType;
    public int packageTId;
    public int questTId;
}

[Message]
public partial class SC_RECEIVE_GROWTH_FUND_REWARD { public EResultCS result; }

/// Takes today's share of a subscription.
[Message(Reply = typeof(SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD))]
public partial class CS_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD { public int packageTemplateId; }

[Message]
public partial class SC_RECIEVE_SUBSCRIBE_PACKAGE_DAILY_REWARD
{
    public EResultCS result;
    public List<StuffData> rewards;
}

/// Gives the travelling merchants new goods.
[Message(Reply = typeof(SC_SPECIAL_SHOP_FULL_LIST))]
public partial class CS_SPECIAL_FULL_LIST_BY_RESET;

/// The goods of the travelling merchants.
[Message]
public partial class SC_SPECIAL_SHOP_FULL_LIST
{
    public List<SpecialShopData> specialShopDatas;
    public int resetCount;
    public DateTime startTime;
}

/// Buys from a travelling merchant.
[Message(Reply = typeof(SC_SPECIAL_SHOP_PURCHASE))]
public partial class CS_SPECIAL_SHOP_PURCHASE
{
    public int templateId;
    public int goodsIndex;
    public int indexId;
}

[Message]
public partial class SC_SPECIAL_SHOP_PURCHASE { public EResultCS result; }

/// Buys goods into the inventory.
[Message(Reply = typeof(SC_STORE_BUY))]
public partial class CS_STORE_BUY
{
    public EStoreType storeType;
    public int templateId;
    public int count;
}

[Message]
public partial class SC_STORE_BUY { public EResultCS result; }

/// Asks which subscriptions still give something today.
[Message(Reply = typeof(SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA))]
public partial class CS_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA;

[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DAILY_REWARD_DATA { public List<SubscribePackageDailyRewardData> data; }

/// Buys in the VIP store.
[Message(Reply = typeof(SC_VIP_STORE_PURCHASE))]
public partial class CS_VIP_STORE_PURCHASE
{
    public int templateId;
    public int amount;
}

[Message]
public partial class SC_VIP_STORE_PURCHASE { public EResultCS result; }

/// Asks how often each VIP article was bought.
[Message(Reply = typeof(SC_VIP_STORE_PURCHASE_FULL_DATA))]
public partial class CS_VIP_STORE_PURCHASE_FULL_DATA;

[Message]
public partial class SC_VIP_STORE_PURCHASE_FULL_DATA { public List<VipGoodsPurchaseData> purchaseDataList; }

/// Steps of growth funds have moved.
[Message]
public partial class SC_CHANGE_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> updateAttainData; }

/// The gift for the first purchase follows.
[Message]
public partial class SC_FIRSTPURCHASE_REWARD_START;

/// The player's growth funds.
[Message]
public partial class SC_INIT_GROWTH_FUND_DATA { public List<GrowthFundQuestData> initData; }

/// How far the steps of the growth funds are.
[Message]
public partial class SC_INIT_GROWTH_FUND_QUEST_ATTAIN { public List<GrowthFundQuestAttainData> initAttainData; }

/// The tasks that bring special offers.
[Message]
public partial class SC_INIT_PACKAGEQUEST_DATA { public List<PackageQuestData> packageQuests; }

/// When the free gift of the daily offer was last taken.
[Message]
public partial class SC_PACKAGE_DAILY_GOD_LAST_DAILY_FREE_REWARD_TIME { public DateTime lastDailyFreeRewardTime; }

/// Points of the daily offer that were left over have been turned into their reward.
[Message]
public partial class SC_PACKAGE_DAILY_GOD_MILEAGE_REWARD_FORCE
{
    public StuffData reward;
    public long spendPointAmount;
}

/// The next rewards for opened chests.
[Message]
public partial class SC_PUBMILEAGE_INIT { public List<MileageRewardData> nextRewards; }

/// How many chests were bought today.
[Message]
public partial class SC_PUB_CHEST_INFO { public List<PubChestInfo> infos; }

/// When each subscription began.
[Message]
public partial class SC_SUBSCRIBE_PACKAGE_ACHIEVE_TIME_DATA { public List<SubscribePackageAchieveTimeData> data; }

/// The running subscriptions.
[Message]
public partial class SC_SUBSCRIBE_PACKAGE_DATA { public List<PackageSubscribeData> packageSubscribeData; }

/// A growth fund has changed.
[Message]
public partial class SC_UPDATE_GROWTH_FUND_DATA { public GrowthFundQuestData data; }
