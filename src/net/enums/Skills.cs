namespace NetworkMessage;

public enum ESkillPropertyType
{
    Skill,
    AwakenSkill,
    AbilitySkill,
}

public enum EAttackType
{
    NormalAttack,
    CounterAttack,
    SkillAttack,
}

public enum ESkillType
{
    None,
    Active,
    Passive,
}

public enum ESkillRangeType
{
    Target,
    Circle,
    Sector120,
    Sector180,
}

public enum ESkillTargetType
{
    Me,
    Enemy,
    Ally,
}

public enum ESkillTargetOverrideType
{
    Me,
    Target,
}

public enum ESkillTargetConditionType
{
    TroopsType,
}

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
