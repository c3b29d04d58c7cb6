using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One board from the top, with the player's own row below it: the kingdom's, or one of the alliance's members.</summary>
public sealed class UIRankingDetailPopup : UIPopupBase
{
    private sealed record Board(string? Name, string? Unit, bool IsOfAlliances, int TopRankerCount, RankingPage Page);

    [Required]
    private UIScrollListView _recycle = null!;

    [Required]
    private UIRankingDetailPopupItem _myRankingData = null!;
    private Label? _titleTextSetter;
    private Label? _pointText;
    private Board? _board;

    public static async Task Open(ERankingBasicType type)
    {
        RankingPage? page = null;
        if (
            !await UIManager.Instance.WaitBeforeOpening(
                "UIRankingDetailPopup",
                async () => page = await RankingContextManager.Instance.RequestPage(type)
            )
        )
            return;
        var count = DataContext.Tables.RankingBasic.GetDataNode(type)?.TopRankerCount;
        var (name, unit) = (StringTable.GetRankingNameString(type.ToString()), StringTable.GetRankingUnitString(type.ToString()));
        Open(
            "UIRankingDetailPopup",
            page is null || count is null ? null : new Board(name, unit, type.IsAllianceRankingType(), count.Value, page)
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
        Open("UIAllianceRankingDetailPopup", page is null || count is null ? null : new Board(name, unit, false, count.Value, page));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_board is not { } board)
            return;
        _titleTextSetter.SetTextSafe(board.Name);
        _pointText.SetTextSafe(board.Unit);
        _myRankingData.SetData(board.IsOfAlliances, board.TopRankerCount, board.Page.MyRankData ?? Unranked(board), isMyRanking: true);
        _recycle.Show<UIRankingDetailPopupItem, RankData>(
            board.Page.RankData,
            (row, data) => row.SetData(board.IsOfAlliances, board.TopRankerCount, data, isMyRanking: false)
        );
    }

    private static void Open([RowOf("UIPopup")] string id, Board? board)
    {
        if (board is null)
            UIToastManager.Instance.ShowToast("FailedAccessRankingDetail_NoRankingList");
        else
            UIManager.Instance.OpenPopupAsync<UIRankingDetailPopup>(id, popup => popup._board = board);
    }

    private static RankData Unranked(Board board)
    {
        var me = MyCharacterContextManager.Instance;
        return board.IsOfAlliances
            ? new RankData()
            : new CharacterRankData
            {
                id = me.CharacterId,
                name = me.MyCharacterContextData?.Name ?? "",
                characterImage = (byte)me.ProfileImageIndex,
            };
    }
}
