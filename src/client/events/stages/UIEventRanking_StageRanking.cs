/*
 * Shows the stages or the whole round from one reply, which `RefreshData` requests and `_pageData`
 * keeps. `UpdateProperty` draws the selected tab from it, so changing tabs sends no request. The
 * total tab uses the base class's row and list; the stage tab has its own, where headings and
 * players are mixed in one list.
 */
namespace Verdanth;

/// <summary>The scoreboard of an event in stages: one tab for the stages, the latest first, and one for the whole round.</summary>
public sealed class UIEventRanking_StageRanking : UIEventScoreboardPage
{
    [Required]
    private UITab _tab;

    [Required]
    private UIBaseItemList _stageTabItemList;

    [Required]
    private UIEventRankingItem _stageMyRankingItem;

    [Required]
    private UIScrollListView _stageRankPanelList;

    [Required]
    private Template _panelTemplate;
    private SceneObject? _stageTabView;
    private SceneObject? _totalTabView;

    private SC_STAGE_RANKING_EVENT_GET_FULL_DATA? _pageData;

    private StageRankingLogic Logic => EventManager.Instance.FindTargetStageRanking(EventScheduleTId)!;

    protected override void Fill()
    {
        base.Fill();
        _stageMyRankingItem.SetData(null, isMyRanking: true);
        _tab.OnTabItemClick.Listen(_disposables, _ => UpdateProperty());
    }

    protected override async Task RefreshData()
    {
        // `notify: false` keeps the tab's listener from drawing too, as `UpdateProperty` follows
        // anyway. That call shows the previous reply, if there is one, while the new one is on its
        // way.
        _tab.SetToggleOn(0, notify: false);
        UpdateProperty();
        var request = new CS_STAGE_RANKING_EVENT_GET_FULL_DATA { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        if (await Ask<SC_STAGE_RANKING_EVENT_GET_FULL_DATA>(request, static reply => reply.result) is not { } board)
            return;
        _pageData = board;
        UpdateProperty();
    }

    protected override void OnClickedOpenRewardPopup() =>
        UIManager.Instance.OpenPopupAsync<UIEventStageRankingRewardPopup>(
            "UIEventStageRankingRewardPopup",
            popup => popup.SetData(Logic.RoundInfo)
        );

    private void UpdateProperty()
    {
        var isTotal = _tab.GetSelectedItemIndex() > 0;
        _stageTabView.SetActiveSafe(!isTotal);
        _totalTabView.SetActiveSafe(isTotal);
        if (_pageData is not { } board)
            return;
        // Stage 0 in the summary stands for the whole round.
        if (isTotal)
            ShowRanking(board.totalRankData, BestOf(board, 0), isRunning: !Logic.IsNoticeStage);
        else
            ShowStages(board);
    }

    /// <summary>
    /// A stage without an entry gives an empty list, which `ShowStages` turns into a heading with
    /// the empty text.
    /// </summary>
    private static List<CharacterRankerData> BestOf(SC_STAGE_RANKING_EVENT_GET_FULL_DATA board, int stage) =>
        board.publicSummaryData.Find(one => (int)one.stage == stage)?.highRankerData ?? [];

    private void ShowStages(SC_STAGE_RANKING_EVENT_GET_FULL_DATA board)
    {
        // `SetData` instead of `SetMine` shows no arrow and leaves the last shown rank, which the
        // total row compares with, untouched. As `isMyRanking` is false, rank 1200 reads "1200"
        // and not "999+".
        _stageMyRankingItem.SetData(board.stageRankData, isMyRanking: false);
        var ranks = board.privateSummaryData;
        // The ranks are indexed by stage number, so the first tab reads entry 1 and entry 0 is
        // passed over. A missing entry becomes rank 0, shown as a dash.
        _stageTabItemList.AddOrUpdateItems<UIEventRanking_StageRankingItem>(
            Logic.StageCount,
            (index, item) => item.SetItemData(index + 1, ranks.ElementAtOrDefault(index + 1)?.rank ?? 0)
        );

        List<object> rows = [];
        // With 5 stages and 4 entries, the latest is 3, and the rows cover stages 3, 2 and 1. An
        // empty list gives -1, so the loop adds nothing.
        var latest = Math.Min(Logic.StageCount, ranks.Count - 1);
        for (var stage = latest; stage >= 1; stage--)
        {
            var best = BestOf(board, stage);
            rows.Add(new UIEventRankingListPanel.Heading(stage, best.Count == 0, stage == latest && !Logic.IsNoticeStage));
            rows.AddRange(best);
        }
        // The callbacks capture the `rows` of this call, so they are set anew before `ResetItems`
        // asks for the new count. The template and the joint must agree for each row: a heading
        // needs `_panelTemplate` and the panel's joint.
        _stageRankPanelList.Initialize(
            index => rows[index],
            index => JointOf(rows[index]),
            index => rows[index] is RankerData ? null : _panelTemplate
        );
        _stageRankPanelList.ResetItems(rows.Count);
    }

    private static OrvekScrollVHExtention JointOf(object row) =>
        row is RankerData
            ? new OrvekScrollVHExtention<UIEventRankingItem, RankerData>(static (item, ranker) => item.SetData(ranker, isMyRanking: false))
            : new OrvekScrollVHExtention<UIEventRankingListPanel, UIEventRankingListPanel.Heading>(
                static (panel, heading) => panel.SetData(heading)
            );
}
