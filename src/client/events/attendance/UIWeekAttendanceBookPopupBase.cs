using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The attendance book's window: the days with their rewards and stamps, and the time that is left.</summary>
public sealed class UIWeekAttendanceBookPopupBase : UIPopupBase
{
    private Label? _txtmTimeLeft;
    private List<UIWeekAttendanceBookItemBase> _weeklyRewards = [];

    // Seconds after the client's midnight at which the new day's attendance is checked. The server's midnight may be a moment later.
    private const float SecondsAfterMidnight = 2;

    // A reward that came before the window was open: its day, and the first day whose stamp is still to be played.
    private (int Day, int FirstNew)? _pending;
    private bool _isShown;

    private static AttendanceManager Attendance => AttendanceManager.Instance;

    /// <summary>
    /// Plays the stamps of all days after that of `savedRewardTId`, up to the day of `rewardTId`, whose reward then flies to its counter.
    /// The stamp of `rewardTId` is played in any case.
    /// </summary>
    public void OnWeekAttendanceReward(int rewardTId, int savedRewardTId)
    {
        var day = AttendanceManager.OrderOf(rewardTId);
        _pending = (day, Math.Min(day, AttendanceManager.OrderOf(savedRewardTId) + 1));
        if (_isShown)
            PlayPending();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _weeklyRewards.ShowEach(AttendanceManager.Book.RewardInfoList, static (item, day) => item.SetData(day));
        Attendance.OnWeekAttendanceCheck.Listen(_disposables, ShowStamps);
        ShowStamps();
        _disposables.Run(CountDown);
        Check();
        TimeUtil.OnDayHasPassed.Subscribe(_disposables, _ => Util.DelayedCall(Check, SecondsAfterMidnight).EndWith(_disposables));
        ContentsManager.Instance.DelReddot(EContentsType.WeekAttendanceBook);
    }

    protected override void HandleOpenComplete()
    {
        base.HandleOpenComplete();
        _isShown = true;
        PlayPending();
    }

    protected override void HandleRelease()
    {
        _isShown = false;
        _pending = null;
        if (!IsExiting)
            Attendance.OnBookClosed();
        base.HandleRelease();
    }

    private static void Check() => Attendance.RequestForWeeklyAttendanceCheck(useCache: true).Forget();

    private void ShowStamps()
    {
        var last = _pending?.FirstNew - 1 ?? AttendanceManager.OrderOf(Attendance.LastRewardTId);
        foreach (var item in _weeklyRewards)
            item.SetAsComplete(item.Order <= last);
    }

    private void PlayPending()
    {
        if (_pending is not var (day, firstNew))
            return;
        _pending = null;
        ShowStamps();
        foreach (var item in _weeklyRewards.Where(item => item.Order >= firstNew && item.Order <= day))
            item.PlayStamp();
        _weeklyRewards.Find(item => item.Order == day)?.PlayTrails();
    }

    private async Task CountDown(CancellationToken token)
    {
        while (true)
        {
            var left = Attendance.ExpireDate - TimeUtil.Now;
            var time = TimeStringFormatter.GetTimeString(left ?? TimeSpan.Zero, TimeStringFormatter.ETimeFormat.CountDown);
            _txtmTimeLeft.SetTextSafe(left is null ? "" : StringUtil.FormatUI("WeekAttendanceBookPopup_RemainTime", time));
            await Wait.RealSeconds(0.25, token);
        }
    }
}
