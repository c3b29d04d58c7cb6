/*
 * Words a band's ranks as one rank or as a range, and passes its place and prizes on to the marker
 * and the list.
 */
namespace Verdanth;

/// <summary>A row with the prizes for one range of ranks.</summary>
public sealed class UIRankingReward : UIWidget
{
    private Label? _rankText;
    private UIRankMarker? _marker;
    private UIBaseItemList? _rewardList;

    public void SetData(RankingPrizes.Band band)
    {
        _rankText.SetTextSafe(
            band.FirstRank == band.LastRank
                ? StringUtil.FormatUI("UIRankingPopup_RankNotice01", band.LastRank)
                : StringUtil.FormatUI("UIRankingPopup_RankNotice02", band.FirstRank, band.LastRank)
        );
        // The medal follows the band's number, not a rank: the band of ranks 2 to 10 has place 2.
        _marker?.Show(band.Place, "");
        _rewardList.ShowRewards(band.Rewards);
    }
}
