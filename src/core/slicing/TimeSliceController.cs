namespace Verdanth;

/// <summary>
/// Shares out 15 ms of each frame: first to received messages, then to general work, then a little to recurring work. Cosmetic jobs follow,
/// beginning with the kinds that still run after a slow frame.
/// </summary>
public sealed class TimeSliceController : RuntimePart
{
    /// <summary>Milliseconds of each frame for messages, general and recurring work.</summary>
    public const double TimeSlice = 15;

    private const double NetSliceMs = 5;
    private const double IntervalSliceMs = 2;

    private readonly List<ICancelableThrottler> _cancelableThrottlers = [];
    private double _lastTimeStamp = double.MinValue;
    private volatile bool _clearFlag;

    public static TimeSliceController Instance => Runtime.Part<TimeSliceController>();

    /// <summary>How many times `Clear` has dropped the waiting work.</summary>
    public int Clears { get; private set; }

    internal TimeSliceThrottler Net { get; } = new();
    internal TimeSliceThrottler General { get; } = new();
    internal TimeSliceThrottler Interval { get; } = new();

    internal static double Milliseconds => (GameClock.RealTime + GameClock.WorkTime) * 1000;

    protected override void Begin(Runtime runtime) => runtime.At(FrameStep.Tasks, Tick);

    public void AddCancelableThrottler(ICancelableThrottler throttler)
    {
        if (_cancelableThrottlers.Contains(throttler))
            return;
        _cancelableThrottlers.Add(throttler);
        _cancelableThrottlers.Sort((a, b) => b.Tolerance - a.Tolerance);
    }

    /// <summary>
    /// Drops all waiting work except recurring work that is due. A call from another thread takes effect in the next frame.
    /// </summary>
    public void Clear()
    {
        if (!FrameLoop.IsMainThread)
        {
            _clearFlag = true;
            return;
        }
        _clearFlag = false;
        Clears++;
        Net.Clear(false);
        General.Clear(false);
        Interval.Clear(true);
        // All throttlers are removed, and each is added again with its next job. Otherwise those of an ended game would keep the game's
        // objects in memory.
        var throttlers = _cancelableThrottlers.ToArray();
        _cancelableThrottlers.Clear();
        foreach (var throttler in throttlers)
            throttler.Clear();
    }

    private void Tick()
    {
        if (CoreGame.Current.IsQuitting)
            return;
        if (_clearFlag)
            Clear();

        var start = Milliseconds;
        Net.DoReservedAction(NetSliceMs);
        if (Left() is > 0 and var general)
            General.DoReservedAction(general);
        if (Left() is > 0 and var interval)
            Interval.DoReservedAction(Math.Min(interval, IntervalSliceMs));

        var cosmetic = Milliseconds;
        var gap = start - _lastTimeStamp;
        _lastTimeStamp = start;
        for (var i = 0; i < _cancelableThrottlers.Count; i++)
        {
            var throttler = _cancelableThrottlers[i];
            throttler.Tick(gap > throttler.Tolerance ? 0 : throttler.Tolerance - (Milliseconds - cosmetic));
        }

        double Left() => TimeSlice - (Milliseconds - start);
    }
}
