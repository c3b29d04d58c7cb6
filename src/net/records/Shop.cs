namespace NetworkMessage;

/// <summary>How many chests of one kind the player has bought in the pub today.</summary>
[Record]
public partial class PubChestInfo
{
    public EChestType type;
    public int todayBuyCount;
    public DateTime lastBuyTime;
}

/// <summary>How often the player has bought one of the VIP store's goods.</summary>
[Record]
public partial class VipGoodsPurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseTime;
}

/// <summary>The packages that the player has bought on one page of the shop.</summary>
[Record]
public partial class PackagePageData
{
    public int templateId;
    public List<PackagePurchaseData> purchaseList;
}

/// <summary>How often the player has bought a package.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class PackagePurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseDate;
}

/// <summary>A subscription that the player has, and its time.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class PackageSubscribeData
{
    public int templateId;
    public DateTime startDate;
    public DateTime endDate;
    public int accumulate;
}

/// <summary>When the player has bought a subscription.</summary>
[Record]
public partial class SubscribePackageAchieveTimeData
{
    public int packageTemplateId;
    public DateTime achieveTime;
}

/// <summary>When the player has last taken a subscription's daily reward.</summary>
[Record]
public partial class SubscribePackageDailyRewardData
{
    public int pakcageTemplateId;
    public DateTime achieveTime;
    public DateTime lastRewardedTime;
}

/// <summary>A travelling merchant's goods.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopData
{
    public int templateId;
    [Copied(FieldCopy.Shared)] public List<SpecialShopGoods> specialShopGoods;
}

/// <summary>One of a travelling merchant's goods.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopGoods
{
    public int goodsIndex;
    public bool isSoldout;
    /// <summary>The number by which `CS_SPECIAL_SHOP_PURCHASE` names these goods.</summary>
    public int indexId;
}
