namespace NetworkMessage;

/// <summary>When the count for a special offer begins anew.</summary>
public enum EPackageCRMAttainmentResetType
{
    Never,
    Immediately,
    PerDay,
}

/// <summary>What a package of the shop is.</summary>
public enum EPackageType
{
    GoodsItem,
    Subscription,
    Event,
}

/// <summary>How the time of a sale is given.</summary>
public enum EPackageTimeType
{
    None,
    DateTime,
    ServerTime,
    KvKServerTime,
}

/// <summary>What a page of the shop shows.</summary>
public enum EPageType
{
    Package,
    Event,
}

/// <summary>What must be true before a package can be bought.</summary>
public enum EPackagePurchaseConditionType
{
    PreviousPackage,
    VipLevel,
}

/// <summary>In which time a package can be bought only so often.</summary>
public enum EPackagePurchaseLimitType
{
    None,
    PerCharacter,
    PerDay,
    PerMonth,
}

/// <summary>Whether a package can be bought.</summary>
public enum EPackageState
{
    Available,
    Unavailable,
    Purchased,
}

/// <summary>When a page of the shop opens or closes.</summary>
public enum EPageCondition
{
    None,
    PackageAvailable,
    PackagePurchased,
    PackageUnavailable,
}

/// <summary>What brings a special offer.</summary>
public enum EPackageConditionType
{
    Building_Id_Level_Count,
    CommanderAwaken_Id,
}

/// <summary>Packages with a page of their own.</summary>
public enum ESpecialPackageType
{
    FirstPuchasePackage,
    SequenceQuest,
    GrowthFund,
}

/// <summary>Rows of quests with a page of their own.</summary>
public enum ESequenceQuestType
{
    GemQuest,
}

/// <summary>The two halves of a growth fund.</summary>
public enum EGrowthFundQuestRewardType
{
    Free,
    Premium,
}

/// <summary>When an event's page closes.</summary>
public enum EEventPageCondition
{
    None,
    EventFinished,
}

/// <summary>Events with a page of their own.</summary>
public enum EEventPageType
{
    EventPackageFirstPurchase,
}
