namespace Verdanth;

/// <summary>
/// Tells to whom an object belongs when only its id is known. For an object that the client doesn't have, the relationship is `None` and
/// every yes-or-no method returns false.
/// </summary>
public static class RelationshipHelper
{
    public static ERelationship GetRelationship(IRelationShip? one) => one?.GetRelationship() ?? ERelationship.None;

    /// <summary>
    /// Returns the relationship by which an object is coloured. Monsters always look like enemies, and so do other players' troops that
    /// march at the player or an ally.
    /// </summary>
    public static ERelationship GetShownRelationship(IRelationShip? one) =>
        one is FieldObjectCommon { IsMonster: true } or IFieldObjectMonsterNest || one is FieldObjectTroop troop && IsMarchingAtOurs(troop)
            ? ERelationship.Enemy
            : GetRelationship(one);

    private static bool IsMarchingAtOurs(FieldObjectTroop troop) =>
        troop.CurrentTroopState is not (TroopState.Defeating or TroopState.ReturningHome)
        && troop.IsOpponent()
        && (IsTargetingMine(troop) || IsTargetingMyAlliance(troop));

    /// <summary>
    /// Whether a troop with this relationship has a name, an icon, a ring on the ground and a line along its march at the camera's current
    /// distance. When the camera is close to a city, only the player's own troops and enemies have these marks, since too many would hide
    /// the city.
    /// </summary>
    public static bool IsMarkedNow(ERelationship relationship) =>
        relationship is ERelationship.Me or ERelationship.Enemy
        || !CameraManager.IsCreated
        || !LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    public static bool IsMarkedNow(IRelationShip? one) => IsMarkedNow(GetRelationship(one));

    public static ERelationship GetRelationship(long objectId) => GetRelationship(Find(objectId));

    [Listed]
    public static bool IsNone(long objectId) => Find(objectId)?.IsNone() ?? false;

    public static bool IsMine(long objectId) => Find(objectId)?.IsMine() ?? false;

    public static bool IsAlly(long objectId) => Find(objectId)?.IsAlly() ?? false;

    [Listed]
    public static bool IsMineOrAlly(long objectId) => Find(objectId)?.IsMineOrAlly() ?? false;

    [Listed]
    public static bool IsOpponent(long objectId) => Find(objectId)?.IsOpponent() ?? false;

    [Listed]
    public static bool IsSvSSameKingdomOpponent(long objectId) => Find(objectId)?.IsSvSSameKingdomOpponent() ?? false;

    [Listed]
    public static bool IsEnemy(long objectId) => Find(objectId)?.IsEnemy() ?? false;

    [Listed]
    public static bool IsOpponentOrEnemy(long objectId) => Find(objectId)?.IsOpponentOrEnemy() ?? false;

    public static bool IsTargetingMine(FieldObjectTroop troop) => IsMine(troop.MoveTargetObjectId);

    public static bool IsTargetingMyAlliance(FieldObjectTroop troop) => IsAlly(troop.MoveTargetObjectId);

    private static FieldObjectCommon? Find(long objectId) => FieldObjectContextManager.Instance.GetFieldObject(objectId);
}
