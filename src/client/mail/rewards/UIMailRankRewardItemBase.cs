using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The prize for a band of places.</summary>
public sealed class UIMailRankRewardItemBase : UIBase
{
    [Required]
    private UIBaseItemList RewardList = null!;
    private Picture? RankBanner;
    private Label? RankText;

    /// <summary>By the band's last place.</summary>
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
