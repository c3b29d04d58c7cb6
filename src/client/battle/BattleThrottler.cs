namespace Verdanth;

/// <summary>
/// One kind of a fight's show, which is dropped when frames are slow. What concerns the player is little and must not be missed: it is shown
/// at once, however slow the game runs.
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
