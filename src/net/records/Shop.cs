namespace NetworkMessage;

[Record]
public partial class PubChestInfo
{
    public EChestType type;
    public int todayBuyCount;
    public DateTime lastBuyTime;
}

[Record]
public partial class VipGoodsPurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseTime;
}

[Record]
public partial class PackagePageData
{
    public int templateId;
    public List<PackagePurchaseData> purchaseList;
}

[Record(Copy = CopyKind.Clone)]
public partial class PackagePurchaseData
{
    public int templateId;
    public int purchaseAmount;
    public DateTime lastPurchaseDate;
}

[Record(Copy = CopyKind.Clone)]
public partial class PackageSubscribeData
{
    public int templateId;
    public DateTime startDate;
    public DateTime endDate;
    public int accumulate;
}

[Record]
public partial class SubscribePackageAchieveTimeData
{
    public int packageTemplateId;
    public DateTime achieveTime;
}

[Record]
public partial class SubscribePackageDailyRewardData
{
    public int pakcageTemplateId;
    public DateTime achieveTime;
    public DateTime lastRewardedTime;
}

[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopData
{
    public int templateId;
    [Copied(FieldCopy.Shared)] public List<SpecialShopGoods> specialShopGoods;
}

[Record(Copy = CopyKind.Clone)]
public partial class SpecialShopGoods
{
    public int goodsIndex;
    public bool isSoldout;
    public int indexId;
}
