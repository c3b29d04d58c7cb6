namespace NetworkMessage;

/// <summary>When the progress towards a special offer is reset.</summary>
public enum EPackageCRMAttainmentResetType
{
    Never,
    Immediately,
    PerDay,
}

/// <summary>The kinds of package in the shop.</summary>
public enum EPackageType
{
    GoodsItem,
    Subscription,
    Event,
}

/// <summary>How the start and end of a package's sale are given.</summary>
public enum EPackageTimeType
{
    None,
    DateTime,
    ServerTime,
    KvKServerTime,
}

/// <summary>What a page of the shop contains.</summary>
public enum EPageType
{
    Package,
    Event,
}

/// <summary>What the player needs before a package can be bought.</summary>
public enum EPackagePurchaseConditionType
{
    PreviousPackage,
    VipLevel,
}

/// <summary>The period for which the number of purchases of a package is limited.</summary>
public enum EPackagePurchaseLimitType
{
    None,
    PerCharacter,
    PerDay,
    PerMonth,
}

/// <summary>Whether the player can buy a package.</summary>
public enum EPackageState
{
    Available,
    Unavailable,
    Purchased,
}

/// <summary>What makes a page of the shop appear or disappear.</summary>
public enum EPageCondition
{
    None,
    PackageAvailable,
    PackagePurchased,
    PackageUnavailable,
}

/// <summary>What the player must achieve to get the conditional goods of a package.</summary>
public enum EPackageConditionType
{
    Building_Id_Level_Count,
    CommanderAwaken_Id,
}

/// <summary>The kinds of package that have a page of their own in the shop.</summary>
public enum ESpecialPackageType
{
    FirstPuchasePackage,
    SequenceQuest,
    GrowthFund,
}

/// <summary>The sequences of quests that have a page of their own in the shop.</summary>
public enum ESequenceQuestType
{
    GemQuest,
}

/// <summary>The two kinds of reward of a growth fund: free ones, and those for players who have bought it.</summary>
public enum EGrowthFundQuestRewardType
{
    Free,
    Premium,
}

/// <summary>What makes an event's page disappear from the shop.</summary>
public enum EEventPageCondition
{
    None,
    EventFinished,
}

/// <summary>The events that have a page of their own in the shop.</summary>
public enum EEventPageType
{
    EventPackageFirstPurchase,
}
