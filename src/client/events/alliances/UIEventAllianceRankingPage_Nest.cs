using DataCenter;

namespace Verdanth;

/// <summary>The page of the hunt for monster nests. The gauge counts the points of the whole alliance.</summary>
public sealed class UIEventAllianceRankingPage_Nest : UIEventAllianceRankingPage
{
    protected override IReadOnlyList<Goal> GetGoals()
    {
        var rows = DataContext.Tables.EventAllianceRankingNest.GetDataNode(EventData.ContentsId)?.PointRewardList ?? [];
        return [.. rows.Select(static row => new Goal(row.Index, row.GoalPoint, row.RewardGroupList))];
    }

    protected override long GetPoint(SC_EVENT_ALLIANCE_RANKING_GET_MY_DATA reply) => reply.myAllianceRankData?.value ?? 0;

    protected override string GetPointLine(long point) => StringUtil.FormatUI("EventPopup_AllianceTotalPoint", point.ToThousandSeperated());
}
