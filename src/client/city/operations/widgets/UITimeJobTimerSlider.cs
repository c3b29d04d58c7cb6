namespace Verdanth;

/// <summary>
/// The progress bar of a running job, with what the job brings. The template decides whether there is a picture or a cancel button, and
/// whether the description has a label of its own or alternates with the time.
/// </summary>
public sealed class UITimeJobTimerSlider : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private UITimerSlider _bar;

    private Picture? _stuffIconOptional;
    private Label? _txtzDescription;

    // The label for the time, if the description alternates with the time; else null.
    private Label? _txtzTimer;
    private UIORVEKButton? _buttonCancel;

    private TimerJob? _job;
    private Action? _cancelAction;
    private IDisposable? _fadeTextRoutine;

    /// <summary>
    /// Shows the job; null changes nothing. There is a cancel button only with `cancelAction`, which runs once the job is cancelled.
    /// </summary>
    public void SetData(TimerJob? job, Action? cancelAction = null, bool showStuff = true)
    {
        if (job is null)
            return;
        var isAnother = job != _job;
        (_job, _cancelAction) = (job, cancelAction);
        _bar.SetData(job);
        _txtzDescription.SetTextSafe(job.GetStatus());
        _buttonCancel.SetActiveSafe(cancelAction is not null && !job.IsDone());
        _stuffIconOptional.SetActiveSafe(showStuff);
        _stuffIconOptional.SetSpriteSafe(_sprite.Get(job.LargePicture, Life));
        if (isAnother)
            TakeTurns();
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _buttonCancel.OrNull()?.OnClick.Listen(_disposables, () => _job?.CancelJob(_cancelAction));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        (_job, _cancelAction) = (null, null);
        TakeTurns();
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        TakeTurns();
    }

    // Lets time and description alternate, beginning with the time. Without a job the time stays.
    private void TakeTurns()
    {
        _fadeTextRoutine?.Dispose();
        _fadeTextRoutine = null;
        if (!_txtzTimer.IsAlive() || !_txtzDescription.IsAlive())
            return;
        _txtzTimer.Color = _txtzTimer.Color.WithAlpha(1);
        _txtzDescription.Color = _txtzDescription.Color.WithAlpha(0);
        if (_job is not null && Owner.ActiveInTree && UIDefaultConfig.TryGetInstance(out var config))
            _fadeTextRoutine = config.BuildingProgressFadeRoutine(_txtzTimer, _txtzDescription, Shown);
    }
}
