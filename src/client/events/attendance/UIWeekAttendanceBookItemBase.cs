/*
 * Shows one day of the attendance book. The window fills it through SetData and then drives it
 * from outside: SetAsComplete sets the stamped state, while PlayStamp and PlayTrails only animate
 * and leave that state alone.
 */
using DataCenter.WeekAttendanceBook;

namespace Verdanth;

/// <summary>One day of the attendance book.</summary>
public sealed class UIWeekAttendanceBookItemBase : UIWidget
{
    private const string StampAnimation = "PlayEffect";

    private Label? _txtmDate;
    private UIBaseItemList? _rewards;
    private UIORVEKButton? _btnComplete;

    /// <summary>The day's number, from 1.</summary>
    public int Order { get; private set; }

    public void SetData(RewardInfoNode day)
    {
        Order = day.Order;
        _txtmDate.SetTextSafe(StringUtil.FormatUI("WeekAttendanceBook_Day", Order));
        _rewards.ShowRewards(QuestRewards.Of(day.RewardList));
    }

    public void SetAsComplete(bool isComplete) => _btnComplete.SetActiveSafe(isComplete);

    public void PlayStamp() => AnimContainer?.PlayAnim(StampAnimation).Forget();

    public void PlayTrails() => _rewards.PlayTrails();

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // SetAsComplete activates this button only for stamped days, so a tap just answers that
        // the reward is already taken.
        _btnComplete?.OnClick.Listen(Life, static () => UIToastManager.Instance.ShowToast("FailedAlreadyWeekAttendanceBookReward"));
    }
}
