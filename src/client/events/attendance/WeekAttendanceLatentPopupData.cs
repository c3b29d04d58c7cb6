namespace Verdanth;

/// <summary>The attendance book, while it waits to open by itself over a main screen without windows.</summary>
public sealed class WeekAttendanceLatentPopupData : LatentPopupOpenManager.LatentPopupData
{
    private readonly QuietMoment _moment = new(QuietMoment.ShortSeconds);
    private int _lastRewardTId = AttendanceManager.NoDay;
    private int _savedLastRewardTId = AttendanceManager.NoDay;

    private bool _hasOpened;

    public override bool IsOver => _hasOpened || AttendanceManager.Instance.HasExpired();

    /// <summary>
    /// Sets the day whose reward the book will show. The book will also play the stamps of all days after that of `savedRewardTId`.
    /// </summary>
    public void SetReward(int rewardTId, int savedRewardTId) => (_lastRewardTId, _savedLastRewardTId) = (rewardTId, savedRewardTId);

    public override bool CanOpenPopup() =>
        UISceneManager.Instance is { CurrentScene: { IsReady: true, Node.Id: "DefaultScene" } }
        && !AttendanceManager.Instance.IsCityCelebrating
        && _moment.HasCome();

    public override string GetPopupId() => "UIWeekAttendanceBookPopup";

    public override void Initialize(UIPopupBase popup)
    {
        _hasOpened = true;
        if (_lastRewardTId != AttendanceManager.NoDay)
            (popup as UIWeekAttendanceBookPopupBase)?.OnWeekAttendanceReward(_lastRewardTId, _savedLastRewardTId);
    }
}
