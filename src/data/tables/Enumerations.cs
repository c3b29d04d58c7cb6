/*
 * Defines the enumerations that type the columns of the tables. SheetReader matches a cell to a
 * member by name, ignoring case, and refuses numbers, so renaming a member breaks the sheets that
 * use it. The numbers follow the order of declaration from 0, so a member inserted in the middle
 * shifts those after it. The first member is also the default, which SheetReader returns when a
 * required column is missing or faulty.
 */
namespace DataCenter;

/// <summary>
/// These members are the keys of the AllianceBuildingType table, and alliance buildings refer to
/// them there. A member used by a building therefore needs a row in that table.
/// </summary>
public enum EAllianceBuildingType : short
{
    AllianceFort,
    AllianceFlag,
    AllianceFlagSvS,
}

public enum EAppearanceType : short
{
    Default,
    SingleMonster,
}

public enum EBuffEffectType : short
{
    MyActive,
    Kingdom,
    Buff,
    Debuff,
}

public enum EBuildingCategory : short
{
    None,
    Economy,
    Military,
    Interior,
}

public enum ECalculation : short
{
    Add,
    Minus,
    Multiply,
    Divide,
    Inverse,
    Negate,
}

public enum ECityActionCategory : short
{
    Explore,
    Train,
    Cure,
    Research,
    Build,
    Summon,
}

public enum ECityActionShortCutType : short
{
    None,
    StandBy,
    Complete,
    Locked,
}

public enum ECommanderSceneAnimationState : short
{
    None,
    Idle,
    Action,
    Acquire,
}

public enum EContentsKey : short
{
    LokiSanctuary,
    Decoration,
    CityActionList,
    Adventure,
    WorldVisit,
    GachaMileage,
    Dispatch,
}

/// <summary>
/// Shares the names Adventure and WorldVisit with EContentsKey, but not their numbers: Adventure is
/// 11 here and 3 there. Convert between the two by name, not by a cast.
/// </summary>
public enum EContentsType : short
{
    Commander,
    Deploy,
    Inventory,
    Quest,
    PackageStore,
    VIP,
    Event,
    Alliance,
    VillageNotice,
    SpeedPass,
    Chronicle,
    Adventure,
    Mail,
    WorldVisit,
    WeekAttendanceBook,
}

public enum ECrackType : short
{
    Crack1,
    Crack2,
    Crack3,
    Crack4,
    Crack5,
    Crack6,
    Crack7,
}

/// <summary>
/// The four sides have the numbers 0 to 3, the four corners 4 to 7.
/// </summary>
public enum EDirection : short
{
    Left,
    Right,
    Top,
    Bottom,
    LeftTop,
    RightTop,
    LeftBottom,
    RightBottom,
}

public enum EEventCategory : short
{
    Calender,
    Hot,
    Regular,
    /// <summary>
    /// Stands last, with the number 3, so the default of this type is Calender and not None.
    /// </summary>
    None,
}

public enum EExpressionValueType : short
{
    Constant,
    Stat,
    ExternalParam,
}

public enum EFieldSearchType : short
{
    Barbarian,
    Plantation,
    Woodland,
    StoneMine,
    GoldVein,
}

public enum EFormatType : short
{
    Digit3,
    Digit4,
}

public enum EFormationUnit : short
{
    SecondaryCommander,
    BannerMan,
    Infantry,
    Cavalry,
    Archery,
    Siege,
    Common,
    HugeMonster,
    SingleMonster,
    RaidBoss,
}

public enum EHighlightEffectType : short
{
    Spawn,
    Despawn,
}

/// <summary>The zoom levels of the field camera, the closest first.</summary>
public enum ELevelOfDetail : short
{
    /// <summary>
    /// Has the number 0, so a member's number is one less than the number in its name: LOD12 is 11.
    /// </summary>
    LOD1,
    LOD2,
    LOD3,
    LOD4,
    LOD5,
    LOD6,
    LOD7,
    LOD8,
    LOD9,
    LOD10,
    LOD11,
    LOD12,
}

public enum ELokiSanctuaryType : short
{
    LokiSanctuary,
}

public enum ENormalStoreCategory : short
{
    Resource,
    Accelerate,
    Buff,
    Etc,
}

public enum EPassType : short
{
    Pass1,
    Pass2,
    Pass3,
    Pass4,
    Pass5,
    Pass6,
    Pass7,
}

/// <summary>
/// Runs from the poorest, 0, to the richest, 5, so comparing two members compares wealth as long as
/// this order is kept.
/// </summary>
public enum EResourceWealthy : short
{
    VeryPoor,
    Poor,
    Normal,
    Good,
    Plenty,
    VeryPlenty,
}

public enum ESVSStartSceneButtonPositionType : short
{
    List1,
    List2,
}

public enum ESceneSoundPlayType : short
{
    Normal,
    Default,
    Commander,
}

public enum ESkillEffectDirection : short
{
    None,
    ToMe,
    ToEnemy,
}

public enum ESkillEffectLocation : short
{
    Me,
    Enemy,
}

public enum EStatCalcArg : short
{
    Arg0,
    Arg1,
    Arg2,
    Arg3,
    Arg4,
    Arg5,
}

public enum ETempleBuffCategory : short
{
    Economic,
    Military,
    OrganizeTroop,
}

public enum EToastDuplicateType : short
{
    /// <summary>
    /// An ordinary member with the number 0, not a missing value.
    /// </summary>
    Null,
    DeleteOld,
    IgnoreNew,
}

public enum EToastPosition : short
{
    Highest,
    TopHigh,
    TopMid,
    TopLow,
    Center,
}

public enum EToastSize : short
{
    Large,
    Middle,
    Small,
    Custom,
}

public enum ETutorialConditionType : short
{
    PopupId,
    ToastId,
    CommanderGrade,
    BuildingType,
    BuildingLevel,
    IsUnderConstruction,
    FieldObjectType,
    GatherObjectType,
    MemorialState,
    AllianceBuildingType,
    BeforeChapterOpen,
    IsTemporaryBuilding,
}

public enum ETutorialNpcPosition : short
{
    L,
    R,
}

public enum ETutorialTextPosition : short
{
    TC,
    C,
    LC,
    LL,
    LR,
}

public enum ETutorialTriggerType : short
{
    UIOpen,
    GuideMission,
    ConditionalForce,
}

public enum EUIStateByPackage : short
{
    Hide,
    Show,
    Dim,
}

public enum EUIType : short
{
    NONE,
    UIPopup,
    UILayerPopup,
    UIScene,
    UIToast,
    UITooltip,
}

public enum EUnitPrioritySet : short
{
    Normal,
    Gather,
    Npc,
    City,
    UserTroop,
    RallyTroop,
    AllianceBuilding,
}
