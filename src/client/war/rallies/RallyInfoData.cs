using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>One rally that concerns the player's alliance.</summary>
public sealed class RallyInfoData(long objectId, CitySummary leaderCity, FieldObjectSummaryBase target)
{
    /// <summary>That of its troop on the map.</summary>
    public long ObjectId => objectId;
    public CitySummary LeaderCity => leaderCity;
    public FieldObjectSummaryBase Target => target;

    /// <summary>It does not aim at something of the player's alliance.</summary>
    public bool IsAllyRally => !target.IsMineOrAlly();

    public Vector2 GetWorldPosition() =>
        FieldObjectContextManager.Instance.GetTroop(objectId) is { IsStay: false } troop ? troop.GetWorldPosition() : leaderCity.GetWorldPosition();
}
