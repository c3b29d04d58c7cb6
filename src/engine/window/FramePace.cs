using System.Diagnostics;
using Raylib_cs;

namespace Engine;

/// <summary>Spaces the frames evenly: with the monitor's own beat where it has the wanted rate, else by waiting.</summary>
internal sealed class FramePace
{
    private static readonly long Second = Stopwatch.Frequency;

    private long _next;
    private int _rate,
        _early;
    private int? _vSyncCount;
    private bool _withMonitor;

    /// <summary>Waits until the next frame is due; meanwhile `listen` hears what the player does.</summary>
    public void Wait(int rate, bool shown, Action listen)
    {
        if (Screen.VSyncCount is > 0 and var beats)
            rate = Math.Max(1, Math.Max(60, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor())) / beats);
        if (rate != _rate || Screen.VSyncCount != _vSyncCount)
            Choose(rate);
        var period = Second / rate;
        var now = Stopwatch.GetTimestamp();
        // Late frames are not made up for, or a hitch would be followed by a rush.
        _next = Math.Max(_next + period, now);
        // The monitor's beat ends the frame; this only holds where it does not.
        var due = _withMonitor && shown ? _next - period / 8 : _next;
        // Some drivers show at once whatever is asked: then the beat is ours.
        _early = now < due ? _early + 1 : 0;
        if (_early > 30)
            _withMonitor = false;
        for (; now < due; now = Stopwatch.GetTimestamp())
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
