using NetworkMessage;

namespace Verdanth;

/// An object of the map that can hold troops.
public interface IFieldObjectStayable : IFieldObject;

/// The player's own troops in such a place.
public static class FieldObjecStayableExtensions
{
    public static IEnumerable<FieldObjectTroop> GetStayMyTroops(this IFieldObjectStayable place) =>
        place.GetObjectId() is var id && id == 0 ? [] : TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: false).Where(troop => troop.StayingInfo.StayAt == id);

    /// False when the place takes one troop of each player, and ours is there or on its way.
    public static bool IsStayableStateOneTroopPerUser(this IFieldObjectStayable place) =>
        !AllianceUtil.IsOneTroopPerUserStation(place) || !place.GetStayMyTroops().Any() && !TroopManager.Instance.IsExistMyTroopMovingForFieldObject(place.GetObjectId());

    /// A friend's place that would take a troop of ours.
    public static bool IsStayableState(this IFieldObjectStayable place) => place.IsAlly() && place.IsStayableStateOneTroopPerUser();

    /// Asks the server who stays there.
    public static Task<SC_FIELD_OBJECT_STATION_INFO?> RequestStationInfo(this IFieldObjectStayable place) =>
        NetworkManager.Instance.Send<SC_FIELD_OBJECT_STATION_INFO>(new CS_FIELD_OBJECT_STATION_INFO { objectId = place.GetObjectId() });
}
