/*
 * Keeps the places and the rewards that SetData reads from the mail, and fills a list only when
 * its tab is chosen. SetData must run before HandleInitialize, which selects tab 0 and so draws
 * the first page through ShowPage.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The window with the result of an event: all places on one tab, the rewards on the other.</summary>
public sealed class UIMailRankRewardPopupBase : UIPopupBase
{
    [Required]
    private UITab CategoryTab;

    [Required]
    private UIScrollListView RankScrollRect,
        RankRewardScrollRect;
    private List<RankItemParam> _rankItemParams = [];
    private List<RankRewardItemParam> _rankRewardItemParams = [];

    public void SetData(UIMailViewModel mail)
    {
        var bands = mail.GetValue<List<RankRewardItemParam>>(EMailCommonPropertyID.RankRewardInfo) ?? [];
        _rankItemParams = mail.GetValue<List<RankItemParam>>(EMailCommonPropertyID.RankInfo) ?? [];
        // Derives where each band starts from where the one before it ends, so the bands must be
        // in ascending order. MinRank values of 1, 3 and 10 give places 1, 2 to 3, and 4 to 10.
        _rankRewardItemParams = [.. bands.Select((band, i) => band with { MaxRank = i == 0 ? 1 : bands[i - 1].MinRank + 1 })];
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        CategoryTab.OnTabItemClick.Listen(_disposables, ShowPage);
        // Must follow Listen, since this notification draws the first page.
        CategoryTab.ForceToggleOnWithNotify(0);
    }

    private void ShowPage(int index)
    {
        RankScrollRect.SetActiveSafe(index == 0);
        RankRewardScrollRect.SetActiveSafe(index != 0);
        if (index == 0)
            RankScrollRect.Show<UIMailRankItemBase, RankItemParam>(_rankItemParams, static (row, ranker) => row.SetData(ranker));
        else
            RankRewardScrollRect.Show<UIMailRankRewardItemBase, RankRewardItemParam>(
                _rankRewardItemParams,
                static (row, band) => row.SetData(band)
            );
    }
}
