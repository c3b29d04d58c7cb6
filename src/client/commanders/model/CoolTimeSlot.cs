namespace Verdanth;

/// <summary>
/// Limits how many commanders walk to a building to bless it: each needs a free slot, which stays taken for `coolTime` seconds after the
/// walk.
/// </summary>
public sealed class CoolTimeSlot(int coolTime, Lifetime until)
{
    private IDisposable? _timer;

    public bool IsAssigned { get; private set; }

    /// <summary>The template id of the commander who has the slot; 0 for none.</summary>
    public int CommanderTid { get; private set; }

    public void Assign(int tid)
    {
        StopTimer();
        (IsAssigned, CommanderTid) = (true, tid);
    }

    public void Release() => FreeAfter(coolTime);

    /// <summary>Keeps the slot taken for a sixth of `coolTime`, so that the first walk begins some time after the city is shown.</summary>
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
