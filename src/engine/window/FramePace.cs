using System.Diagnostics;
using Raylib_cs;

namespace Engine;

/// <summary>Spaces the frames evenly: with the monitor's own beat where it has the wanted rate, else by waiting.</summary>
internal sealed class FramePace
{
    private static readonly long Second = Stopwatch.Frequency;

    // While the player waits for the game, its pictures come this often, and its frames as soon as there is something to do.
    private static readonly long HurriedPicture = Second / 30;
    private static readonly long HurriedFrame = Second / 1000;

    private static readonly long Idle = Second / 4;

    private long _next,
        _toldAt,
        _endedAt;
    private int _rate,
        _early;
    private int? _vSyncCount;
    private bool _withMonitor;

    /// <summary>How long the monitor holds up a picture that is ready now; nothing where the beat is ours.</summary>
    public TimeSpan RestBeforeShowing =>
        _withMonitor ? Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), _next + Second / _rate) : TimeSpan.Zero;

    /// <summary>Waits until the next frame is due; meanwhile `listen` hears what the player does.</summary>
    public void Wait(int rate, bool shown, Action listen)
    {
        if (Screen.VSyncCount is > 0 and var beats)
            rate = Math.Max(1, Math.Max(60, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor())) / beats);
        if (rate != _rate || Screen.VSyncCount != _vSyncCount)
            Choose(rate);
        var period = Second / rate;
        var now = Stopwatch.GetTimestamp();
        // Late frames are not made up for, or a hitch would be followed by a rush. After a hurry the next picture may be due much later.
        _next = Math.Clamp(_next + period, now, now + period);
        // The monitor's beat ends the frame; this only holds where it does not.
        var due = _withMonitor && shown ? _next - period / 8 : _next;
        // Some drivers show at once whatever is asked: then the beat is ours.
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

    /// <summary>False while nothing has come from other threads for a while: the game waits for something outside, and need not hurry.</summary>
    public bool HasNews(News news)
    {
        if (news.Await(0))
            _toldAt = Stopwatch.GetTimestamp();
        return Stopwatch.GetTimestamp() - _toldAt < Idle;
    }

    /// <summary>In a hurry most frames go by without a picture.</summary>
    public bool IsPictureDue => Stopwatch.GetTimestamp() >= _next;

    /// <summary>
    /// The frame need not keep a screen's pace: it ends with the next news from other threads, or after a moment. `drawing` is what its picture
    /// took, if it had one: on a slow machine pictures take a fifth of the time, not all of it.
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
            _next = now + Math.Max(HurriedPicture, 4 * (long)(taken.TotalSeconds * Second));
        var rest = _endedAt + HurriedFrame - now;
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
