using DataCenter;

namespace Verdanth;

/// <summary>
/// The mail with the alliance's place in an event's ranking. Its reward comes with the mail, and not from the list in the mail's details.
/// </summary>
public sealed class EventAllianceRankingRewardMailData
    : RankingRewardMailData<EventAllianceRankingMailSchema, EventAllianceRankingDetailSchema>
{
    protected override void OnSummary(EventAllianceRankingMailSchema summary)
    {
        var (eventId, type) = AllianceMailsExtensions.GetAllianceRankingIDAndType(summary.scheduleTemplateId);
        BindPlace($"{type}_RankingReward", StringTable.GetEventNameString(eventId), summary.minRank, summary.rank);
        BindDetailAddress(summary.detailURL);
    }

    protected override void OnDetail(EventAllianceRankingDetailSchema detail) =>
        BindRanking(
            detail.rankers.ConvertAll(static one => new RankItemParam(one.rank, one.name, one.allianceInitial, one.amount)),
            detail.rewards.ConvertAll(static band => new RankRewardItemParam(band.rewards, band.minRank)),
            ownMinRank: null
        );
}
