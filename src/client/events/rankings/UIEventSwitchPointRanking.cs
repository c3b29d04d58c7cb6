/*
 * Picks the request that fits the event's type and passes the player's own entry and the best ones
 * from the reply to `ShowRanking`. When `Ask` returns null, the rows stay as they are.
 */
namespace Verdanth;

/// <summary>The scoreboard of an event with one ranking by points, of players or of alliances.</summary>
public sealed class UIEventSwitchPointRanking : UIEventScoreboardPage
{
    /// <summary>
    /// Each type other than `EventSwitchPointQuest` is treated as a ranking of alliances.
    /// </summary>
    protected override Task RefreshData() => EventData.Type == EEventType.EventSwitchPointQuest ? RequestPlayers() : RequestAlliances();

    private async Task RequestPlayers()
    {
        var request = new CS_SWITCH_POINT_EVENT_GET_FULL_DATA { scheduleTId = EventScheduleTId };
        // No result is read from this reply, so its arrival alone counts as success.
        if (await Ask<SC_SWITCH_POINT_EVENT_GET_FULL_DATA>(request, static _ => EResultCS.Success) is { } board)
            ShowRanking(board.myRankData, board.highRankerData);
    }

    private async Task RequestAlliances()
    {
        var request = new CS_EVENT_ALLIANCE_RANKING_GET_FULL_DATA { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        if (await Ask<SC_EVENT_ALLIANCE_RANKING_GET_FULL_DATA>(request, static reply => reply.result) is { } board)
            ShowRanking(board.myAllianceRankData, board.highRankerData);
    }
}
