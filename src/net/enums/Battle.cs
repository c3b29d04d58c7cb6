namespace NetworkMessage;

/// <summary>The kinds of text that rise over a fight.</summary>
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

/// <summary>What the client is told of an object's fight: none, a fight, or the way home after a defeat.</summary>
public enum EBattleState : byte
{
    Idle,
    Battle,
    DeathMove,
}

/// <summary>Whether an object fights, and how it moves in the fight. `EBattleState` tells the client less.</summary>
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

/// <summary>Which side has attacked in a battle report.</summary>
public enum EAttackDirection
{
    MeToOpponent,
    OpponentToMe,
}

/// <summary>The result of a fight.</summary>
public enum EBattleResult
{
    None,
    Win,
    Lose,
    Draw,
}

/// <summary>The formats of battle reports.</summary>
public enum EBattleReportVersion
{
    Default,
    SinceM31,
    SinceM34,
}

/// <summary>How the game controls monsters.</summary>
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
