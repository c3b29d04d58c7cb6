namespace NetworkMessage;

public enum EBattleFloatingCategory : byte
{
    NormalAttack,
    Skill,
    Heal,
    Buff,
    Debuff,
    PincerAttack,
    Shield,
    Etc,
}

public enum EBattleState : byte
{
    Idle,
    Battle,
    DeathMove,
}

public enum EBattleServerState
{
    NotInBattle,
    Idle,
    BattleStateEnumBegin,
    BattleStand,
    BattleChase,
    BattleRetreat,
    BattleApproach,
    BattleStateEnumEnd,
    Death,
}

public enum EAttackDirection
{
    MeToOpponent,
    OpponentToMe,
}

public enum EBattleResult
{
    None,
    Win,
    Lose,
    Draw,
}

public enum EBattleReportVersion
{
    Default,
    SinceM31,
    SinceM34,
}

public enum EAICommandType
{
    ReturnPosition,
    Wander,
    CounterAttack,
    UseSkillChangeTarget,
    TopPriority,
    FirstAttack,
    ResetTargetOnLocalBattleEnd,
    KeepBattleTarget,
    FirstAttackKeepAttackTarget,
    FirstAttackKeepAttackTargetOnlyAdventure,
}
