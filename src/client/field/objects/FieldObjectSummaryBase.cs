using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// An object of the map that the client knows only in short, from a message: too far away to be loaded. Newer words of the server make a new one.
public abstract class FieldObjectSummaryBase(FieldObjectSummaryData data, EFieldObjectType type) : IFieldObject, ICameraFocusable
{
    /// Never raised: a summary does not change.
    public Signal<IFieldObject> OnRelationShipChanged { get; } = new();

    public int ServerId { get; } = data.serverId;
    public abstract string Name { get; }
    public abstract string NameWithAllianceInitial { get; }

    public long GetObjectId() => data.objectId;
    public EFieldObjectType GetObjectType() => type;

    /// Where it is by now, when it has come near enough to be loaded.
    public Vector2 GetWorldPosition() => FieldObjectContextManager.Instance.GetFieldObject(data.objectId)?.GetWorldPosition() ?? data.position;

    public IRelationShip.ERelationshipOnwerType GetOwnerType() => IRelationShip.ERelationshipOnwerType.FieldObjectSummaryBase;

    public ERelationship GetRelationship(bool withStay = true) =>
        CheckMine() ? ERelationship.Me
        : this is IHasAlliance { AllianceId: not 0 and var alliance } && FieldGame.Current.IsMyAlliance(alliance) ? ERelationship.Ally
        : GetDefaultRelationship();

    protected virtual bool CheckMine() => false;
    protected virtual ERelationship GetDefaultRelationship() => ERelationship.Opponent;

    /// Null for kinds that nobody has asked for in short.
    public static FieldObjectSummaryBase? Convert(FieldObjectSummaryData? data) => data is CitySummaryData city ? new CitySummary(city) : null;
}
