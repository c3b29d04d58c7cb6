namespace NetworkMessage;

/// How many chests of a kind were bought today.
[Record]
public partial class PubChestInfo
{
    public EChestType type;
    public int todayBuyCount;
    public DateTime lastBuyTime;
}

/// How often a VIP article was bought.
[Record]
public partial class VipGoodsPurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseTime;
}

/// What was bought on a page of the shop.
[Record]
public partial class PackagePageData
{
    public int templateId;
    public List<PackagePurchaseData> purchaseList;
}

/// How often a package was bought.
[Record(Copy = CopyKind.Clone)]
public partial class PackagePurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseDate;
}

/// A running subscription.
[Record(Copy = CopyKind.Clone)]
public partial class PackageSubscribeData
{
    public int templateId;
    public DateTime startDate;
    public DateTime endDate;
    public int accumulate;
}

/// When a subscription was bought.
[Record]
public partial class SubscribePackageAchieveTimeData
{
    public int packageTemplateId;
    public DateTime achieveTime;
}

/// When a subscription last gave something.
[Record]
public partial class SubscribePackageDailyRewardData
{
    public int pakcageTemplateId;
    public DateTime achieveTime;
    public DateTime lastRewardedTime;
}

/// A travelling merchant.
[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopData
{
    public int templateId;
    [Copied(FieldCopy.Shared)] public List<SpecialShopGoods> specialShopGoods;
}

/// An article of a merchant.
[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopGoods
{
    public int goodsIndex;
    public bool isSoldout;
    /// What a purchase calls it.
    public int indexId;
}
