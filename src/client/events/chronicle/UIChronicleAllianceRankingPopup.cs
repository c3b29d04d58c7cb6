/*
 * Lists the alliances in the order in which they are handed over, or shows a notice when there are
 * none.
 */
namespace Verdanth;

/// <summary>The ranking of the alliances in one stage of the chronicle.</summary>
public sealed class UIChronicleAllianceRankingPopup : UIPopupBase
{
    [Required]
    private UIScrollListView _rankingList;
    private SceneObject? _empty;

    private IReadOnlyList<ChronicleRankingInfo> _ranking = [];

    /// <summary>
    /// Only stores the list. HandleInitialize reads it once, so this has to be called before then.
    /// </summary>
    public void SetData(IReadOnlyList<ChronicleRankingInfo> ranking) => _ranking = ranking;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _empty.SetActiveSafe(_ranking.Count == 0);
        _rankingList.Show<UIChronicleAllianceRankingListItem, ChronicleRankingInfo>(_ranking, static (row, one) => row.SetData(one));
    }
}
