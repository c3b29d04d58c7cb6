namespace Verdanth;

/// <summary>An object on the map in which troops can stay.</summary>
public interface IFieldObjectStayable : IFieldObject;

/// <summary>Finds the player's own troops in an object in which troops can stay, and asks the server about the object.</summary>
public static class FieldObjecStayableExtensions
{
    public static IEnumerable<FieldObjectTroop> GetStayMyTroops(this IFieldObjectStayable place)
    {
        var id = place.GetObjectId();
        return id == 0 ? [] : TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: false).Where(troop => troop.StayingInfo.StayAt == id);
    }

    /// <summary>
    /// False if the object takes only one troop from each player, and a troop of this player is already in it or on its way there.
    /// </summary>
    public static bool IsStayableStateOneTroopPerUser(this IFieldObjectStayable place) =>
        !AllianceUtil.IsOneTroopPerUserStation(place)
        || !place.GetStayMyTroops().Any() && !TroopManager.Instance.IsExistMyTroopMovingForFieldObject(place.GetObjectId());

    /// <summary>Whether the object belongs to an ally and would take a troop of the player.</summary>
    public static bool IsStayableState(this IFieldObjectStayable place) => place.IsAlly() && place.IsStayableStateOneTroopPerUser();

    /// <summary>Asks the server which troops stay in the object.</summary>
    public static Task<SC_FIELD_OBJECT_STATION_INFO?> RequestStationInfo(this IFieldObjectStayable place) =>
        NetworkManager.Instance.Send<SC_FIELD_OBJECT_STATION_INFO>(
            new CS_FIELD_OBJECT_STATION_INFO { objectId = place.GetObjectId() },
            waitForPrevPacketResponse: true
        );

    /// <summary>
    /// Whether the player's alliance may attack the object. Some buildings can only be attacked if the alliance's territory touches theirs,
    /// which the server checks. Always true for cities and gather points, and also if the server doesn't answer, so that the attack goes
    /// on.
    /// </summary>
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

    /// <summary>Returns a refusal when a rally is planned and another rally already has the object as its target.</summary>
    public static Refusal? GetRallyRefusal(this IFieldObjectStayable place, bool isRally) =>
        isRally && RallyManager.IsRallyTarget(place.GetObjectId()) ? new Refusal("FailedNotAlreadyRallyStart") : null;
}
