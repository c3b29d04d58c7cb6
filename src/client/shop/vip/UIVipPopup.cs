/*
 * Runs the VIP window around a gauge that updates itself, the daily point box, and a panel for one
 * level. UpdatePopup redraws the box and returns to the player's own level; it runs at the start,
 * when the points change and when a day has passed. The arrows go through Browse to
 * UpdateContentUI. A click on the box sends the claim, plays the opening and passes the reply to
 * VipInfo, whose signal leads back to UpdatePopup, before the result popup opens.
 */
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// The VIP window: the player's VIP points, a box with more of them each day, and what each VIP level gives, one level at a time.
/// </summary>
public sealed class UIVipPopup : UIPopupBase
{
    [Required]
    private UIVipGauge _gauge;

    [Required]
    private UIVipContentPanel _contentPanel;

    [Required]
    private UIShopChest _pointBox;

    [Required]
    private UIORVEKButton _btnLeft;

    [Required]
    private UIORVEKButton _btnRight;
    private Label? _checkInText,
        _pointText,
        _resetTimeText;
    private Sprite? _pointIcon;

    /// <summary>
    /// Holds the countdown to midnight. UpdatePopup empties it before starting another, and
    /// HandleRelease ends the last one.
    /// </summary>
    private readonly Lifetime _today = new();
    /// <summary>
    /// The index in VipInfo.Levels of the level shown, which may differ from the player's own. It
    /// changes only after a row has been found, so it stays within the list.
    /// </summary>
    private int _curIdx;

    private static VipInfo Vip => MyCharacterContextManager.Instance.Vip;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UIVipPopup");

    /// <summary>Opens the window over the main screen, and closes everything else first.</summary>
    public static async Task OpenFromAnywhere()
    {
        // Checked before anything is closed, so that a locked feature or a VIP window already open
        // leaves the other popups alone.
        if (ContentsManager.Instance.TellLock(EContentsType.VIP) || UIManager.Instance.HasOpened<UIVipPopup>())
            return;
        UIManager.Instance.ClosePopupAll();
        await UISceneManager.Instance.OpenScene("DefaultScene");
        Open();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnLeft.OnClick.Listen(_disposables, () => Browse(-1).Forget());
        _btnRight.OnClick.Listen(_disposables, () => Browse(1).Forget());
        _pointBox.Button.OnClick.Listen(_disposables, () => OnClickPointDailyReward().Forget());
        Vip.OnVipPointChanged.Listen(_disposables, UpdatePopup);
        TimeUtil.OnDayHasPassed.Subscribe(_disposables, _ => UpdatePopup());
        ContentsManager.Instance.DelReddot(EContentsType.VIP);
        UpdatePopup();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _today.Clear();
    }

    private void UpdatePopup()
    {
        _today.Clear();
        _checkInText.SetTextSafe(StringUtil.FormatUI("VipCheckInDay", Vip.AttendCount));
        // With 4 days claimed, this names the points for the fifth. Once today's box is taken, it
        // therefore names those of the next day.
        _pointText.SetTextSafe(StringUtil.FormatUI("VipDailyPointText", PackageRules.VipPointsAfter(DataContext.Tables, Vip.AttendCount)));
        _resetTimeText.ShowCountDown(TimeUtil.Now.Date.AddDays(1), "Shop_NewDayIn", _today);
        _pointBox.SetState(Vip.ExistPointReward ? UIShopChest.ELook.Ready : UIShopChest.ELook.Open);
        // Uses the level as an index, as VipInfo.GetCurVipData does, so level n must be at
        // position n in the list.
        UpdateContentUI(Vip.VipLevel);
    }

    /// <summary>
    /// Shows the level at this index, and tells VipInfo, which works out the badges for lower and
    /// higher levels from it. An index outside the list changes nothing.
    /// </summary>
    private void UpdateContentUI(int index)
    {
        if (VipInfo.Levels.ElementAtOrDefault(index) is not { } row)
            return;
        _curIdx = index;
        _btnLeft.SetActiveSafe(index > 0);
        _btnRight.SetActiveSafe(index < VipInfo.Levels.Count - 1);
        _contentPanel.SetData(row);
        Vip.UpdateVipIdx(row.Level);
    }

    private async Task Browse(int step)
    {
        await _contentPanel.PlayAnim("PanelClose");
        if (IsClosingOrClosed)
            return;
        // `_curIdx` is read after the wait, so a second click made meanwhile steps on from the
        // level shown by then.
        UpdateContentUI(_curIdx + step);
        await _contentPanel.PlayAnim("PanelOpen");
    }

    // Adds the points once the box has opened, even if the window was closed meanwhile.
    private async Task OnClickPointDailyReward()
    {
        // VipInfo learns of the claim only after the opening, so ExistPointReward would still let
        // a second click through until then.
        if (_pointBox.IsOpening)
            return;
        if (!Vip.ExistPointReward)
        {
            UIToastManager.Instance.ShowToast("FailedVipDailyPoint");
            return;
        }
        if (
            await NetworkManager.Instance.Send<SC_VIP_POINT_DAILY_REWARD>(new CS_VIP_POINT_DAILY_REWARD())
            is not { result: EResultCS.Success } reply
        )
            return;
        // Taken before the animation, so that the claim keeps its day. If the reply comes just
        // before midnight and the box finishes opening after it, the later time would date the
        // claim to the next day.
        var repliedAt = TimeUtil.Now;
        await _pointBox.PlayOpening();
        // Also sets VipLevelUp, which OnPointResultClosed reads later.
        Vip.UpdateVipData(reply, repliedAt);
        if (!IsClosingOrClosed)
            ShowPointResult(reply.attendanceCount);
    }

    private void ShowPointResult(long checkIns)
    {
        // The reply's count already includes today. With checkIns at 5, today's points are those
        // after 4 days, and tomorrow's are those after 5.
        var points = PackageRules.VipPointsAfter(DataContext.Tables, checkIns - 1);
        UIManager.Instance.OpenPopupAsync<UIVipDailyRewardPopup>(
            "UIVipDailyRewardPopup",
            result =>
            {
                result.SetData(points, checkIns, PackageRules.VipPointsAfter(DataContext.Tables, checkIns));
                result.ClosedEvent.Subscribe(_disposables, _ => OnPointResultClosed(result, points));
            }
        );
    }

    private void OnPointResultClosed(UIVipDailyRewardPopup result, long points)
    {
        // A new level opens its own popup in place of the points' flight to the crest.
        if (Vip.VipLevelUp)
            UIVipPopupLevelUp.Open();
        else
            TrailEffectManager
                .Instance.AsyncTrailOnContentRewardAcquire(
                    icon => icon.SetData(_pointIcon, null, points).Apply(),
                    result.DailyPointIcon,
                    _gauge.Crest.Owner
                )
                .Forget();
    }
}
