using Engine;

namespace Verdanth;

/// <summary>Today's VIP points, and tomorrow's.</summary>
public sealed class UIVipDailyRewardPopup : UIPopupBase
{
    /// <summary>The points fly from here.</summary>
    [Required]
    public SceneObject DailyPointIcon = null!;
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
