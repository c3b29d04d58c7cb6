using NetworkMessage;

namespace Verdanth;

/// Where a troop stays.
public sealed class StayInfo
{
    /// 0 when it is on the map by itself.
    public long StayAt;

    public EBattleState StayAtBattleState;
    public DateTime LatestStayStartTime;

    public bool IsStay => StayAt != 0;

    /// Who has just come in may not leave at once.
    public bool CanMove => !IsStay || TimeUtil.Now > LatestStayStartTime + TroopManager.StayLeaveDelay;
}
