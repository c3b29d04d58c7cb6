namespace Verdanth;

/// <summary>Shows the VIP points that the player has just got for today, and those of tomorrow.</summary>
public sealed class UIVipDailyRewardPopup : UIPopupBase
{
    /// <summary>The icon from which the points fly.</summary>
    [Required]
    public SceneObject DailyPointIcon;
    private Label? _todayText,
        _checkInText,
        _tomorrowText;

    public void SetData(long today, long checkIns, long tomorrow)
    {
        _todayText.SetTextSafe($"+{today}");
        _checkInText.SetTextSafe(StringUtil.FormatUI("VipCheckInDay", checkIns));
        _tomorrowText.SetTextSafe(StringUtil.FormatUI("VipTomorrowPoint", tomorrow));
    }
}
