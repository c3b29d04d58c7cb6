namespace Verdanth;

/// What a troop does, as the player reads it.
public enum TroopState
{
    Initialized = -1,
    Moving,
    Attacking,
    Holding,
    Staying,
    /// Beaten, on the way home.
    Defeating,
    ReturningHome,
    Gathering,
}

/// How a troop's figures stand or go, and where they look.
public enum ETroopTransformState
{
    Stop_LookAt_Last,
    Stop_LookAt_Target,
    Move_LookAt_Last,
    Move_LookAt_Target,
    /// Between the fight and the way.
    Move_LookAt_Target_w_Interp,
}
