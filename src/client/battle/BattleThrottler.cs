namespace Verdanth;

/// <summary>
/// Shows one kind of thing in fights, such as heals, and drops some of them when frames are slow. What concerns the player is always shown
/// at once, since the player must not miss it.
/// </summary>
public sealed class BattleThrottler<T>(Action<T> show, ECancelTolerance tolerance)
{
    private readonly Action<T> _show = show;
    private readonly CancelableThrottler<T> _throttler = new(show, tolerance);

    public void Enqueue(T job, bool concernsPlayer)
    {
        if (concernsPlayer)
            _show(job);
        else
            _throttler.Enqueue(job);
    }
}
