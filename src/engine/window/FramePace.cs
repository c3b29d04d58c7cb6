using System.Diagnostics;
using Raylib_cs;

namespace Engine;

/// <summary>Spaces the frames evenly. The monitor does so if it has the wanted rate; otherwise this class waits.</summary>
internal sealed class FramePace
{
    private static readonly long Second = Stopwatch.Frequency;

    // Time between two pictures while the player waits for the game to load.
    private static readonly long HurriedPictureInterval = Second / 30;

    // While the game loads, a frame waits at most this long for news from other threads.
    private static readonly long MaxHurriedWait = Second / 1000;

    // The game stops hurrying when other threads have brought nothing for this long.
    private static readonly long Idle = Second / 4;

    private long _next,
        _toldAt,
        _endedAt;
    private int _rate,
        _early;
    private int? _vSyncCount;
    private bool _withMonitor;

    /// <summary>How long the monitor holds up a picture that is ready now. Zero when this class waits instead of the monitor.</summary>
    public TimeSpan RestBeforeShowing =>
        _withMonitor ? Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), _next + Second / _rate) : TimeSpan.Zero;

    /// <summary>Waits until the next frame is due. Meanwhile `listen` reads what the player does.</summary>
    public void Wait(int rate, bool shown, Action listen)
    {
        if (Screen.VSyncCount is > 0 and var beats)
            rate = Math.Max(1, Math.Max(60, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor())) / beats);
        if (rate != _rate || Screen.VSyncCount != _vSyncCount)
            Choose(rate);
        var period = Second / rate;
        var now = Stopwatch.GetTimestamp();
        // Late frames are not made up for, or a hitch would be followed by a rush. After `Hurry` the next picture may be due much later,
        // and is brought forward.
        _next = Math.Clamp(_next + period, now, now + period);
        // Usually the wait for the monitor's vertical sync has filled the frame. If not, this class waits, but an eighth of a frame less.
        var due = _withMonitor && shown ? _next - period / 8 : _next;
        // Some drivers show a picture at once, even when told to wait for the monitor. After enough such frames, this class waits instead.
        _early = now < due ? _early + 1 : 0;
        Runtime.Part<HeapRest>().Use(Stopwatch.GetElapsedTime(now, due));
        if (_early > 30)
            _withMonitor = false;
        for (now = Stopwatch.GetTimestamp(); now < due; now = Stopwatch.GetTimestamp())
        {
            // Sleeping takes up to a millisecond longer than told.
            if (due - now > Second / 500)
                Thread.Sleep(1);
            else
                Thread.SpinWait(50);
            if (due - now > Second / 250)
                listen();
        }
        if (_withMonitor && shown)
            _next = now;
    }

    /// <summary>
    /// Whether other threads have brought anything lately. If not, the game waits for something outside, and need not hurry.
    /// </summary>
    public bool HasNews(News news)
    {
        if (news.Await(0))
            _toldAt = Stopwatch.GetTimestamp();
        return Stopwatch.GetTimestamp() - _toldAt < Idle;
    }

    /// <summary>Whether the next picture is due. While the game hurries, most frames have none.</summary>
    public bool IsPictureDue => Stopwatch.GetTimestamp() >= _next;

    /// <summary>
    /// Ends a frame while the game loads: waits for news from other threads, but at most `MaxHurriedWait`. `drawing` is the time that the
    /// frame's picture took, or null without one. No other picture is due for at least four times as long, so that pictures take at most a
    /// fifth of the time.
    /// </summary>
    public void Hurry(News news, TimeSpan? drawing)
    {
        if (_withMonitor)
        {
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
            (_withMonitor, _rate) = (false, 0);
        }
        var now = Stopwatch.GetTimestamp();
        if (drawing is { } taken)
            _next = now + Math.Max(HurriedPictureInterval, 4 * (long)(taken.TotalSeconds * Second));
        var rest = _endedAt + MaxHurriedWait - now;
        if (news.Await((int)Math.Ceiling(rest * 1000.0 / Second)))
            _toldAt = now;
        _endedAt = Stopwatch.GetTimestamp();
    }

    private void Choose(int rate)
    {
        _rate = rate;
        _vSyncCount = Screen.VSyncCount;
        _withMonitor = _vSyncCount != 0 && Math.Abs(Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) - rate) <= 1;
        if (_withMonitor)
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
        else
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
    }
}
