using Engine;

namespace Verdanth;

/// <summary>A place for one commander's walk through the city. After a walk it stays taken for `coolTime` seconds.</summary>
public sealed class CoolTimeSlot(int coolTime, Lifetime until)
{
    private IDisposable? _timer;

    public bool IsAssigned { get; private set; }

    /// <summary>Who holds it, 0 for nobody.</summary>
    public int CommanderTid { get; private set; }

    public void Assign(int tid)
    {
        StopTimer();
        (IsAssigned, CommanderTid) = (true, tid);
    }

    public void Release() => FreeAfter(coolTime);

    /// <summary>Holds all walks back for a short while.</summary>
    public void Activate()
    {
        IsAssigned = true;
        FreeAfter(coolTime / 6);
    }

    private void FreeAfter(int seconds)
    {
        StopTimer();
        _timer = Util.DelayedCall(() => (IsAssigned, CommanderTid) = (false, 0), seconds).EndWith(until);
    }

    private void StopTimer()
    {
        if (_timer is null)
            return;
        until.Remove(_timer);
        _timer.Dispose();
    }
}
