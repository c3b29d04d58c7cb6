namespace NetworkMessage;

/// <summary>Words that rise over a fight.</summary>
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

/// <summary>Whether an object fights, as the client shows it.</summary>
public enum EBattleState : byte
{
    Idle,
    Battle,
    DeathMove,
}

/// <summary>Whether an object fights, in the finer steps of the server.</summary>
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

/// <summary>Who struck.</summary>
public enum EAttackDirection
{
    MeToOpponent,
    OpponentToMe,
}

/// <summary>How a fight ended.</summary>
public enum EBattleResult
{
    None,
    Win,
    Lose,
    Draw,
}

/// <summary>How a battle report is laid out.</summary>
public enum EBattleReportVersion
{
    Default,
    SinceM31,
    SinceM34,
}

/// <summary>What an enemy does on its own.</summary>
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
