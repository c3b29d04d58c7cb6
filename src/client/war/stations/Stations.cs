using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What the windows about stationed troops share: who is listed in which order, and how the list is fetched.</summary>
public static class Stations
{
    // The server may not know the way of a troop yet that has only just set out. It is asked so often, a second apart.
    private const int Tries = 5;

    /// <summary>The living soldiers of these troops.</summary>
    public static long CountSoldiers(IEnumerable<StationTroopData> troops) =>
        troops.SelectMany(static troop => troop.soldierData).Sum(static group => group.state == ESoldierState.Alive ? group.amount : 0);

    public static TimeSpan GetTimeLeft(StationTroopData troop) =>
        FieldObjectTimeUtil.GetEstimatedArrivalTime(troop.moveData, troop.position);

    /// <summary>Those who stay, the longest first, then those who come, the next first. The troop of `firstId` stands before all.</summary>
    public static List<(StationTroopData Troop, bool IsMarching)> List(
        StationData station,
        long firstId,
        Func<StationTroopData, bool> isListed
    )
    {
        var staying = station
            .stayTroops.Where(isListed)
            .OrderByDescending(troop => troop.objectId == firstId)
            .ThenBy(static troop => troop.stayStartTime)
            .ThenByDescending(static troop => troop.characterName);
        var coming = station.followTroops.Where(isListed).OrderBy(GetTimeLeft).ThenByDescending(static troop => troop.characterName);
        return [.. staying.Select(static troop => (troop, false)), .. coming.Select(static troop => (troop, true))];
    }

    /// <summary>Who is at a place and who comes. Null without an answer, and when the place has left the map.</summary>
    public static async Task<StationData?> Fetch(FieldObjectStayableBase place, CancellationToken token)
    {
        var station = await place.GetStation().WaitAsync(token);
        for (var tries = 1; tries < Tries && station?.followTroops.Any(static troop => troop.moveData.path.Count == 0) == true; tries++)
        {
            await Wait.RealSeconds(1, token);
            station = await place.GetStation().WaitAsync(token);
        }
        return station;
    }

    /// <summary>A window about an object of the map goes when the object does.</summary>
    public static void CloseWith(this UIBase window, FieldObjectCommon one, Lifetime until) =>
        FieldObjectContextManager.Instance.OnDestroying.Listen(
            until,
            gone =>
            {
                if (gone == one)
                    window.Close();
            }
        );
}
