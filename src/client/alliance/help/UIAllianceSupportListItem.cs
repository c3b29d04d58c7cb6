/*
 * Fills one row of the support list from an `AllianceSupportUserData`. `SetData` can run again on
 * the same row, so it writes all elements anew and ends the previous fade before it may start
 * another. `_turns` holds the running fade, and `HandleRelease` ends it together with the row.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The row of one request for help. On the player's own requests, the number of helpers and the time saved are shown in turn.
/// </summary>
public sealed class UIAllianceSupportListItem : UIWidget
{
    private const float FadeSeconds = 1;

    private readonly Lifetime _turns = new();

    [Required]
    private Label _progressCountText;

    [Required]
    private Label _reduceTimeText;
    private UIUserThumbnailWidget? _userThumbnail;
    private Label? _userNameText,
        _descText;
    private Slider? _progressSlider;
    private SceneObject? _ownMark,
        _reddot;

    public void SetData(AllianceSupportUserData data)
    {
        _userThumbnail?.UpdateProfileImage(data.UserProfileImageIndex);
        _userNameText.SetTextSafe(Markup.Literal(data.UserName));
        _descText.SetTextSafe(data.GetDesc());
        _ownMark.SetActiveSafe(data.IsRegistered);
        _reddot.SetActiveSafe(!data.IsRegistered);
        _progressSlider?.Value = data.GetProgressRatio();
        _progressCountText.Text = $"{data.CurCount}/{data.MaxCount}";
        var saved = TimeStringFormatter.GetTimeString(
            TimeSpan.FromSeconds(data.GetReduceTimeFromJob()),
            TimeStringFormatter.ETimeFormat.CountUp
        );
        _reduceTimeText.Text = StringUtil.FormatUI("AllySupportPopup_Saved", saved);

        _turns.Clear();
        // A fade that was cut short can leave either label half transparent, so both get fixed
        // values here. An ally's request starts no fade, so its row keeps showing the count, never
        // the saved time.
        _progressCountText.Color = _progressCountText.Color with { A = 1 };
        _reduceTimeText.Color = _reduceTimeText.Color with { A = 0 };
        // The setting is in milliseconds: 2500 gives 2.5 seconds.
        if (data.IsRegistered)
            UIDefaultConfig.FadeRoutine(
                _progressCountText,
                _reduceTimeText,
                _turns,
                EAllianceSetting.AllySupport_SwitchTime.GetNodeValue() / 1000f,
                FadeSeconds
            );
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _turns.Clear();
    }
}
