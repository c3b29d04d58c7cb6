namespace Verdanth;

/// <summary>
/// Something that belongs to the player, an ally, somebody else or nobody. `RelationshipExtensions` has a method for each case.
/// </summary>
public interface IRelationShip
{
    public enum ERelationshipOnwerType
    {
        FieldObjectCommmon,
        FieldObjectBase,
        FilterViewCommon,
        FilterMapBase,
        FieldObjectSummaryBase,
        RallyInfoData,
    }

    /// <summary>Raised when the result of `GetRelationship` may have changed.</summary>
    Signal<IFieldObject> OnRelationShipChanged { get; }

    [Listed]
    ERelationshipOnwerType GetOwnerType();

    /// <summary>
    /// Returns whether the object belongs to the player, an ally, somebody else or nobody. If `withStay` is true, a gather point counts as
    /// belonging to the owner of the troop that gathers there.
    /// </summary>
    ERelationship GetRelationship(bool withStay = true);
}

public interface IObject
{
    long GetObjectId();
}

/// <summary>
/// An object on the map: either the full object, or a summary with a few facts if the object is too far away to be loaded.
/// </summary>
public interface IFieldObject : IObject, IRelationShip
{
    System.Numerics.Vector2 GetWorldPosition();
    EFieldObjectType GetObjectType();

    int GetLevel() => 1;

    /// <summary>Whether a march against the object ends the player's peace shield.</summary>
    bool IsWarFrenzyBuffRequired() => false;

    /// <summary>
    /// The name of the object's sub-type, such as a city's age or a pass's type; null for kinds without any. Sizes and vision are looked up
    /// by it.
    /// </summary>
    string? GetSubTypeString() => null;
}

public interface IHasAlliance
{
    long AllianceId { get; }
    string AllianceInitial { get; }
}

public static class RelationshipExtensions
{
    public static bool IsNone(this IRelationShip one, bool withStay = true) => one.GetRelationship(withStay) == ERelationship.None;

    public static bool IsMine(this IRelationShip one, bool withStay = true) => one.GetRelationship(withStay) == ERelationship.Me;

    public static bool IsAlly(this IRelationShip one, bool withStay = true) => one.GetRelationship(withStay) == ERelationship.Ally;

    public static bool IsMineOrAlly(this IRelationShip one, bool withStay = true) =>
        one.GetRelationship(withStay) is ERelationship.Me or ERelationship.Ally;

    public static bool IsEnemy(this IRelationShip one, bool withStay = true) => one.GetRelationship(withStay) == ERelationship.Enemy;

    public static bool IsSvSSameKingdomOpponent(this IRelationShip one, bool withStay = true) =>
        one.GetRelationship(withStay) == ERelationship.SvSSameKingdomOpponent;

    public static bool IsOpponent(this IRelationShip one, bool withStay = true) =>
        one.GetRelationship(withStay) is ERelationship.Opponent or ERelationship.SvSSameKingdomOpponent;

    public static bool IsOpponentOrEnemy(this IRelationShip one, bool withStay = true) =>
        one.GetRelationship(withStay) >= ERelationship.Opponent;
}
