using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Whose an object is, for those who know only its id. What the client does not know is nobody's, and no question about it is answered with
/// yes.
/// </summary>
public static class RelationshipHelper
{
    public static ERelationship GetRelationship(IRelationShip? one) => one?.GetRelationship() ?? ERelationship.None;

    /// <summary>
    /// In whose colours it is shown: monsters are everybody's enemies, even while they fight nobody, and so is a stranger on his way to one of ours.
    /// </summary>
    public static ERelationship GetShownRelationship(IRelationShip? one) =>
        one is FieldObjectCommon { IsMonster: true } or IFieldObjectMonsterNest || one is FieldObjectTroop troop && ComesForOurs(troop)
            ? ERelationship.Enemy
            : GetRelationship(one);

    private static bool ComesForOurs(FieldObjectTroop troop) =>
        troop.CurrentTroopState is not (TroopState.Defeating or TroopState.ReturningHome)
        && troop.IsOpponent()
        && (IsTargetingMine(troop) || IsTargetingMyAlliance(troop));

    /// <summary>
    /// Names, lines and grounds of marches belong to the map. In the view of a city only the player's own and foes have them: the others
    /// would be stray marks on its meadows.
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
