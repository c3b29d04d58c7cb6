namespace NetworkMessage;

/// When the count for a special offer begins anew.
public enum EPackageCRMAttainmentResetType
{
    Never,
    Immediately,
    PerDay,
}

/// What a package of the shop is.
public enum EPackageType
{
    GoodsItem,
    Subscription,
    Event,
}

/// How the time of a sale is given.
public enum EPackageTimeType
{
    None,
    DateTime,
    ServerTime,
    KvKServerTime,
}

/// What a page of the shop shows.
public enum EPageType
{
    Package,
    Event,
}

/// What must be true before a package can be bought.
public enum EPackagePurchaseConditionType
{
    PreviousPackage,
    VipLevel,
}

/// In which time a package can be bought only so often.
public enum EPackagePurchaseLimitType
{
    None,
    PerCharacter,
    PerDay,
    PerMonth,
}

/// Whether a package can be bought.
public enum EPackageState
{
    Available,
    Unavailable,
    Purchased,
}

/// When a page of the shop opens or closes.
public enum EPageCondition
{
    None,
    PackageAvailable,
    PackagePurchased,
    PackageUnavailable,
}

/// What brings a special offer.
public enum EPackageConditionType
{
    Building_Id_Level_Count,
    CommanderAwaken_Id,
}

/// Packages with a page of their own.
public enum ESpecialPackageType
{
    FirstPuchasePackage,
    SequenceQuest,
    GrowthFund,
}

/// Rows of quests with a page of their own.
public enum ESequenceQuestType
{
    GemQuest,
}

/// The two halves of a growth fund.
public enum EGrowthFundQuestRewardType
{
    Free,
    Premium,
}

/// When an event's page closes.
public enum EEventPageCondition
{
    None,
    EventFinished,
}

/// Events with a page of their own.
public enum EEventPageType
{
    EventPackageFirstPurchase,
}
