namespace NetworkMessage;

public enum EPackageCRMAttainmentResetType
{
    Never,
    Immediately,
    PerDay,
}

public enum EPackageType
{
    GoodsItem,
    Subscription,
    Event,
}

public enum EPackageTimeType
{
    None,
    DateTime,
    ServerTime,
    KvKServerTime,
}

public enum EPageType
{
    Package,
    Event,
}

public enum EPackagePurchaseConditionType
{
    PreviousPackage,
    VipLevel,
}

public enum EPackagePurchaseLimitType
{
    None,
    PerCharacter,
    PerDay,
    PerMonth,
}

public enum EPackageState
{
    Available,
    Unavailable,
    Purchased,
}

public enum EPageCondition
{
    None,
    PackageAvailable,
    PackagePurchased,
    PackageUnavailable,
}

public enum EPackageConditionType
{
    Building_Id_Level_Count,
    CommanderAwaken_Id,
}

public enum ESpecialPackageType
{
    FirstPuchasePackage,
    SequenceQuest,
    GrowthFund,
}

public enum ESequenceQuestType
{
    GemQuest,
}

public enum EGrowthFundQuestRewardType
{
    Free,
    Premium,
}

public enum EEventPageCondition
{
    None,
    EventFinished,
}

public enum EEventPageType
{
    EventPackageFirstPurchase,
}
