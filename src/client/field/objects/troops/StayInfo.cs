using NetworkMessage;

namespace Verdanth;

/// <summary>The place in which a troop stays, if any.</summary>
public sealed class StayInfo
{
    /// <summary>The id of the place; 0 when the troop is in none.</summary>
    public long StayAt;

    public EBattleState StayAtBattleState;
    public DateTime LatestStayStartTime;

    public bool IsStay => StayAt != 0;

    /// <summary>Whether the troop can be sent away. A troop that has just entered a place must wait a moment.</summary>
    public bool CanMove => !IsStay || TimeUtil.Now > LatestStayStartTime + TroopManager.Instance.StayLeaveDelay;
}
