/*
 * Draws both reward ladders of `AccessTimeReward` and presents each reward that was received.
 * `HandleInitialize` hooks up the events, gives the bonus steps to the list and fills the rest
 * through `UpdateProperty`, which runs again on each change. A received reward first gets its own
 * effect, the opening box or the scroll to the next bonus, and then the common reward popup.
 */
namespace Verdanth;

/// <summary>Shows today's reward boxes by the minutes played, and below them the bonuses by the number of boxes opened.</summary>
public sealed class UIAccessTimeRewardPopup : UIPopupBase
{
    private const float ScrollSeconds = 0.5f;

    // Where the next bonus begins in the list's view, from 0 at its start to 1 at its end.
    private const float BonusStartInView = 0.4f;

    [Required]
    private UIScrollListView _scrollListBonusRewards;
    private List<UIAccessTimeRewardListItem_Daily> _dailyRewards = [];
    private SceneObject? _goBonusRewardArea;
    private SceneObject? _goBonusAllTaken;
    private UIORVEKText? _txtmRefreshCountDown;
    private UIORVEKText? _txtmDailyAccumulatedTime;
    private Label? _txtmNumberOfBonusRewardsEarned;

    private static AccessTimeReward Rewards => MyCharacterContextManager.Instance.AccessTimeReward;
    /// <summary>
    /// Claimed steps come first in a ladder, so their count is the index of the next one: 3 claimed
    /// give index 3. When all are claimed this lies past the end, so callers check `Target` first.
    /// </summary>
    private static int TargetIndex => Rewards.Bonus.Steps.Count(static step => step.State == EQuestState.Rewarded);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Rewards.OnChanged.Listen(_disposables, UpdateProperty);
        Rewards.OnDailyRewardReceived.Listen(_disposables, item => _disposables.Run(token => ShowDailyReward(item, token)));
        Rewards.OnBonusRewardReceived.Listen(_disposables, item => _disposables.Run(token => ShowBonusReward(item, token)));
        _scrollListBonusRewards.Show<UIAccessTimeRewardListItem_Bonus, AccessTimeRewardData>(
            Rewards.Bonus.Steps,
            static (row, item) => row.SetData(item)
        );
        UpdateProperty();
        if (Rewards.Bonus.Target is not null)
            _scrollListBonusRewards.StartAt(TargetIndex, BonusStartInView);
    }

    private void UpdateProperty()
    {
        _dailyRewards.ShowEach(Rewards.Daily.Steps, static (box, item) => box.SetData(item));
        // The rows only have to be drawn again, since `RewardLadder.Update` changes the steps in
        // place.
        _scrollListBonusRewards.Refill();
        _goBonusRewardArea.SetActiveSafe(Rewards.Bonus.Target is not null);
        _goBonusAllTaken.SetActiveSafe(Rewards.Bonus.Target is null);
        // The next midnight by `TimeUtil`'s clock: at 21:30 the countdown has 2.5 hours left.
        _txtmRefreshCountDown.SetTimeTextSafe(TimeUtil.Now.Date.AddDays(1));
        _txtmDailyAccumulatedTime.SetTimeTextSafe(Rewards.AccessStart);
        _txtmNumberOfBonusRewardsEarned.SetTextSafe(StringUtil.FormatUI("AccessTimeReward_RewardCount", Rewards.DailyRewardCount));
    }

    private async Task ShowDailyReward(AccessTimeRewardData item, CancellationToken token)
    {
        // Without a matching box the popup opens at once. `WaitAsync` ends the wait with an
        // exception when the token is cancelled, so the popup is then not shown.
        if (_dailyRewards.Find(box => box.Data == item) is { } claimed)
            await claimed.OnPlayReward().WaitAsync(token);
        UIRewardSystem.Instance.ShowPubRewardPopup(item.StuffParams);
    }

    private async Task ShowBonusReward(AccessTimeRewardData item, CancellationToken token)
    {
        // The claimed bonus already counts as `Rewarded` here, so the list moves to the one after
        // it. The wait is as long as the scroll, which keeps the popup from covering it. After the
        // last bonus there is nothing to scroll to.
        if (Rewards.Bonus.Target is not null)
        {
            _scrollListBonusRewards.ScrollTo(TargetIndex, ScrollSeconds, BonusStartInView);
            await Wait.Seconds(ScrollSeconds, token);
        }
        UIRewardSystem.Instance.ShowPubRewardPopup(item.StuffParams);
    }
}
