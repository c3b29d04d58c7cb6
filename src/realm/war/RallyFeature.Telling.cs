/*
 * Builds the rally messages and chooses who receives them. `Concerns` picks the players, and
 * `DescribeSide` picks which side's troops a player sees. `SetState` and `TellMembers` first
 * change the rally's record and then call `Tell`, so a list that `TellList` sends later agrees
 * with the update.
 */
using OBase.Network;

namespace Realm;

/// <summary>
/// Tells the players of both alliances about a rally: the attackers about its members, the defenders about the troops that hold the target.
/// </summary>
internal sealed partial class RallyFeature
{
    private void TellList(Player player) =>
        player.Send(
            new SC_RALLY_INFO_LIST
            {
                rallyInfos = [.. _rallies.Where(rally => Concerns(rally, player)).Select(rally => Describe(rally, player))],
            }
        );

    /// <summary>
    /// Setting the state that the rally already has does nothing, so `lastStateUpdateTime` keeps
    /// the moment of the real change and nobody is told twice.
    /// </summary>
    private void SetState(Rally rally, ERallyStateType state)
    {
        if (rally.Record.state == state)
            return;
        rally.Record.state = state;
        rally.Record.lastStateUpdateTime = Now;
        Tell(
            rally,
            _ => new SC_RALLY_UPDATE_STATE
            {
                rallyObjectId = rally.Id,
                stateType = state,
                lastStateUpdateTime = Now,
            }
        );
    }

    private void TellMembers(Rally rally)
    {
        // Keeps a digest of what is being told now, to compare with a later one.
        rally.ToldMembers = DigestMembers(rally);
        rally.Record.totalSoldierAmount = rally.Soldiers;
        Tell(
            rally,
            player => new SC_RALLY_UPDATE_TROOP
            {
                rallyObjectId = rally.Id,
                curSoldierAmount = rally.Soldiers,
                rallyParticipantData = DescribeSide(rally, player),
            }
        );
    }

    /// <summary>
    /// Combines counts, not the troops themselves. `HashCode` is seeded anew in each process, so
    /// the digest must not be saved or compared across restarts. Without a defending alliance the
    /// last two values are null.
    /// </summary>
    private int DigestMembers(Rally rally)
    {
        var defenders = rally.DefenderAllianceId == 0 ? null : DescribeDefenders(rally);
        return HashCode.Combine(
            rally.Soldiers,
            rally.Arrived.Count,
            rally.Following.Count,
            defenders?.stayTroops.Count,
            defenders?.followTroops.Count
        );
    }

    /// <summary>
    /// Calls `message` once for each recipient, because the content can depend on the player's
    /// alliance.
    /// </summary>
    private void Tell(Rally rally, Func<Player, INetworkSerializable> message)
    {
        foreach (var player in Realm.Players.Where(player => player.IsOnline && Concerns(rally, player)))
            player.Send(message(player));
    }

    private bool Concerns(Rally rally, Player player)
    {
        var city = Map.CityOf(player);
        // The test for 0 comes first because `DefenderAllianceId` is 0 for a target without an
        // alliance. Otherwise every player without an alliance would match such a rally.
        return city.allianceId != 0
            && (city.allianceId == rally.Record.allianceId || city.allianceId == rally.DefenderAllianceId)
            && Realm.Feature<SeasonFeature>().ShareGround(city, rally.Leader.Home);
    }

    /// <summary>
    /// `moveData` follows the leader's troop until the rally has an army, then the army.
    /// </summary>
    private RallyInfo Describe(Rally rally, Player player) =>
        new()
        {
            rallyObjectId = rally.Id,
            leaderSummaryData = Marches.Summarize(rally.Leader.Home)!,
            targetSummaryData = Marches.Summarize(rally.Target)!,
            stateType = rally.Record.state,
            lastStateUpdateTime = rally.Record.lastStateUpdateTime,
            unitRecommendFlag = rally.Record.unitRecommendFlag,
            maxSoldierAmount = rally.Capacity,
            curSoldierAmount = rally.Soldiers,
            startTime = rally.Record.startTime,
            readyTimeSec = rally.Record.readyTime,
            memberData = DescribeSide(rally, player),
            moveData = (rally.Army ?? rally.Leader).Move,
        };

    /// <summary>
    /// Whoever isn't in the rally's alliance gets the defenders' troops, so callers must first have
    /// filtered the players with `Concerns`.
    /// </summary>
    private StationData DescribeSide(Rally rally, Player player) =>
        Map.CityOf(player).allianceId == rally.Record.allianceId ? DescribeMembers(rally) : DescribeDefenders(rally);

    private StationData DescribeDefenders(Rally rally) =>
        Realm.Feature<StationFeature>().Describe(Map.Find(rally.Target.objectId)).stationData;

    private StationData DescribeMembers(Rally rally) =>
        new()
        {
            leaderObjectId = rally.Leader.Troop.objectId,
            stayTroops = [.. rally.Arrived.Select(Orders.Describe)],
            followTroops = [.. rally.Following.Select(Orders.Describe)],
        };
}
