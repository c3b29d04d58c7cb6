using Engine;
using NetworkMessage;
using OBase.Network;

namespace Verdanth;

/// <summary>The page behind a ranked event's own: the player's row over the best ones. It asks the server each time that it is shown.</summary>
public abstract class UIEventScoreboardPage : UIEventPageBase
{
    [Required]
    private UIEventRankingItem _myRankingItem = null!;

    [Required]
    private UIScrollListView _recycle = null!;
    private Label? _txtmEmpty;
    private UIORVEKButton? _btnTotalRewardInfo;

    public override void OnReactivationPage() => RefreshData().Forget();

    protected abstract Task RefreshData();

    protected override void Fill()
    {
        base.Fill();
        _btnTotalRewardInfo?.OnClick.Listen(_disposables, OnClickedOpenRewardPopup);
        _myRankingItem.SetData(null, isMyRanking: true);
        RefreshData().Forget();
    }

    protected virtual void OnClickedOpenRewardPopup() =>
        UIManager.Instance.OpenPopupAsync<UIRankingRewardPopup>(
            "UIEventRankingRewardPopup",
            popup => popup.SetData(EventData.RankingRewardId)
        );

    /// <summary>
    /// The server's answer; the last good one when the request comes too soon or stays unanswered. Null without either, and when the page
    /// has gone meanwhile. Events can share a kind of request: without an answer of its own, one waits for its turn.
    /// </summary>
    protected async Task<TReply?> Ask<TReply>(INetworkSerializable request, Func<TReply, EResultCS> resultOf)
        where TReply : class, INetworkSerializable
    {
        var rankings = RankingContextManager.Instance;
        var reply = rankings.GetLatestEventInfo<TReply>(EventScheduleTId) is null
            ? await NetworkManager.Instance.Send<TReply>(request, waitForPrevPacketResponse: true)
            : await rankings.SendThrottled<TReply>(request);
        if (reply is not null && resultOf(reply) == EResultCS.Success)
            rankings.SetLatestEventInfo(EventScheduleTId, reply);
        return IsGone ? null : reply ?? rankings.GetLatestEventInfo<TReply>(EventScheduleTId);
    }

    protected void ShowRanking(RankerData? mine, IReadOnlyList<RankerData> best, bool isRunning = true)
    {
        _myRankingItem.SetMine(EventScheduleTId, mine);
        _recycle.Show<UIEventRankingItem, RankerData>(best, static (row, ranker) => row.SetData(ranker, isMyRanking: false));
        _txtmEmpty.SetTextSafe(best.Count == 0 ? UIEventRankingListPanel.EmptyText(isRunning) : "");
    }
}
