/*
 * Turns the summary into the texts about the player's place, and the details into the full ranking
 * and the player's own reward, through the base class's `BindPlace` and `BindRanking`.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail with the player's place in the ranking of an event in which things are found by luck.</summary>
public sealed class EventProbabilityDropRankingRewardMailData
    : RankingRewardMailData<EventProbabilityDropRankingMailSchema, EventProbabilityDropRankingDetailSchema>
{
    protected override void OnSummary(EventProbabilityDropRankingMailSchema summary)
    {
        // The template id leads to a drop row, whose id is the `ContentsId` of the event that has
        // the name. Without a name, `BindPlace` sets only the second title.
        var name = EventMailNames.OfContents(Tables.EventProbabilityDrop.GetDataNodeByIndex(summary.scheduleTemplateId)?.Id);
        BindPlace("EventSwitchPointQuestRankReward", name, summary.minRank, summary.rank);
        BindDetailAddress(summary.detailURL);
    }

    protected override void OnDetail(EventProbabilityDropRankingDetailSchema detail) =>
        BindRanking(
            detail.rankers.ConvertAll(static one => new RankItemParam(one.rank, one.name, one.allianceInitial, one.amount)),
            detail.rewards.ConvertAll(static band => new RankRewardItemParam(band.rewards, band.minRank)),
            SummaryData?.minRank
        );
}
