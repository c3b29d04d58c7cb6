using DataCenter;
using Engine;

namespace Verdanth;

/// A bar that fills while work goes on, with the time that is left.
public sealed class UITimerSlider : UIWidget
{
    private Picture? _bar;
    private Label? _time;
    private TimerJob? _job;
    private int _shown = -1;

    /// Follows the job, speed-ups included. Null empties the bar.
    public void SetData(TimerJob? job)
    {
        (_job, _shown) = (job, -1);
        ShowTime();
    }

    protected override void OnFrame()
    {
        if (_job is not null) ShowTime();
    }

    private void ShowTime()
    {
        if (_bar.IsAlive()) _bar.Amount = _job is null ? 0 : Math.Clamp(_job.GetPassedRatio(), 0, 1);
        var left = _job is null ? 0 : Math.Max(0, _job.GetRemainSeconds());
        if (left == _shown) return;
        _shown = left;
        _time.SetTextSafe(_job is null ? "" : TimeStringFormatter.GetTimeString(TimeSpan.FromSeconds(left), TimeStringFormatter.ETimeFormat.CountDown));
    }
}
