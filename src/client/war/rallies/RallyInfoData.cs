using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>One rally that concerns the player's alliance.</summary>
public sealed class RallyInfoData(long objectId, CitySummary leaderCity, FieldObjectSummaryBase target) : ICameraFocusable
{
    /// <summary>That of its troop on the map.</summary>
    public long ObjectId => objectId;
    public CitySummary LeaderCity => leaderCity;
    public FieldObjectSummaryBase Target => target;

    public ERallyStateType State { get; set; }
    public long MaxSoldierAmount { get; set; }
    public long CurSoldierAmount { get; set; }

    /// <summary>When it sets out or arrives; null while that is not known.</summary>
    public DateTime? StateEndTime { get; set; }

    public bool IsLeader => leaderCity.IsMine();

    public long GetObjectId() => objectId;

    /// <summary>It does not aim at something of the player's alliance.</summary>
    public bool IsAllyRally => !target.IsMineOrAlly();

    public Vector2 GetWorldPosition() =>
        FieldObjectContextManager.Instance.GetTroop(objectId) is { IsStay: false } troop
            ? troop.GetWorldPosition()
            : leaderCity.GetWorldPosition();
}
