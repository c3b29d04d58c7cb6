namespace NetworkMessage;

/// <summary>Where a skill comes from.</summary>
public enum ESkillPropertyType
{
    Skill,
    AwakenSkill,
    AbilitySkill,
}

/// <summary>What an attack is.</summary>
public enum EAttackType
{
    NormalAttack,
    CounterAttack,
    SkillAttack,
}

/// <summary>Whether a skill is used or always works.</summary>
public enum ESkillType
{
    None,
    Active,
    Passive,
}

/// <summary>The shape that a skill covers.</summary>
public enum ESkillRangeType
{
    Target,
    Circle,
    Sector120,
    Sector180,
}

/// <summary>Whom a skill is meant for.</summary>
public enum ESkillTargetType
{
    Me,
    Enemy,
    Ally,
}

/// <summary>Whom a part of a skill is meant for instead.</summary>
public enum ESkillTargetOverrideType
{
    Me,
    Target,
}

/// <summary>What a skill's target must be.</summary>
public enum ESkillTargetConditionType
{
    TroopsType,
}

/// <summary>What a skill listens to. ESkillTriggerType counts differently.</summary>
public enum ESkillEventType
{
    Immediately,
    Deactivated,
    Periodic,
    TroopsUpdate,
    Troops_OnTerritory,
    Battle_Damage,
    Battle_UnderPincerAttack,
    Battle_ChangeState,
    Garrison,
    OnSpawnField,
    MoveCommand,
    Max,
}

/// <summary>What sets a skill off. ESkillEventType counts differently.</summary>
public enum ESkillTriggerType
{
    Immediately,
    Deactivated,
    Periodic,
    Attack_AttackType,
    UnderAttack,
    TroopsUpdate,
    Troops_ChangeBattleState,
    Troops_OnTerritory,
    Garrison_ObjectType,
    Battle_ElapsedTime,
    OnSpawnField,
    Battle_KillEnemy,
    CastSkill,
    MoveCommand,
    Garrison_ObjectGroup,
}

/// <summary>What a skill checks first.</summary>
public enum ESkillConditionType
{
    Troops_UnitCategory,
    Target_NPCType,
    Troops_MixUnitCategory,
    Target_ObjectType,
    Target_RoleType,
    Commander_Set,
    Troops_RemainUnitRatioOver,
    Troops_RemainUnitRatioUnder,
    Troops_OnTerritory,
    Troops_MoveTargetOnTerritory,
    Troops_OwnStat,
    Troops_NonOwnStat,
    Caster_UnitCategory,
    Target_RemainUnitRatioOver,
    Target_RemainUnitRatioUnder,
    Target_OnGarrison,
    Target_ObjectGroup,
    Troops_ObjectType,
    Troops_OnBattle,
    Troops_NotOnBattle,
    Troops_ObjectGroup,
}

/// <summary>What one part of a skill does.</summary>
public enum ESkillFunctionType
{
    None,
    InvokeFunction,
    DamageFactor,
    StatAdd,
    StatAdd_Toggle,
    StatAdd_Accumulate,
    Shield,
    Heal,
    RagePoint,
    Immune,
    SubtractStat,
}

/// <summary>What such a part counts as.</summary>
public enum ESkillFunctionTagType
{
    Etc,
    Buff_Attack,
    Buff_Defence,
    Buff_Health,
    Buff_MoveSpeed,
    Debuff_Attack,
    Debuff_Defence,
    Debuff_Health,
    Debuff_MoveSpeed,
    Count,
}
