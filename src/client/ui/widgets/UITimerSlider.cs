using DataCenter;
using Engine;
using static DataCenter.TimeStringFormatter;

namespace Verdanth;

/// <summary>A bar that fills while time passes, with what is left of it; or that grows by some amount, as experience does.</summary>
public sealed class UITimerSlider : UIWidget
{
    private const float AsGoodAsFull = 0.9999f;

    // Of the bar in a second: a speed-up is seen to fill it.
    private const float GlidePace = 2;

    private readonly TweenSlot _sliderTweener = new();
    private Picture? _bar;

    /// <summary>One that is bound to a time shows the end in its own format; any other counts down.</summary>
    private Label? _time;

    // Of an increase: seconds for one per cent of the bar, and at most. A fixed duration takes the place of both.
    private float _durationForOnePercent = 0.02f,
        _maxDuration = 1,
        _fixedDuration;

    private TimerJob? _job;
    private (DateTime Start, DateTime End, DateTime ReducedEnd)? _span;
    private int _shown = -1;

    /// <summary>A span of time begins with a full bar, which runs empty.</summary>
    public bool RunsEmpty { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Value
    {
        get => _bar.OrNull()?.Amount ?? 0;
        private set
        {
            if (_bar.IsAlive())
                _bar.Amount = Math.Clamp(value, 0, 1);
        }
    }

    /// <summary>When the work will be done, speed-ups included.</summary>
    public DateTime ReduceEndDate => _job?.GetReduceEndTime() ?? _span?.ReducedEnd ?? default;

    /// <summary>Follows the job, speed-ups included. Null empties the bar.</summary>
    public void SetData(TimerJob? job)
    {
        (_job, _span, _shown) = (job, null, -1);
        if (job is null)
            Show(0, null);
        else
            ShowTime();
    }

    /// <summary>The reduced end is the one that counts; the time that was taken off is filled from the start.</summary>
    public void SetData(DateTime start, DateTime end, DateTime? reducedEnd = null)
    {
        (_job, _span, _shown) = (null, (start, end, reducedEnd ?? end), -1);
        ShowTime();
    }

    /// <summary>Stands there from now on, without a time.</summary>
    public void SetRatioOneTime(float ratio)
    {
        (_job, _span, _shown) = (null, null, -1);
        Show(ratio, null);
    }

    /// <summary>
    /// Grows by a part of the bar. Whatever counts levels lets it begin anew at each full bar; after a new level a bar that is as good as
    /// full is empty.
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
                        if (isSliderReturnToZero && isLevelup && value >= AsGoodAsFull)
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

    /// <summary>Shows its end at once.</summary>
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
        Value = Math.Min(Value, before + GlidePace * (float)GameClock.Delta);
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
