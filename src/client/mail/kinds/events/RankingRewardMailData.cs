using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A prize for a place in an event. Its document lists everybody's place and all prizes.</summary>
public abstract class RankingRewardMailData<TSummary, TDetail> : MailData<TSummary, TDetail>
    where TSummary : SharedRecord
    where TDetail : SharedRecord
{
    public override void InitMailViewModel()
    {
        base.InitMailViewModel();
        Bind(EMailCommonPropertyID.IsRankReward, static () => true);
    }

    /// <summary>`minRank` is the last place of the band that was reached. The title names a place alone to whoever has just that one.</summary>
    protected void BindPlace(string key, string? eventName, int minRank, int rank)
    {
        BindSecondTitle(minRank == rank ? "EventStage_TotalRanking" : key, minRank);
        if (eventName is null)
            return;
        BindFirstTitle(key, eventName);
        BindBody(key, eventName, rank);
    }

    /// <summary>The prize of the band that ends at `ownMinRank` becomes the mail's reward.</summary>
    protected void BindRanking(List<RankItemParam> rankers, List<RankRewardItemParam> bands, int? ownMinRank)
    {
        Bind(EMailCommonPropertyID.RankInfo, () => rankers);
        Bind(EMailCommonPropertyID.RankRewardInfo, () => bands);
        if (bands.Find(band => band.MinRank == ownMinRank) is { } own)
            SetMailRewards(own.Rewards);
    }
}
