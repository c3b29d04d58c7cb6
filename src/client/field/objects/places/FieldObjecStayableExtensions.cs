using NetworkMessage;

namespace Verdanth;

/// <summary>An object of the map that can hold troops.</summary>
public interface IFieldObjectStayable : IFieldObject;

/// <summary>The player's own troops in such a place.</summary>
public static class FieldObjecStayableExtensions
{
    public static IEnumerable<FieldObjectTroop> GetStayMyTroops(this IFieldObjectStayable place)
    {
        var id = place.GetObjectId();
        return id == 0 ? [] : TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: false).Where(troop => troop.StayingInfo.StayAt == id);
    }

    /// <summary>False when the place takes one troop of each player, and ours is there or on its way.</summary>
    public static bool IsStayableStateOneTroopPerUser(this IFieldObjectStayable place) =>
        !AllianceUtil.IsOneTroopPerUserStation(place)
        || !place.GetStayMyTroops().Any() && !TroopManager.Instance.IsExistMyTroopMovingForFieldObject(place.GetObjectId());

    /// <summary>A friend's place that would take a troop of ours.</summary>
    public static bool IsStayableState(this IFieldObjectStayable place) => place.IsAlly() && place.IsStayableStateOneTroopPerUser();

    /// <summary>Asks the server who stays there.</summary>
    public static Task<SC_FIELD_OBJECT_STATION_INFO?> RequestStationInfo(this IFieldObjectStayable place) =>
        NetworkManager.Instance.Send<SC_FIELD_OBJECT_STATION_INFO>(
            new CS_FIELD_OBJECT_STATION_INFO { objectId = place.GetObjectId() },
            waitForPrevPacketResponse: true
        );

    /// <summary>Buildings of alliances can only be attacked from the alliance's own land. Without an answer the attack goes on.</summary>
    public static async Task<bool> IsTerritoryConnected(this IFieldObjectStayable place)
    {
        if (place is not (IOccupiedBuilding or IFieldObjectAllianceBuilding))
            return true;
        var answer = await NetworkManager.Instance.Send<SC_ALLIANCE_TERRITORY_CHECK>(
            new CS_ALLIANCE_TERRITORY_CHECK { targetObjectId = place.GetObjectId() },
            waitForPrevPacketResponse: true
        );
        return answer is null or { result: EResultCS.Success };
    }

    /// <summary>One rally at a time aims at a place.</summary>
    public static Refusal? GetRallyRefusal(this IFieldObjectStayable place, bool isRally) =>
        isRally && RallyManager.IsRallyTarget(place.GetObjectId()) ? new Refusal("FailedNotAlreadyRallyStart") : null;
}
