namespace NetworkMessage;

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

public enum EPlatformSyncCaseType
{
    BWPLoginResultTypeLogin,
    BWPLoginResultTypeLink,
    BWPLoginResultTypeChange,
}

public enum EPlatformSyncType
{
    None = -1,
    Guest,
    Local,
}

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

public enum EPremiumRegisterType
{
    GrowthFundPremium,
    BattlePassPremium,
}

public enum EServerSaturationState
{
    Normal,
    Crowded,
    Full,
}

public enum EWorldType
{
    Kingdom,
    SvS,
}

public enum ERecommendType
{
    Building,
    Training,
    Research,
}

public enum ETutorialForcedType
{
    Reset,
    Skip,
}

public enum EContentsUnlockType
{
    Level,
    TemplateId,
    FieldObjectType,
    PartOpenedToFullOpenStep,
}

public enum ECompareOperator
{
    Equal,
    GE,
    LE,
}

public enum EResetType
{
    None,
    Daily,
    Weekly,
    Monthly,
    Event,
    Max,
}

public enum EUpdateReasonType
{
    Init,
    SoldierTraining,
    TroopMake,
    TroopRemove,
    Battle,
    SoldierCure,
}
