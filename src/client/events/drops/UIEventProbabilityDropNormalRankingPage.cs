/*
 * Requests the event's ranking data and passes it to `ShowRanking`; when `Ask` returns null, the
 * board is left as it was.
 */
namespace Verdanth;

/// <summary>The scoreboard of a drop event.</summary>
public sealed class UIEventProbabilityDropNormalRankingPage : UIEventScoreboardPage
{
    protected override async Task RefreshData()
    {
        var request = new CS_PROBABILITY_DROP_EVENT_GET_FULL_DATA { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        if (await Ask<SC_PROBABILITY_DROP_EVENT_GET_FULL_DATA>(request, static reply => reply.result) is { } board)
            ShowRanking(board.myRankData, board.highRankerData);
    }
}
