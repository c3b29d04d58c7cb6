namespace NetworkMessage;

/// Words that rise over a fight.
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

/// Whether an object fights, as the client shows it.
public enum EBattleState : byte
{
    Idle,
    Battle,
    DeathMove,
}

/// Whether an object fights, in the finer steps of the server.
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

/// Who struck.
public enum EAttackDirection
{
    MeToOpponent,
    OpponentToMe,
}

/// How a fight ended.
public enum EBattleResult
{
    None,
    Win,
    Lose,
    Draw,
}

/// How a battle report is laid out.
public enum EBattleReportVersion
{
    Default,
    SinceM31,
    SinceM34,
}

/// What an enemy does on its own.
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
