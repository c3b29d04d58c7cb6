/*
 * Shows one daily step as a box, and decides from the step's state and share what a tap does:
 * claim it, explain with a toast why not, or show the contents.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One of today's reward boxes, with its part of the gauge.</summary>
public sealed class UIAccessTimeRewardListItem_Daily : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    [Required]
    private UIWidgetSwitcherList _stateSwitcher;
    private Label? _txtmGoal;
    private Slider? _gauge;
    private SceneObject? _imgGaugePoint;

    /// <summary>
    /// `UIAccessTimeRewardPopup` compares this by reference to find the box whose opening it has to
    /// play.
    /// </summary>
    public AccessTimeRewardData? Data { get; private set; }

    public void SetData(AccessTimeRewardData item)
    {
        Data = item;
        _txtmGoal.SetTextSafe(StringUtil.FormatUI("WarFrenzyTime", item.GoalValue));
        // The switch is chosen by the name of the enum member, such as "Complete", so the
        // switcher's entries must match those names.
        _stateSwitcher.SetActiveSwitch($"{item.State}");
        _gauge.SetValueSafe(item.Share);
        _imgGaugePoint.SetActiveSafe(item.Share >= 1);
    }

    /// <summary>Plays the opening of the box. Ends at once for a box without that animation.</summary>
    public Task OnPlayReward() => AnimContainer?.PlayAnim("Reward") ?? Task.CompletedTask;

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _button.OnClick.Listen(Life, OnClicked);
    }

    private void OnClicked()
    {
        if (Data is not { } item)
            return;
        // With goals of 10 and 30 minutes and nothing claimed, 40 minutes make the second box
        // `None` with share 1, which gives the toast about the order. At 20 minutes its share is
        // 0.5, which gives the tooltip.
        if (item.State == EQuestState.Complete)
            MyCharacterContextManager.Instance.AccessTimeReward.CS_ACCESS_TIME_DAILY_REWARD(item).Forget();
        else if (item.State == EQuestState.Rewarded)
            UIToastManager.Instance.ShowToast("FailedAccessTimeRewardAlreadyRewarded");
        else if (item.Share >= 1)
            UIToastManager.Instance.ShowToast("FailedAcceptRewardOrder");
        else
            UITooltip.ShowTooltip<UITooltipRewardBox>(
                "ToolTip_DailyQuestPoint_Reward",
                _button.Owner,
                tooltip => tooltip.SetData(StringTable.GetUIString("ToolTip_DailyQuestPoint_Reward"), item.StuffParams)
            );
    }
}
