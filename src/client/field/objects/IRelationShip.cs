using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Something that belongs to somebody: the player, friends or others. The questions are in `RelationshipExtensions`.</summary>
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

    /// <summary>What the relationship depends on may have changed.</summary>
    Signal<IFieldObject> OnRelationShipChanged { get; }

    ERelationshipOnwerType GetOwnerType();

    /// <summary>With the stay check a place counts as belonging to those who stay in it.</summary>
    ERelationship GetRelationship(bool withStay = true);
}

public interface IObject
{
    long GetObjectId();
}

/// <summary>An object of the map, loaded or known only in short.</summary>
public interface IFieldObject : IObject, IRelationShip
{
    System.Numerics.Vector2 GetWorldPosition();
    EFieldObjectType GetObjectType();

    int GetLevel() => 1;

    /// <summary>Marching at it is an act of war, which costs the player the peace shield.</summary>
    bool IsWarFrenzyBuffRequired() => false;

    /// <summary>The name of its own sort within its kind, by which sizes and vision are looked up: a city's age, a pass's type.</summary>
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
