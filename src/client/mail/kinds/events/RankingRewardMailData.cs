using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Base of the mails with a reward for a place in an event's ranking. Their long document lists all places and all rewards.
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
    /// Sets the texts about the place that was reached, `rank`. Several places may share a reward, of which `minRank` is the lowest. When
    /// that is the reached place itself, the second title names only the place.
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
    /// Sets the event's final ranking and the rewards for its places. The reward in `bands` whose lowest place is `ownMinRank` also becomes
    /// the mail's reward; with null, the mail keeps the one it has.
    /// </summary>
    protected void BindRanking(List<RankItemParam> rankers, List<RankRewardItemParam> bands, int? ownMinRank)
    {
        Bind(EMailCommonPropertyID.RankInfo, () => rankers);
        Bind(EMailCommonPropertyID.RankRewardInfo, () => bands);
        if (bands.Find(band => band.MinRank == ownMinRank) is { } own)
            SetMailRewards(own.Rewards);
    }
}
