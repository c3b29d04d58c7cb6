namespace NetworkMessage;

public enum EBuffCalculateType
{
    None,
    Add,
    Multi,
    Ratio,
}

public enum EStatValueType
{
    None,
    String,
    Value,
    Enum,
}

public enum EStatRange
{
    Local,
    Global,
}

public enum EStatUnit
{
    None,
    Number,
    Percent,
    Size,
    Time,
    String,
}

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

public enum EStatDisplayType
{
    None,
    Positive,
    Negative,
}

public enum EBuffApplyType
{
    Number,
    Time,
    Force,
    Eternal,
}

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

public enum EBuffConditionType
{
    Immediately,
    NoBuffId,
    NoBuffType,
}

public enum EBuffDuplicateType
{
    Eliminate,
    Stack,
}

public enum EBuffEffectFlag
{
    None = -1,
    PeaceShield,
    KingdomTitle_K0,
    KingdomTitle_K1_01_OnOff,
    KingdomTitle_K1_02_OnOff,
}
