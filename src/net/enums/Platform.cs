namespace NetworkMessage;

/// <summary>What the client runs on.</summary>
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

/// <summary>The languages of the game's texts. "id" and "idr" are the same one.</summary>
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

/// <summary>The languages of mails from the makers. Their numbers differ from ELanguageType.</summary>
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

/// <summary>What a sign-in did to the account.</summary>
public enum EPlatformSyncCaseType
{
    BWPLoginResultTypeLogin,
    BWPLoginResultTypeLink,
    BWPLoginResultTypeChange,
}

/// <summary>Who signed the player in. There is only the local stand-in.</summary>
public enum EPlatformSyncType
{
    None = -1,
    Guest,
    Local,
}

/// <summary>Notices that the device shows while the game is closed.</summary>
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

/// <summary>Why an account is restricted.</summary>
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

/// <summary>What can have a paid half.</summary>
public enum EPremiumRegisterType
{
    GrowthFundPremium,
    BattlePassPremium,
}

/// <summary>How full a server is.</summary>
public enum EServerSaturationState
{
    Normal,
    Crowded,
    Full,
}

/// <summary>A kingdom of its own, or the world where kingdoms fight each other.</summary>
public enum EWorldType
{
    Kingdom,
    SvS,
}

/// <summary>What the game recommends to do next.</summary>
public enum ERecommendType
{
    Building,
    Training,
    Research,
}

/// <summary>How the introduction is left.</summary>
public enum ETutorialForcedType
{
    Reset,
    Skip,
}

/// <summary>What opens a part of the game.</summary>
public enum EContentsUnlockType
{
    Level,
    TemplateId,
    FieldObjectType,
    PartOpenedToFullOpenStep,
}

/// <summary>GE is at least, LE at most.</summary>
public enum ECompareOperator
{
    Equal,
    GE,
    LE,
}

/// <summary>When a counter begins anew.</summary>
public enum EResetType
{
    None,
    Daily,
    Weekly,
    Monthly,
    Event,
    Max,
}

/// <summary>Why the player's soldiers changed.</summary>
public enum EUpdateReasonType
{
    Init,
    SoldierTraining,
    TroopMake,
    TroopRemove,
    Battle,
    SoldierCure,
}
