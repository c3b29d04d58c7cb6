namespace NetworkMessage;

/// <summary>How a bonus is combined with the value that it changes.</summary>
public enum EBuffCalculateType
{
    None,
    Add,
    Multi,
    Ratio,
}

/// <summary>How the text of a stat's value is to be read.</summary>
public enum EStatValueType
{
    None,
    String,
    Value,
    Enum,
}

/// <summary>
/// Whether a stat applies only where it comes from, such as a commander's own troop, or to everything that the player has.
/// </summary>
public enum EStatRange
{
    Local,
    Global,
}

/// <summary>The unit in which a stat's value is shown.</summary>
public enum EStatUnit
{
    None,
    Number,
    Percent,
    Size,
    Time,
    String,
}

/// <summary>The sources of a stat.</summary>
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

/// <summary>What a stat's effect can be limited to.</summary>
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

/// <summary>Whether a stat is shown as an advantage or a disadvantage.</summary>
public enum EStatDisplayType
{
    None,
    Positive,
    Negative,
}

/// <summary>What a buff's duration depends on, such as a number of uses or a time.</summary>
public enum EBuffApplyType
{
    Number,
    Time,
    Force,
    Eternal,
}

/// <summary>The kinds of buff, which is a temporary bonus.</summary>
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

/// <summary>What must be true before a buff can start.</summary>
public enum EBuffConditionType
{
    Immediately,
    NoBuffId,
    NoBuffType,
}

/// <summary>What happens to an active buff when another one starts: it ends, or both are added up.</summary>
public enum EBuffDuplicateType
{
    Eliminate,
    Stack,
}

/// <summary>Effects that other players see on a city. Nothing uses these numbers: the effects' table rows have their own.</summary>
public enum EBuffEffectFlag
{
    None = -1,
    PeaceShield,
    KingdomTitle_K0,
    KingdomTitle_K1_01_OnOff,
    KingdomTitle_K1_02_OnOff,
}
