using Engine;

namespace Verdanth;

/// <summary>
/// The bar of one running job, with what it brings. Its template decides the rest: a picture, a cancel button, and whether the
/// description stands by itself or takes turns with the time.
/// </summary>
public sealed class UITimeJobTimerSlider : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private UITimerSlider _bar = null!;

    private Picture? _stuffIconOptional;
    private Label? _txtzDescription;

    /// <summary>The bar's time, where the description is to take turns with it.</summary>
    private Label? _txtzTimer;
    private UIORVEKButton? _buttonCancel;

    private TimerJob? _job;
    private Action? _cancelAction;
    private IDisposable? _fadeTextRoutine;

    /// <summary>Without a job nothing changes. The cancel button is there only with an action, which runs once the job is given up.</summary>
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
        _stuffIconOptional.SetSpriteSafe(_sprite.Get(job.GetImagePath(), Life));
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

    // Begins with the time, and stays with it while there is no job.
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
