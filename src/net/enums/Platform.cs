namespace NetworkMessage;

/// What the client runs on.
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

/// The languages of the game's texts. "id" and "idr" are the same one.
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

/// The languages of mails from the makers. Their numbers differ from ELanguageType.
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

/// What a sign-in did to the account.
public enum EPlatformSyncCaseType
{
    BWPLoginResultTypeLogin,
    BWPLoginResultTypeLink,
    BWPLoginResultTypeChange,
}

/// Who signed the player in. There is only the local stand-in.
public enum EPlatformSyncType
{
    None = -1,
    Guest,
    Local,
}

/// Notices that the device shows while the game is closed.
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

/// Why an account is restricted.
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

/// What can have a paid half.
public enum EPremiumRegisterType
{
    GrowthFundPremium,
    BattlePassPremium,
}

/// How full a server is.
public enum EServerSaturationState
{
    Normal,
    Crowded,
    Full,
}

/// A kingdom of its own, or the world where kingdoms fight each other.
public enum EWorldType
{
    Kingdom,
    SvS,
}

/// What the game recommends to do next.
public enum ERecommendType
{
    Building,
    Training,
    Research,
}

/// How the introduction is left.
public enum ETutorialForcedType
{
    Reset,
    Skip,
}

/// What opens a part of the game.
public enum EContentsUnlockType
{
    Level,
    TemplateId,
    FieldObjectType,
    PartOpenedToFullOpenStep,
}

/// GE is at least, LE at most.
public enum ECompareOperator
{
    Equal,
    GE,
    LE,
}

/// When a counter begins anew.
public enum EResetType
{
    None,
    Daily,
    Weekly,
    Monthly,
    Event,
    Max,
}

/// Why the player's soldiers changed.
public enum EUpdateReasonType
{
    Init,
    SoldierTraining,
    TroopMake,
    TroopRemove,
    Battle,
    SoldierCure,
}
