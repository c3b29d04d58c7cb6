using OBase.Network;

namespace Verdanth;

/// <summary>
/// The scoreboard of a ranked event, opened from its main page: the player's row above the best ones. It requests the ranking each time it
/// is shown.
/// </summary>
public abstract class UIEventScoreboardPage : UIEventPageBase
{
    [Required]
    private UIEventRankingItem _myRankingItem;

    [Required]
    private UIScrollListView _recycle;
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
    /// Requests the scoreboard, and returns the server's reply. When the request is refused, gets no reply or comes too soon after the
    /// previous one, returns the last good reply; null when there is none, or when the page has closed meanwhile. When the server refuses
    /// and there is nothing to show, the event's main page is shown again. An event's first request waits its turn, since other events may
    /// have sent one of the same kind.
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
        if (!IsStillOpen)
            return null;
        var board = rankings.GetLatestEventInfo<TReply>(EventScheduleTId);
        if (board is null && reply is not null && IsActive)
            SwitchPageInSameEvent();
        return board;
    }

    protected void ShowRanking(RankerData? mine, IReadOnlyList<RankerData> best, bool isRunning = true)
    {
        _myRankingItem.SetMine(EventScheduleTId, mine);
        _recycle.Show<UIEventRankingItem, RankerData>(best, static (row, ranker) => row.SetData(ranker, isMyRanking: false));
        _txtmEmpty.SetTextSafe(best.Count == 0 ? UIEventRankingListPanel.EmptyText(isRunning) : "");
    }
}
