namespace Verdanth;

/// <summary>The object in which a troop stays, such as a city or a gather point.</summary>
public sealed class StayInfo
{
    /// <summary>The id of the object in which the troop stays; 0 when it stays in none.</summary>
    public long StayAt;

    public EBattleState StayAtBattleState;
    public DateTime LatestStayStartTime;

    public bool IsStay => StayAt != 0;

    /// <summary>
    /// Whether the troop can be sent away. A troop that has just entered another object, such as a city, must wait a moment.
    /// </summary>
    public bool CanMove => !IsStay || TimeUtil.Now > LatestStayStartTime + TroopManager.Instance.StayLeaveDelay;
}
