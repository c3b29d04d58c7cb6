using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>Where the march list sends troops, and what for. `Object` is null for open ground; `Station` tells who stays there already.</summary>
public sealed record MarchTarget(Vector2 Position, IFieldObject? Object, ETargetType Type, StationData? Station)
{
    public long ObjectId { get; } = Object?.GetObjectId() ?? 0;

    /// <summary>Whose it was when the player chose it.</summary>
    public ERelationship Relationship { get; } = RelationshipHelper.GetRelationship(Object);

    /// <summary>From the player's city to the destination.</summary>
    public required List<Vector2> Way { get; init; }

    /// <summary>Its object has left the map, and may stand for another by now.</summary>
    public bool IsGone => Object is FieldObjectCommon loaded && !loaded.IsStill(ObjectId);

    /// <summary>Troops go on while the list is open.</summary>
    public Vector2 PresentPosition => Object is null || IsGone ? Position : Object.GetWorldPosition();

    /// <summary>Null when there is none against the target, and for other kinds of marches.</summary>
    public RallyInfoData? RallyToJoin =>
        Type == ETargetType.RallyJoin ? RallyManager.Instance.GetRallyInfoFromTargetObjectId(ObjectId) : null;

    /// <summary>Where the troops go: those who join a rally, to where it gathers.</summary>
    public Vector2 Destination => RallyToJoin?.GetWorldPosition() ?? PresentPosition;

    /// <summary>Runs the order, after the player has agreed to War Frenzy where the target asks for it.</summary>
    public void AskWarFrenzy(Action order)
    {
        if (BuffManager.Instance.NeedActiveWarFrenzyBuff(ObjectId))
            BuffManager.Instance.ActiveWarFrenzy(order);
        else
            order();
    }
}
