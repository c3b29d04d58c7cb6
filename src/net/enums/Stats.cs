namespace NetworkMessage;

/// How a bonus is added up.
public enum EBuffCalculateType
{
    None,
    Add,
    Multi,
    Ratio,
}

/// How a stat's text is read.
public enum EStatValueType
{
    None,
    String,
    Value,
    Enum,
}

/// How far a commander's stat reaches.
public enum EStatRange
{
    Local,
    Global,
}

/// How a stat's value is shown.
public enum EStatUnit
{
    None,
    Number,
    Percent,
    Size,
    Time,
    String,
}

/// What gives a stat.
public enum EStatReason : byte
{
    None,
    All,
    Building,
    Commander,
    Academy,
    Item,
    Research,
    CommanderSkill,
    CommanderAbility,
    Blessing,
    SkillFunction,
    AllianceObject,
    Vip,
    OccupationBuilding,
    AllianceResearch,
    CivilizationStat,
    AllianceGeneral,
    WarFrenzy,
    KingdomTitle,
    MemorialBuff,
    Max,
}

/// What a stat is limited to.
public enum EStatTargetType
{
    None,
    Currency,
    UnitCategory,
    Soldier,
    GatherObject,
    Infantry,
    Cavalry,
    Archery,
    Siege,
    Point,
    FieldObjectType,
    CivilizationId,
    AllianceCurrency,
    AllianceBuilding,
    MonsterNest_Normal,
}

/// Whether a stat is shown as a gain or a loss.
public enum EStatDisplayType
{
    None,
    Positive,
    Negative,
}

/// How long a buff lasts.
public enum EBuffApplyType
{
    Number,
    Time,
    Force,
    Eternal,
}

/// What a buff does.
public enum EBuffType
{
    TrainingUp,
    TroopsUp,
    ProductionUp_Food,
    ProductionUp_Wood,
    ProductionUp_Stone,
    ProductionUp_Gold,
    GatherSpeed,
    SpecUp,
    PeaceShield,
    WarFrenzy,
    KingdomTitle,
}

/// When a buff can be used.
public enum EBuffConditionType
{
    Immediately,
    NoBuffId,
    NoBuffType,
}

/// What happens to a buff that is already there.
public enum EBuffDuplicateType
{
    Eliminate,
    Stack,
}

/// Effects that others see, by their bit.
public enum EBuffEffectFlag
{
    None = -1,
    PeaceShield,
    KingdomTitle_K0,
    KingdomTitle_K1_01_OnOff,
    KingdomTitle_K1_02_OnOff,
}
