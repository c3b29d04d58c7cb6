namespace Verdanth;

/// <summary>The prizes of a ranking, with a row for each range of ranks.</summary>
public class UIRankingRewardPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _rewardList;

    private string? _rankingRewardId;

    public void SetData(string? rankingRewardId) => _rankingRewardId = rankingRewardId;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        GenerateRewardList(_rankingRewardId);
    }

    protected void GenerateRewardList(string? rewardId) =>
        _rewardList.Show<UIRankingReward, RankingPrizes.Band>(RankingPrizes.BandsOf(rewardId), static (row, band) => row.SetData(band));
}
