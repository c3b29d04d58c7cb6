/*
 * Splits the summary into two cases, all stages together or a single stage, and passes the ranking
 * and rewards from the details to the base class.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail with the player's place in the ranking of one stage of an event, or of all its stages together.</summary>
public sealed class RewardEventStageRankingRankMailData : RankingRewardMailData<EventStageRankingMailSchema, EventStageRankingDetailSchema>
{
    protected override void OnSummary(EventStageRankingMailSchema summary)
    {
        if (summary.stage == EEventPointType.Total)
            BindTexts("EventStage_TotalRanking", summary.rank);
        else
            BindPlace(
                "EventStage_StageRanking",
                StringTable.GetEventStageRankingStageString($"{(int)summary.stage}") ?? "",
                summary.minRank,
                summary.rank
            );
        BindDetailAddress(summary.detailURL);
    }

    protected override void OnDetail(EventStageRankingDetailSchema detail) =>
        BindRanking(
            detail.rankers.ConvertAll(static one => new RankItemParam(one.rank, one.name, one.allianceInitial, one.point)),
            detail.rewards.ConvertAll(static band => new RankRewardItemParam(band.rewards, band.minRank)),
            SummaryData?.minRank
        );
}
