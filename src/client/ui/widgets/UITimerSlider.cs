using DataCenter;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>
/// A bar that fills while time passes, and shows the time that is left. It can also grow by an amount, such as experience.
/// </summary>
public sealed class UITimerSlider : UIWidget
{
    private const float AlmostFull = 0.9999f;

    // The most by which the bar grows in a second, as a multiple of its length. So one can see that a speed-up fills it.
    private const float MostGrowthPerSecond = 2;

    private readonly TweenSlot _sliderTweener = new();
    private Picture? _bar;

    // Shows the time that is left, or `ReduceEndDate` if the template binds the label to a time.
    private Label? _time;

    // How many seconds the bar takes to grow: for each per cent, and at most. Unless `_fixedDuration` is 0, it replaces both.
    private float _durationForOnePercent = 0.02f,
        _maxDuration = 1,
        _fixedDuration;

    private TimerJob? _job;
    private (DateTime Start, DateTime End, DateTime ReducedEnd)? _span;
    private int _shown = -1;

    /// <summary>Whether the bar is full when a span of time begins, and runs empty.</summary>
    public bool RunsEmpty { get; set; }

    /// <summary>How full the bar is, from 0 to 1.</summary>
    public float Value
    {
        get => _bar.OrNull()?.Amount ?? 0;
        private set
        {
            if (_bar.IsAlive())
                _bar.Amount = Math.Clamp(value, 0, 1);
        }
    }

    /// <summary>When the job will be done, with all speed-ups.</summary>
    public DateTime ReduceEndDate => _job?.GetReduceEndTime() ?? _span?.ReducedEnd ?? default;

    /// <summary>Shows the progress of the job, with all speed-ups. Null empties the bar.</summary>
    public void SetData(TimerJob? job)
    {
        (_job, _span, _shown) = (job, null, -1);
        if (job is null)
            Show(0, null);
        else
            ShowTime();
    }

    /// <summary>
    /// Shows the progress from `start` to `end`. If a speed-up has moved the end to `reducedEnd`, the time saved counts as passed.
    /// </summary>
    public void SetData(DateTime start, DateTime end, DateTime? reducedEnd = null)
    {
        (_job, _span, _shown) = (null, (start, end, reducedEnd ?? end), -1);
        ShowTime();
    }

    /// <summary>Fills the bar to a fixed fraction, with a text instead of a time.</summary>
    public void SetRatioOneTime(float ratio, string text = "")
    {
        (_job, _span, _shown) = (null, null, -1);
        Show(ratio, null);
        _time.SetTextSafe(text);
    }

    /// <summary>
    /// Lets the bar grow by a fraction of its length. With `isSliderReturnToZero` it begins anew whenever it is full. If `isLevelup` is set
    /// as well, 99.99 % counts as full, since rounding may keep the bar just below a new level.
    /// </summary>
    public void PlayEffect(
        float progressBarIncreaseAmount,
        Action<float>? onSetCountValues = null,
        bool isSliderReturnToZero = false,
        Action? onComplete = null,
        bool isLevelup = false
    )
    {
        StopEffect();
        var reached = Value;
        _sliderTweener
            .Start(() =>
                Tween.Float(
                    Use,
                    () => reached,
                    value =>
                    {
                        reached = value;
                        if (isSliderReturnToZero)
                            value -= MathF.Floor(value);
                        if (isSliderReturnToZero && isLevelup && value >= AlmostFull)
                            value = 0;
                        Value = value;
                        onSetCountValues?.Invoke(value);
                    },
                    reached + progressBarIncreaseAmount,
                    GetDirectDuration(progressBarIncreaseAmount)
                )
            )
            .Ease(Ease.Linear)
            .OnEnd(() => onComplete?.Invoke());
    }

    /// <summary>Ends the growing at once: the bar shows its final value.</summary>
    public void StopEffect() => _sliderTweener.Complete();

    public float GetDirectDuration(float progressBarIncreaseAmount)
    {
        if (progressBarIncreaseAmount == 0)
            return 0;
        return _fixedDuration > 0 ? _fixedDuration : Math.Min(_maxDuration, _durationForOnePercent * progressBarIncreaseAmount * 100);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        StopEffect();
        (_job, _span) = (null, null);
    }

    protected override void OnFrame()
    {
        if (_job is null && _span is null)
            return;
        var before = Value;
        ShowTime();
        Value = Math.Min(Value, before + MostGrowthPerSecond * (float)GameClock.Delta);
    }

    private void ShowTime()
    {
        if (_job is not null)
            Show(_job.GetPassedRatio(), _job.GetRemainSeconds());
        else if (_span is var (start, end, reducedEnd))
        {
            var left = reducedEnd - TimeUtil.Now;
            var passed = end > start ? 1 - (float)(left / (end - start)) : 0;
            Show(RunsEmpty ? 1 - passed : passed, (int)Math.Ceiling(left.TotalSeconds));
        }
    }

    private void Show(float ratio, int? seconds)
    {
        Value = ratio;
        var left = Math.Max(0, seconds ?? 0);
        if (left == _shown)
            return;
        _shown = left;
        if (seconds is null)
            _time.SetTextSafe("");
        else if (_time is UIORVEKText { ShowsTime: true } clock)
            clock.SetTime(ReduceEndDate);
        else
            _time.SetTextSafe(GetTimeString(TimeSpan.FromSeconds(left), ETimeFormat.CountDown));
    }
}
