/*
 * Shows the next date of a season that has not opened yet. Each season message either fills the
 * window anew or, once the season is neither in Standby nor in Prepare, closes it.
 */
namespace Verdanth;

/// <summary>A window that counts down to the season's preparation, and then to its opening.</summary>
public sealed class UISvSEveCountdownPopup : UIPopupBase
{
    [Required]
    private Label _txtmTitle,
        _txtmSubTitle,
        _txtmUntil;

    [Required]
    private UIORVEKText _txtmCountDown;

    private static SVSInfoManager Season => SVSInfoManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Season.OnChangeState.Listen(_disposables, _ => OnSeasonChanged());
        SetData();
    }

    private void OnSeasonChanged()
    {
        if (Season.State is ESeasonState.Standby or ESeasonState.Prepare)
            SetData();
        else
            Close();
    }

    private void SetData()
    {
        if (Season.SeasonData is not { } season)
            return;
        // In Standby the clock runs to prepareTime, otherwise to openTime. When the state moves on
        // from Standby to Prepare, the same window therefore continues with the second date.
        var isStandby = Season.State == ESeasonState.Standby;
        _txtmTitle.Text = Season.Title;
        _txtmSubTitle.Text = Season.Subtitle;
        _txtmUntil.Text = isStandby ? StringUtil.FormatUI("Season_UntilPrepare") : StringUtil.FormatUI("Season_UntilOpen");
        _txtmCountDown.SetTime(isStandby ? season.prepareTime : season.openTime);
    }
}
