namespace Verdanth;

/// <summary>What the windows about stationed troops share: they fetch the troops at a place, and sort and count them.</summary>
public static class Stations
{
    // How often the server is asked for the troops at a place, a second apart, until it knows the paths of all. For a troop that has just
    // set out it may not know the path yet.
    private const int MaxTries = 5;

    /// <summary>Returns how many soldiers of these troops can still fight.</summary>
    public static long CountSoldiers(IEnumerable<StationTroopData> troops) =>
        troops.SelectMany(static troop => troop.soldierData).Sum(static group => group.state == ESoldierState.Alive ? group.amount : 0);

    public static TimeSpan GetTimeLeft(StationTroopData troop) =>
        FieldObjectTimeUtil.GetEstimatedArrivalTime(troop.moveData, troop.position);

    /// <summary>
    /// Returns the troops that stay, the longest first, and then those on their way, the next to arrive first. The troop with `firstId`
    /// comes before all others that stay.
    /// </summary>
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

    /// <summary>
    /// Fetches the troops that stay at a place or are on their way to it. Returns null when the server doesn't answer, or the place has
    /// left the map.
    /// </summary>
    public static async Task<StationData?> Fetch(FieldObjectStayableBase place, CancellationToken token)
    {
        var station = await place.GetStation().WaitAsync(token);
        for (var tries = 1; tries < MaxTries && station?.followTroops.Any(static troop => troop.moveData.path.Count == 0) == true; tries++)
        {
            await Wait.RealSeconds(1, token);
            station = await place.GetStation().WaitAsync(token);
        }
        return station;
    }

    /// <summary>Closes the window when the map object that it is about disappears.</summary>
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
