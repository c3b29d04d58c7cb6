namespace NetworkMessage;

/// Where a skill comes from.
public enum ESkillPropertyType
{
    Skill,
    AwakenSkill,
    AbilitySkill,
}

/// What an attack is.
public enum EAttackType
{
    NormalAttack,
    CounterAttack,
    SkillAttack,
}

/// Whether a skill is used or always works.
public enum ESkillType
{
    None,
    Active,
    Passive,
}

/// The shape that a skill covers.
public enum ESkillRangeType
{
    Target,
    Circle,
    Sector120,
    Sector180,
}

/// Whom a skill is meant for.
public enum ESkillTargetType
{
    Me,
    Enemy,
    Ally,
}

/// Whom a part of a skill is meant for instead.
public enum ESkillTargetOverrideType
{
    Me,
    Target,
}

/// What a skill's target must be.
public enum ESkillTargetConditionType
{
    TroopsType,
}

/// What a skill listens to. ESkillTriggerType counts differently.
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

/// What sets a skill off. ESkillEventType counts differently.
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

/// What a skill checks first.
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

/// What one part of a skill does.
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

/// What such a part counts as.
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
