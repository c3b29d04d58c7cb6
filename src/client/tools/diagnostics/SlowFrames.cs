using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using System.Text;

namespace Verdanth;

/// <summary>
/// Logs each frame that takes long enough for a player to notice, with what made it slow. The game's option `--frames` starts this.
/// </summary>
internal sealed class SlowFrames : RuntimePart
{
    private const double NoticeableMilliseconds = 33;

    private static readonly FrameStep[] Steps = Enum.GetValues<FrameStep>();

    private readonly double[] _times = new double[Steps.Length];
    private Totals _before;
    private long _last;

    protected override void Begin(Runtime runtime)
    {
        foreach (var step in Steps)
            runtime.At(step, () => End(step));
    }

    private void End(FrameStep step)
    {
        if (step == FrameStep.Poll)
            EndFrame();
        var now = Stopwatch.GetTimestamp();
        _times[(int)step] = step == FrameStep.Poll ? 0 : Stopwatch.GetElapsedTime(_last, now).TotalMilliseconds;
        _last = now;
    }

    private void EndFrame()
    {
        // Counts only the drawing in `Draw`, the frame's last step. The rest of that step waits until the next frame is due.
        if (Runtime.Current.Host is WindowHost window)
            _times[(int)FrameStep.Draw] = (window.DrawingTime + window.ShowingTime).TotalMilliseconds;
        var whole = _times.Sum();
        var now = Totals.Take();
        if (whole > NoticeableMilliseconds)
            Log.Info(Describe(whole, now));
        _before = now;
    }

    private string Describe(double whole, Totals now)
    {
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture, $"Frame {GameClock.Frame} took {whole:F0} ms:");
        foreach (var (step, time) in Steps.Zip(_times))
            if (time >= 1)
                text.Append(CultureInfo.InvariantCulture, $" {step} {time:F0}");
        text.Append(CultureInfo.InvariantCulture, $"; of them {(now.Compiling - _before.Compiling).TotalMilliseconds:F0} to compile");
        text.Append(CultureInfo.InvariantCulture, $" {now.Methods - _before.Methods} methods,");
        text.Append(CultureInfo.InvariantCulture, $" {(now.Collecting - _before.Collecting).TotalMilliseconds:F0} to collect garbage");
        return text.ToString();
    }

    /// <summary>What the runtime has spent since the start on compiling methods in this thread, and on collecting garbage.</summary>
    private readonly record struct Totals(TimeSpan Compiling, long Methods, TimeSpan Collecting)
    {
        public static Totals Take() =>
            new(
                JitInfo.GetCompilationTime(currentThread: true),
                JitInfo.GetCompiledMethodCount(currentThread: true),
                GC.GetTotalPauseDuration()
            );
    }
}
