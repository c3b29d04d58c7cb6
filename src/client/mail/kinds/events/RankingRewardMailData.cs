using DataCenter;

namespace Verdanth;

/// <summary>
/// Base of the mails with a reward for a place in an event's ranking. The mails' details list all places and all rewards.
/// </summary>
public abstract class RankingRewardMailData<TSummary, TDetail> : MailData<TSummary, TDetail>
    where TSummary : SharedRecord
    where TDetail : SharedRecord
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        Bind(EMailCommonPropertyID.IsRankReward, static () => true);
    }

    /// <summary>
    /// Sets the texts about `rank`, the place that was reached. Several places may share a reward: `minRank` is the last of them, such as
    /// 10 for places 4 to 10. When `rank` is that last place, the second title says "place 10", not "the best 10".
    /// </summary>
    protected void BindPlace(string key, string? eventName, int minRank, int rank)
    {
        BindSecondTitle(minRank == rank ? "EventStage_TotalRanking" : key, minRank);
        if (eventName is null)
            return;
        BindFirstTitle(key, eventName);
        BindBody(key, eventName, rank);
    }

    /// <summary>
    /// Sets the event's final ranking and the rewards for its places. The reward in `bands` whose `MinRank` is `ownMinRank` also becomes
    /// the mail's reward. When `ownMinRank` is null, the mail keeps the reward that it has.
    /// </summary>
    protected void BindRanking(List<RankItemParam> rankers, List<RankRewardItemParam> bands, int? ownMinRank)
    {
        Bind(EMailCommonPropertyID.RankInfo, () => rankers);
        Bind(EMailCommonPropertyID.RankRewardInfo, () => bands);
        if (bands.Find(band => band.MinRank == ownMinRank) is { } own)
            SetMailRewards(own.Rewards);
    }
}
