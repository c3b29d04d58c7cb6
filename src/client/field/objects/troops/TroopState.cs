namespace Verdanth;

/// <summary>What a troop does, as the player reads it.</summary>
public enum TroopState
{
    Initialized = -1,
    Moving,
    Attacking,
    Holding,
    Staying,

    /// <summary>Beaten, on the way home.</summary>
    Defeating,
    ReturningHome,
    Gathering,
}

/// <summary>How a troop's figures stand or go, and where they look.</summary>
public enum ETroopTransformState
{
    Stop_LookAt_Last,
    Stop_LookAt_Target,
    Move_LookAt_Last,
    Move_LookAt_Target,

    /// <summary>Between the fight and the way.</summary>
    Move_LookAt_Target_w_Interp,
}
