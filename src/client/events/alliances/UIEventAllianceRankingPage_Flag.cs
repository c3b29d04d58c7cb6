using DataCenter;

namespace Verdanth;

/// <summary>
/// The page of the event for building alliance flags. The gauge counts the minutes for which the player's own troops have built; the tables
/// and the server give this time in seconds.
/// </summary>
public sealed class UIEventAllianceRankingPage_Flag : UIEventAllianceRankingPage
{
    private const int SecondsPerMinute = 60;

    protected override IReadOnlyList<Goal> GetGoals()
    {
        var rows = DataContext.Tables.EventAllianceRankingFlag.GetDataNode(EventData.ContentsId)?.IndividualRewardList ?? [];
        return [.. rows.Select(static row => new Goal(row.Index, row.GoalPoint / SecondsPerMinute, row.RewardGroupList))];
    }

    protected override long GetPoint(SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA reply)
    {
        var point = reply.pointRewardData is EventAllianceRankPointRewardIndividualData own
            ? own.individualPoint / SecondsPerMinute
            : reply.myAllianceRankData?.value ?? 0;
        return Math.Min(point, GetGoals().LastOrDefault()?.Point ?? 0);
    }

    protected override string GetPointLine(long point) => StringUtil.FormatUI("EventPopup_IndividualPoint", point);

    protected override string ConvertPointBoxString(long point) => StringUtil.FormatUI("WarFrenzyTime", point.ToThousandSeperated());
}
