/*
 * Looks up the working scout afresh from `ScoutManager` at each use, so every scout update both
 * refills the bar and decides again whether it shows.
 */
namespace Verdanth;

/// <summary>
/// The progress bar over a memorial that a scout restores or wakes. Its text alternates between the kind of work and the remaining time.
/// </summary>
public sealed class UIMemorialProgressFloating : UIFloatingTypeBase<MemorialPlace>
{
    [Required]
    private UITimerSlider _sliderProgress;

    [Required]
    private Label _txtmStatus,
        _txtmEndTime;

    private readonly Lifetime _fading = new();

    /// <summary>
    /// Only a scout that is already staying at its target counts, so one still on its way gives
    /// null.
    /// </summary>
    private FieldObjectScoutTroop? Worker =>
        ScoutManager
            .Instance.Scouts.Select(static scout => scout.ScoutTroop)
            .FirstOrDefault(troop => troop is { IsScoutStaying: true } && troop.TargetObjectId == Floatable?.MemorialObjectData?.ObjectId);

    protected override bool CheckActive() => Worker is not null && LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until)
    {
        // The fade goes on after `UpdateProperty` returns, so it has to be ended together with the
        // binding.
        until.OnEnd(_fading.Clear);
        ScoutManager.Instance.OnUpdateScout.Listen(
            until,
            () =>
            {
                UpdateProperty();
                UpdateActive();
            }
        );
    }

    protected override void UpdateProperty()
    {
        // Ends the previous call's fade first, even if no scout is found below; otherwise two
        // fades would change the same labels.
        _fading.Clear();
        if (Worker is not { } scout || scout.GetWorkSpan() is not var (start, end))
            return;
        _sliderProgress.SetData(start, end);
        _txtmStatus.Text =
            scout.ScoutState == EScoutState.MemorialActivating
                ? StringUtil.FormatUI("MemorialActivating")
                : StringUtil.FormatUI("MemorialRestoring");
        // An interrupted fade can leave both labels half transparent, so each starts again from a
        // fixed state: time visible, status hidden.
        _txtmEndTime.Color = _txtmEndTime.Color.WithAlpha(1);
        _txtmStatus.Color = _txtmStatus.Color.WithAlpha(0);
        UIDefaultConfig.Instance.BuildingProgressFadeRoutine(_txtmEndTime, _txtmStatus, _fading);
    }
}
