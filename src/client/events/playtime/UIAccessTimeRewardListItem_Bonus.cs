/*
 * Shows one bonus step and turns a tap on it into a claim or a toast. `SetData` keeps the step and
 * draws it; both buttons lead to `OnClicked`, which reads the step's state at the time of the tap.
 * `RewardLadder.Update` changes steps in place, so a tap follows the newest state even before the
 * row is drawn again.
 */
namespace Verdanth;

/// <summary>A bonus for a number of claimed daily rewards, with its part of the gauge.</summary>
public sealed class UIAccessTimeRewardListItem_Bonus : UIWidget
{
    private Label? _txtmGoalAmount;
    private UIStuffIcon? _rewardStuff;
    private Slider? _gauge;
    private SceneObject? _imgRewardPoint;
    private SceneObject? _goComplete;
    private SceneObject? _goRewarded;
    private UIORVEKButton? _btnNotClear;
    private UIORVEKButton? _btnComplete;

    private AccessTimeRewardData? _bonusRewardData;

    public void SetData(AccessTimeRewardData item)
    {
        _bonusRewardData = item;
        _txtmGoalAmount.SetTextSafe(StringUtil.FormatUI("AccessTimeReward_BonusRewardTimes", item.GoalValue));
        _gauge.SetValueSafe(item.Share);
        // `Share` is 1 once the goal is reached, even while an earlier bonus is unclaimed, so the
        // point can be lit in the state `None`.
        _imgRewardPoint.SetActiveSafe(item.Share >= 1);
        _goComplete.SetActiveSafe(item.State == EQuestState.Complete);
        _btnComplete.SetActiveSafe(item.State == EQuestState.Complete);
        _goRewarded.SetActiveSafe(item.State == EQuestState.Rewarded);
        _rewardStuff.OrNull()?.SetData(item.StuffParams.FirstOrDefault()).Apply();
        _rewardStuff
            .OrNull()
            ?.UpdateButtonState(item.State == EQuestState.Rewarded ? EUIButtonState.Disable : EUIButtonState.Normal, bApply: true);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnNotClear?.OnClick.Listen(Life, OnClicked);
        _btnComplete?.OnClick.Listen(Life, OnClicked);
    }

    private void OnClicked()
    {
        // A tap does nothing in the state `Progress` or before the first `SetData`.
        switch (_bonusRewardData?.State)
        {
            case EQuestState.Complete:
                MyCharacterContextManager.Instance.AccessTimeReward.CS_ACCESS_TIME_BONUS_REWARD(_bonusRewardData).Forget();
                break;
            case EQuestState.Rewarded:
                UIToastManager.Instance.ShowToast("FailedAccessTimeRewardAlreadyRewarded");
                break;
            case EQuestState.None:
                UIToastManager.Instance.ShowToast("FailedAcceptRewardOrder");
                break;
        }
    }
}
