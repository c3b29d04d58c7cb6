namespace NetworkMessage;

/// <summary>The device or system on which the client runs.</summary>
public enum EDeviceType
{
    IOS = 1,
    Android,
    Windows,
    XBox,
    PlayStation,
    Nintendo,
    MacOSX,
    Linux,
    Unknown,
}

/// <summary>The languages of the game's texts. `id` and `idr` are both Indonesian.</summary>
public enum ELanguageType
{
    any,
    en,
    ko,
    ru,
    de,
    fr,
    tk,
    tp,
    tr,
    th,
    id,
    idr = 10,
    es,
    pt,
    it,
    ms,
    zhs,
    zht,
    Count,
}

/// <summary>The languages of mails from the game's operators. The numbers differ from those of `ELanguageType`.</summary>
public enum EMultiLanguageType
{
    English,
    Korean,
    Russian,
    German,
    Franch,
    Latin,
    BrazilianPore,
    Turkish,
    Italian,
    Indonesian,
    Thai,
    Japanese,
    TraditionalChinese,
    SimplifiedChinese,
    Malaysian,
}

/// <summary>What a login at the platform has done with the account.</summary>
public enum EPlatformSyncCaseType
{
    BWPLoginResultTypeLogin,
    BWPLoginResultTypeLink,
    BWPLoginResultTypeChange,
}

/// <summary>The kind of account with which the player has logged in. `Local` is an account on this computer.</summary>
public enum EPlatformSyncType
{
    None = -1,
    Guest,
    Local,
}

/// <summary>The notices that the device shows while the game is closed.</summary>
public enum EPushMessageType
{
    PrivateChat,
    CityScoutWarning,
    TroopScoutWarning,
    RallyScoutWarning,
    CityAttackWarning,
    TroopAttackWarning,
    RallyAttackWarning,
    RallyStart,
    TroopReturn,
    UnitTrainingComplete,
    BuildingUpgradeComplete,
    ResearchComplete,
    DispatchComplete,
    VIPDailyReward,
    VIPDailyReward_1,
    VIPDailyReward_2,
    VIPDailyReward_3,
    VIPDailyReward_4,
    VIPDailyReward_5,
    VIPDailyReward_6,
    VIPDailyReward_7,
    VIPDailyReward_8,
    Count,
}

/// <summary>The reasons for which an account can be restricted.</summary>
public enum EAccountPunishmentType
{
    AbnormalGameUse = 1,
    AbuseOpenMarket,
    AbuseGameSystem,
    OperationalPolicyViolation,
    TemporaryRestrictions,
    Secession,
    AdminProcess,
}

/// <summary>The offers whose paid rewards a package can unlock.</summary>
public enum EPremiumRegisterType
{
    GrowthFundPremium,
    BattlePassPremium,
}

/// <summary>How many players a server has, compared with its limit.</summary>
public enum EServerSaturationState
{
    Normal,
    Crowded,
    Full,
}

/// <summary>Whether a world is a single kingdom, or the one in which kingdoms fight each other.</summary>
public enum EWorldType
{
    Kingdom,
    SvS,
}

/// <summary>What a civilization is recommended for to beginners.</summary>
public enum ERecommendType
{
    Building,
    Training,
    Research,
}

/// <summary>What interrupts the introduction to the game: a new start, or a skip.</summary>
public enum ETutorialForcedType
{
    Reset,
    Skip,
}

/// <summary>By what a stage of the chronicle names the objects that it opens on the map, such as their level.</summary>
public enum EContentsUnlockType
{
    Level,
    TemplateId,
    FieldObjectType,
    PartOpenedToFullOpenStep,
}

/// <summary>Comparisons in the game's tables. `GE` means greater or equal, `LE` less or equal.</summary>
public enum ECompareOperator
{
    Equal,
    GE,
    LE,
}

/// <summary>When a number of points is reset.</summary>
public enum EResetType
{
    None,
    Daily,
    Weekly,
    Monthly,
    Event,
    Max,
}

/// <summary>Why the number of the player's soldiers has changed.</summary>
public enum EUpdateReasonType
{
    Init,
    SoldierTraining,
    TroopMake,
    TroopRemove,
    Battle,
    SoldierCure,
}
