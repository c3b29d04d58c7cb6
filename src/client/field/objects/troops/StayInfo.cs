using NetworkMessage;

namespace Verdanth;

/// <summary>Where a troop stays.</summary>
public sealed class StayInfo
{
    /// <summary>0 when it is on the map by itself.</summary>
    public long StayAt;

    public EBattleState StayAtBattleState;
    public DateTime LatestStayStartTime;

    public bool IsStay => StayAt != 0;

    /// <summary>Who has just come in may not leave at once.</summary>
    public bool CanMove => !IsStay || TimeUtil.Now > LatestStayStartTime + TroopManager.Instance.StayLeaveDelay;
}
