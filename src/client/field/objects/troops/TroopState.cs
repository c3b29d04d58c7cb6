namespace Verdanth;

/// <summary>What a troop does. The player reads a text for each state.</summary>
public enum TroopState
{
    Initialized = -1,
    Moving,
    Attacking,
    Holding,
    Staying,

    /// <summary>The troop was beaten and is on its way home.</summary>
    Defeating,
    ReturningHome,
    Gathering,
}

/// <summary>Whether a troop's figures stand or move, and where they look: in their last direction, or at their target.</summary>
public enum ETroopTransformState
{
    Stop_LookAt_Last,
    Stop_LookAt_Target,
    Move_LookAt_Last,
    Move_LookAt_Target,

    /// <summary>The troop moves in its formation while it fights, and its figures look at the enemy.</summary>
    Move_LookAt_Target_w_Interp,
}
