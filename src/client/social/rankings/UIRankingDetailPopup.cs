/*
 * Loads one ranking and shows it as a scrolling list with the player's own row apart. Each public
 * `Open` requests a page from `RankingContextManager`, adds texts and the list length from the
 * tables, and passes all of it as a `Ranking` to the private `Open`. That one opens the window and
 * stores the `Ranking` in it, from which `HandleInitialize` fills the rows. Kingdom and alliance
 * rankings use different window ids but share this class.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// One ranking of the kingdom or of the alliance's members, from the first place down. The player's own row is shown below it.
/// </summary>
public sealed class UIRankingDetailPopup : UIPopupBase
{
    /// <summary>
    /// Holds all that the window needs, so that `HandleInitialize` works the same for both kinds of
    /// ranking.
    /// </summary>
    private sealed record Ranking(string? Name, string? Unit, bool IsOfAlliances, int TopRankerCount, RankingPage Page);

    [Required]
    private UIScrollListView _recycle;

    [Required]
    private UIRankingDetailPopupItem _myRankingData;
    private Label? _titleTextSetter;
    private Label? _pointText;
    private Ranking? _ranking;

    public static async Task Open(ERankingBasicType type)
    {
        // Filled by the lambda below during the wait. It may be a stored page, since a request
        // that comes too soon returns the last one, so reopening the window quickly still works.
        RankingPage? page = null;
        if (
            !await UIManager.Instance.WaitBeforeOpening(
                "UIRankingDetailPopup",
                async () => page = await RankingContextManager.Instance.RequestPage(type)
            )
        )
            return;
        // Null when the table has no row for this type; then nothing is opened, as with a missing
        // page.
        var count = DataContext.Tables.RankingBasic.GetDataNode(type)?.TopRankerCount;
        var (name, unit) = (StringTable.GetRankingNameString(type.ToString()), StringTable.GetRankingUnitString(type.ToString()));
        Open(
            "UIRankingDetailPopup",
            page is null || count is null ? null : new Ranking(name, unit, type.IsAllianceRankingType(), count.Value, page)
        );
    }

    public static async Task Open(EAllianceMemberRankingType type)
    {
        RankingPage? page = null;
        if (
            !await UIManager.Instance.WaitBeforeOpening(
                "UIAllianceRankingDetailPopup",
                async () => page = await RankingContextManager.Instance.RequestPage(type)
            )
        )
            return;
        var count = DataContext.Tables.AllianceRankingBasic.GetDataNode(type)?.TopRankerCount;
        var (name, unit) = (
            StringTable.GetAllianceRankingNameString(type.ToString()),
            StringTable.GetAllianceRankingUnitString(type.ToString())
        );
        // The flag is false because these rows are players, although the ranking belongs to an
        // alliance. With true, the rows would show the alliance part and a tap would open no
        // profile.
        Open("UIAllianceRankingDetailPopup", page is null || count is null ? null : new Ranking(name, unit, false, count.Value, page));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_ranking is not { } ranking)
            return;
        _titleTextSetter.SetTextSafe(ranking.Name);
        _pointText.SetTextSafe(ranking.Unit);
        // Only this row is passed as the player's own, which lets it shorten a rank beyond the
        // list: with a length of 100, rank 250 appears as "100+".
        _myRankingData.SetData(
            ranking.IsOfAlliances,
            ranking.TopRankerCount,
            ranking.Page.MyRankData ?? Unranked(ranking),
            isMyRanking: true
        );
        _recycle.Show<UIRankingDetailPopupItem, RankData>(
            ranking.Page.RankData,
            (row, data) => row.SetData(ranking.IsOfAlliances, ranking.TopRankerCount, data, isMyRanking: false)
        );
    }

    // Opens nothing for null: the server has refused the ranking, which the player was told, or has not answered.
    private static void Open([RowOf("UIPopup")] string id, Ranking? ranking)
    {
        if (ranking is null)
            return;
        // A page without rows gets a message instead of an empty window.
        if (ranking.Page.RankData.Count == 0)
            UIToastManager.Instance.ShowToast("FailedAccessRankingDetail_NoRankingList");
        else
            UIManager.Instance.OpenPopupAsync<UIRankingDetailPopup>(id, popup => popup._ranking = ranking);
    }

    private static RankData Unranked(Ranking ranking)
    {
        var me = MyCharacterContextManager.Instance;
        // An empty alliance row appears as "-" and does nothing on a tap. A player's row carries
        // the real id, name and portrait, so it looks familiar and still opens the player's
        // profile.
        return ranking.IsOfAlliances
            ? new RankData()
            : new CharacterRankData
            {
                id = me.CharacterId,
                name = me.MyCharacterContextData?.Name ?? "",
                characterImage = (byte)me.ProfileImageIndex,
            };
    }
}
