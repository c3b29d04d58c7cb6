namespace NetworkMessage;

/// <summary>How many chests of a kind were bought today.</summary>
[Record]
public partial class PubChestInfo
{
    public EChestType type;
    public int todayBuyCount;
    public DateTime lastBuyTime;
}

/// <summary>How often a VIP article was bought.</summary>
[Record]
public partial class VipGoodsPurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseTime;
}

/// <summary>What was bought on a page of the shop.</summary>
[Record]
public partial class PackagePageData
{
    public int templateId;
    public List<PackagePurchaseData> purchaseList;
}

/// <summary>How often a package was bought.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class PackagePurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseDate;
}

/// <summary>A running subscription.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class PackageSubscribeData
{
    public int templateId;
    public DateTime startDate;
    public DateTime endDate;
    public int accumulate;
}

/// <summary>When a subscription was bought.</summary>
[Record]
public partial class SubscribePackageAchieveTimeData
{
    public int packageTemplateId;
    public DateTime achieveTime;
}

/// <summary>When a subscription last gave something.</summary>
[Record]
public partial class SubscribePackageDailyRewardData
{
    public int pakcageTemplateId;
    public DateTime achieveTime;
    public DateTime lastRewardedTime;
}

/// <summary>A travelling merchant.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopData
{
    public int templateId;
    [Copied(FieldCopy.Shared)] public List<SpecialShopGoods> specialShopGoods;
}

/// <summary>An article of a merchant.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopGoods
{
    public int goodsIndex;
    public bool isSoldout;
    /// <summary>What a purchase calls it.</summary>
    public int indexId;
}
