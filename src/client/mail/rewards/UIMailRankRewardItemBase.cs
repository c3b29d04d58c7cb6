using DataCenter;

namespace Verdanth;

/// <summary>The row of a reward in an event's ranking, with the places that get it.</summary>
public sealed class UIMailRankRewardItemBase : UIBase
{
    [Required]
    private UIBaseItemList RewardList;
    private Picture? RankBanner;
    private Label? RankText;

    // The banner for each reward, by the last rank that still gets it, such as 10 for ranks 4 to 10.
    private Map<int, Sprite> RankBanners = [];
    private Sprite? DefaultRankBanner;

    public void SetData(RankRewardItemParam band)
    {
        RankBanner.SetSpriteSafe(RankBanners.Get(band.MinRank) ?? DefaultRankBanner);
        RankText.SetTextSafe(
            MailTexts.Popup(band.MinRank == band.MaxRank ? "RankReward_Normal" : "RankReward_Section", band.MaxRank, band.MinRank)
        );
        RewardList.ShowStuffs(band.Rewards);
    }
}
