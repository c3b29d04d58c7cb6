/*
 * Runs the page through the stages of an event. `Fill` finds the stage logic and calls
 * `ShowStage`, which runs again at each stage change and resets what belongs to a single stage.
 * `UpdateProperty` then requests the player's rank while a stage runs, or the summary of all
 * stages once `IsNoticeStage` is true. Replies are drawn only if they succeed and the page is
 * still open.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The page of an event in stages: the running stage's quests, and after the last stage the player's final ranks.</summary>
public sealed class UIEventStageRanking : UIEventQuestPage
{
    private const int MostLinesWithoutScrolling = 8;

    /// <summary>
    /// Holds the quest subscription of the stage on show. It is cleared at each stage change and
    /// when the page's `_disposables` end.
    /// </summary>
    private readonly Lifetime _stage = new();

    [Required]
    private UIEventStanding _standing;

    [Required]
    private UIBaseItemList _stageTabItemList,
        _stageRankingItems;

    [Required]
    private UIEventRankingItem _myRankingItem;
    private UIORVEKButton? _btnToolTip;
    private SceneObject? _running;
    private SceneObject? _seasonEnd;
    private UIORVEKText? _txtmSeasonEndRemainTime;

    /// <summary>
    /// Set in `Fill`, before anything that reads it; `ShowStage` and the requests depend on that
    /// order.
    /// </summary>
    private StageRankingLogic _logic = null!;

    // Whether the final ranks are shown. They don't change any more, so they are not requested again.
    private bool _hasResults;

    public override void OnReactivationPage() => UpdateProperty().Forget();

    protected override void Fill()
    {
        base.Fill();
        _logic = EventManager.Instance.FindTargetStageRanking(EventScheduleTId)!;
        _standing.ShowPrizes(_logic.RoundInfo?.TotalRankingRewardId);
        _txtmSeasonEndRemainTime.SetTimeTextSafe(EventData.EndDate);
        _btnToolTip?.OnClick.Listen(_disposables, OnPointRequiredInfoClicked);
        _logic.OnStageChanged.Listen(_disposables, ShowStage);
        _disposables.OnEnd(_stage.Clear);
        ShowStage();
        KeepRequesting(UpdateProperty);
    }

    protected override IEnumerable<QuestAttainment>? GetQuests() => Quests.GetEventStageRankingQuests(EventScheduleTId);

    protected override async Task<bool> RequestReward(int questTId)
    {
        var request = new CS_EVENT_STAGE_RANKING_RECEIVE_REWARD
        {
            serverId = EventData.ServerId,
            scheduleTId = EventScheduleTId,
            stageNumber = _logic.CurrentStageNumber,
            questTId = questTId,
        };
        // No reply and a refusal both give false.
        return await NetworkManager.Instance.Send<SC_EVENT_STAGE_RANKING_RECEIVE_REWARD>(request) is { result: EResultCS.Success };
    }

    private void ShowStage()
    {
        // Ends the previous stage's subscription first; otherwise each stage change would add
        // another listener, and one quest update would run `UpdateQuests` several times.
        _stage.Clear();
        Quests.GetEventStageRankingQuestUpdateSubscriber(EventScheduleTId)?.Listen(_stage, UpdateQuests);
        _running.SetActiveSafe(!_logic.IsNoticeStage);
        _seasonEnd.SetActiveSafe(_logic.IsNoticeStage);
        // Shows dashes until the request at the end of this method is answered, so the last
        // stage's rank isn't taken for the new one's.
        _standing.ShowRank(null);
        _myRankingItem.SetData(null, isMyRanking: true);
        _stageTabItemList.AddOrUpdateItems<UIEventStageRankingStageTab>(
            _logic.StageCount,
            (index, tab) => tab.SetTabData(index + 1, _logic)
        );
        ShowQuests(keepPlace: false);
        UpdateProperty().Forget();
    }

    private Task UpdateProperty()
    {
        if (!_logic.IsNoticeStage)
            return RequestMyRank();
        return _hasResults ? Task.CompletedTask : RequestSummary();
    }

    private async Task RequestMyRank()
    {
        var request = new CS_STAGE_RANKING_EVENT_GET_MY_DATA { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        var reply = await NetworkManager.Instance.Send<SC_STAGE_RANKING_EVENT_GET_MY_DATA>(request, isAutomatic: true);
        // After a failed request the strip keeps what it shows. The page may have closed during
        // the wait, hence the second check.
        if (reply is { result: EResultCS.Success } && IsStillOpen)
            _standing.ShowRank(reply.myRankData);
    }

    private async Task RequestSummary()
    {
        var request = new CS_STAGE_RANKING_EVENT_GET_SUMMRAY_DATA { serverId = EventData.ServerId, scheduleTId = EventScheduleTId };
        // Waits for an earlier request: at midnight this page may replace one that has just asked for the same.
        var reply = await NetworkManager.Instance.Send<SC_STAGE_RANKING_EVENT_GET_SUMMARY_DATA>(
            request,
            waitForPrevPacketResponse: true,
            isAutomatic: true
        );
        if (reply is not { result: EResultCS.Success } || !IsStillOpen)
            return;
        // Set only after a good reply, so that a failed request is made again at the next
        // `UpdateProperty`.
        _hasResults = true;
        _standing.ShowRank(reply.myRankData);
        _myRankingItem.SetMine(EventScheduleTId, reply.myRankData);
        // False sorts before true and `OrderBy` is stable, so the total moves to the end and the
        // stages keep the reply's order: Total, 1, 2 becomes 1, 2, Total.
        var ranks = reply.summaryData.OrderBy(static one => one.stage == EEventPointType.Total).ToList();
        _stageRankingItems.AddOrUpdateItems<UIEventRanking_StageRankingItem>(
            ranks.Count,
            (index, item) => item.SetItemData((int)ranks[index].stage, ranks[index].rank)
        );
    }

    private void OnPointRequiredInfoClicked()
    {
        var prefix = $"EventStageRanking_Point_ToolTip_{_logic.RoundInfo?.RoundSetId}_Stage{_logic.CurrentStageNumber}";
        List<string> lines = [];
        // Reads texts numbered from `_01` up to the first number that has none. The texts must be
        // numbered without gaps: with 01, 02 and 04, only two lines are shown.
        while (StringTable.GetUIString($"{prefix}_{lines.Count + 1:D2}") is { } line)
            lines.Add(line);
        // Up to 8 lines use the plain tooltip and 9 or more the scrolling one. Without any line,
        // no tooltip opens.
        if (lines.Count > MostLinesWithoutScrolling)
            UITooltip.ShowTooltip<UITooltipScroll>(
                "ToolTip_StageRankingEvent_PointRequiredScrollInfo",
                _btnToolTip?.Owner,
                tooltip => tooltip.SetData(lines)
            );
        else if (lines.Count > 0)
            UITooltip.ShowTooltip<UITooltipMultiString>(
                "ToolTip_StageRankingEvent_PointRequiredInfo",
                _btnToolTip?.Owner,
                tooltip => tooltip.SetData(lines)
            );
    }
}
