namespace NetworkMessage;

/// <summary>The source of a skill.</summary>
public enum ESkillPropertyType
{
    Skill,
    AwakenSkill,
    AbilitySkill,
}

/// <summary>The kinds of attack in a fight.</summary>
public enum EAttackType
{
    NormalAttack,
    CounterAttack,
    SkillAttack,
}

/// <summary>Whether a skill must be started or always has its effect.</summary>
public enum ESkillType
{
    None,
    Active,
    Passive,
}

/// <summary>The shape of the area in which a skill has its effect. The numbers are angles in degrees.</summary>
public enum ESkillRangeType
{
    Target,
    Circle,
    Sector120,
    Sector180,
}

/// <summary>Who gets a skill's effect.</summary>
public enum ESkillTargetType
{
    Me,
    Enemy,
    Ally,
}

/// <summary>The receiver of a single effect where it differs from the skill's own: the skill's user (`Me`) or the skill's target.</summary>
public enum ESkillTargetOverrideType
{
    Me,
    Target,
}

/// <summary>The conditions that a skill's target must meet.</summary>
public enum ESkillTargetConditionType
{
    TroopsType,
}

/// <summary>The events that can start a skill's effect. The numbers differ from those of `ESkillTriggerType`.</summary>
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

/// <summary>Another list of the events that start a skill's effect. The numbers differ from those of `ESkillEventType`.</summary>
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

/// <summary>The conditions that must be met before a skill has its effect.</summary>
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

/// <summary>The kinds of effect that a skill can have.</summary>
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

/// <summary>The groups of skill effects.</summary>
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
