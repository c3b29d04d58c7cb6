using DataCenter;

namespace Verdanth;

/// <summary>The strip under the banner of a ranked event: the player's rank and points, and what the first place gets.</summary>
public sealed class UIEventStanding : UIWidget
{
    private Label? _txtmMyRanking;
    private Label? _txtmMyEventPoint;
    private List<UIStuffIcon> _displayRewardIcons = [];

    public void ShowPrizes(string? rankingRewardId, bool hasAmounts = false) =>
        _displayRewardIcons.ShowEach(
            RankingPrizes.FirstOf(rankingRewardId),
            (icon, prize) =>
            {
                icon.SetData(prize).ShowAmount = hasAmounts;
                icon.Apply();
            }
        );

    /// <summary>Shows the player's rank and points; dashes for null, while the server has not told them.</summary>
    public void ShowRank(RankerData? mine)
    {
        var rank = mine is { rank: > 0 } ? $"{mine.rank}" : "-";
        var points = mine?.value.ToThousandSeperated() ?? "-";
        ShowLines(StringUtil.FormatUI("MyRankingInfo", rank), StringUtil.FormatUI("MyEventPointInfo", points));
    }

    public void ShowLines(string? rank, string? points)
    {
        _txtmMyRanking.SetTextSafe(rank);
        _txtmMyEventPoint.SetTextSafe(points);
    }
}
