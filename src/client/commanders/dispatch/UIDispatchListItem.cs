/*
 * Shows one mission and sends the player's choice about it to DispatchControl. SetData stores the
 * row and fills the parts that depend on it, then calls ShowState, which picks the set of widgets
 * for the mission's state. A periodic call repeats only ShowState, so the state can move on
 * without new data. The button handlers read the stored row at the moment of the tap, so they act
 * on the mission shown last.
 */
using R3;
using static Verdanth.UIStuffIconContextParams;
using MissionRow = DataCenter.Dispatch.DataNode;

namespace Verdanth;

/// <summary>One mission in the list: its requirements, price and rewards, and the buttons that fit its state.</summary>
public sealed class UIDispatchListItem : UIWidget
{
    private readonly AssetSlot<Sprite> _randomIcon = new();

    [Required]
    private DispatchInfo _dispatchInfo;

    [Required]
    private UIStuffIcon _reward,
        _randomReward;

    [Required]
    private UICostButtonWidget _dispatchStartBtn;

    [Required]
    private UITimerSlider _remainTime;
    private UIWidgetSwitcherList? _states;
    private UIORVEKButton? _cancelBtn,
        _completeBtn,
        _dimmedBtn;
    private SceneObject? _bonusGO;
    private Label? _dispatchTime;
    private MissionRow _dataNode = null!;

    private static DispatchControl Missions => DispatchControl.Instance;

    public void SetData(MissionRow row)
    {
        _dataNode = row;
        var (cost, reward) = (row.DispatchCostNode, row.RewardDataNode.FixedRewardNode);
        _dispatchInfo.SetData(row);
        _bonusGO.SetActiveSafe(Missions.IsBonus(row.TemplateId));
        // DispatchTime counts minutes: 59 is still shown as minutes, while 60 becomes 1 hour and
        // 120 becomes 2 hours.
        _dispatchTime.SetTextSafe(
            row.DispatchTime < 60
                ? StringUtil.FormatUI("Dispatch_Minutes", row.DispatchTime)
                : StringUtil.FormatUI("Dispatch_Hours", row.DispatchTime / 60)
        );
        _reward.SetData(reward, ShowTooltipOnly).Apply();
        // The random reward is not one known item, so it gets only a picture and the amount 0, and
        // ShowAmount is switched off before Apply to keep that 0 out of sight.
        _randomReward.SetData(_randomIcon.Get(row.RewardDataNode.RandomRewardNode.Icon, Life), null, 0);
        _randomReward.ShowAmount = false;
        _randomReward.Apply();
        _dispatchStartBtn.SetCost(new(cost, UseColorOnly));
        // Only a mission with dispatch data has a start time. The end is worked out from that
        // start and the row's duration; without an entry the slider is not touched.
        if (Missions.GetDispatchData(row.TemplateId) is { } entry)
            _remainTime.SetData(entry.startTime, DispatchControl.GetDispatchCompleteTime(entry.startTime, row.DispatchTime));
        ShowState();
    }

    protected override void CheckBindings()
    {
        _randomReward.ClickedEvent.Subscribe(Life, _ => OnClickedTooltipForRandom());
        _dispatchStartBtn.Button.OnClick.Listen(Life, OnClickedDispatchStart);
        _cancelBtn?.OnClick.Listen(Life, OnClickedCancel);
        _completeBtn?.OnClick.Listen(Life, () => Missions.RequestDispatchComplete(_dataNode).Forget());
        // This button starts nothing; a tap only tells the player why.
        _dimmedBtn?.OnClick.Listen(Life, static () => UIToastManager.Instance.ShowToast("FailedStartDispatch_CompleteArea"));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Time alone can change the state, so it is read again at an interval of 1 until
        // _disposables ends the call.
        Util.PeriodicCall(ShowState, 1).EndWith(_disposables);
    }

    private void ShowState()
    {
        // The periodic call may run before the first SetData, when the row is still null in spite
        // of its declared type. The state's name is the switch key, so the entries of _states must
        // carry the same names as the states.
        if (_dataNode is not null)
            _states.SetActiveSwitchSafe(Missions.GetState(_dataNode).ToString());
    }

    private void OnClickedDispatchStart()
    {
        // Kept in a local because the popup opens asynchronously: its callback must get the tapped
        // mission even if this item has been given another row by then.
        var row = _dataNode;
        if (Missions.IsDispatchable)
            UIManager.Instance.OpenPopupAsync<UIDispatchCommanderSelectPopup>(
                "UIDispatchCommanderSelectPopup",
                popup => popup.SetData(row)
            );
        else
            UIToastManager.Instance.ShowToast("ServerError_FailedDispatch_DispatchCountOver");
    }

    private void OnClickedCancel()
    {
        // Read before the question is asked, so that the answer cancels the mission that was
        // tapped, whatever row the item holds later.
        var id = _dataNode.TemplateId;
        UIManager.Instance.Ask("UIDispatchCancelInfoPopup", () => Missions.RequestDispatchCancel(id).Forget());
    }

    private void OnClickedTooltipForRandom()
    {
        var random = _dataNode.RewardDataNode.RandomRewardNode;
        // The query is deferred: sorting and wrapping happen when the tooltip reads the sequence.
        // The number in the text is RewardCount, not the length of this list.
        var rewards = random.RewardList.OrderBy(static one => one.Order).Select(static one => new UIStuffIcon.DataParam(one));
        UITooltip.ShowTooltip<UITooltipRewardBox>(
            "ToolTip_DispatchRandomRewardInfo",
            _randomReward.Owner,
            tooltip => tooltip.SetData(StringUtil.FormatUI("DispatchRandomRewardInfoToolTip", random.RewardCount), rewards)
        );
    }
}
