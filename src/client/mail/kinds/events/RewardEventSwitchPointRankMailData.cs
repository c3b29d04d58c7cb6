/*
 * Binds the texts about the player's place from the summary, then the ranking, all rewards and the
 * player's own reward from the details.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The mail with the player's place in the ranking of an event by points.</summary>
public sealed class RewardEventSwitchPointRankMailData : RankingRewardMailData<EventSwitchPointMailSchema, EventSwitchPointDetailSchema>
{
    protected override void OnSummary(EventSwitchPointMailSchema summary)
    {
        var name = EventMailNames.OfContents(Tables.EventSwitchPointQuest.GetDataNodeByIndex(summary.scheduleTemplateId)?.Id);
        // `EventProbabilityDropRankingRewardMailData` uses the same text key, so a change to these
        // texts shows in both mails.
        BindPlace("EventSwitchPointQuestRankReward", name, summary.minRank, summary.rank);
        BindDetailAddress(summary.detailURL);
    }

    protected override void OnDetail(EventSwitchPointDetailSchema detail) =>
        BindRanking(
            detail.rankers.ConvertAll(static one => new RankItemParam(one.rank, one.name, one.allianceInitial, one.point)),
            detail.rewards.ConvertAll(static band => new RankRewardItemParam(band.rewards, band.minRank)),
            SummaryData?.minRank
        );
}
