namespace NetworkMessage;

/// <summary>How a bonus is added up.</summary>
public enum EBuffCalculateType
{
    None,
    Add,
    Multi,
    Ratio,
}

/// <summary>How a stat's text is read.</summary>
public enum EStatValueType
{
    None,
    String,
    Value,
    Enum,
}

/// <summary>How far a commander's stat reaches.</summary>
public enum EStatRange
{
    Local,
    Global,
}

/// <summary>How a stat's value is shown.</summary>
public enum EStatUnit
{
    None,
    Number,
    Percent,
    Size,
    Time,
    String,
}

/// <summary>What gives a stat.</summary>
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

/// <summary>What a stat is limited to.</summary>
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

/// <summary>Whether a stat is shown as a gain or a loss.</summary>
public enum EStatDisplayType
{
    None,
    Positive,
    Negative,
}

/// <summary>How long a buff lasts.</summary>
public enum EBuffApplyType
{
    Number,
    Time,
    Force,
    Eternal,
}

/// <summary>What a buff does.</summary>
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

/// <summary>When a buff can be used.</summary>
public enum EBuffConditionType
{
    Immediately,
    NoBuffId,
    NoBuffType,
}

/// <summary>What happens to a buff that is already there.</summary>
public enum EBuffDuplicateType
{
    Eliminate,
    Stack,
}

/// <summary>Effects that others see, by their bit.</summary>
public enum EBuffEffectFlag
{
    None = -1,
    PeaceShield,
    KingdomTitle_K0,
    KingdomTitle_K1_01_OnOff,
    KingdomTitle_K1_02_OnOff,
}
