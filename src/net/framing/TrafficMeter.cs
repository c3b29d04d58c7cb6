using System.Diagnostics;

namespace NetworkMessage;

/// Counts the bytes and the work that are under way between the ends of local connections, so that a test which steps
/// the clock can wait until everything said was heard. Both ends share one.
public sealed class TrafficMeter
{
    private static readonly TimeSpan Lost = TimeSpan.FromMilliseconds(250);

    private long _underWay;
    private long _changes;

    /// Before bytes are sent or work is queued.
    public void Begin(long amount = 1)
    {
        Interlocked.Add(ref _underWay, amount);
        Interlocked.Increment(ref _changes);
    }

    /// After the same bytes were decoded and handed on, or the work was done.
    public void End(long amount = 1)
    {
        Interlocked.Add(ref _underWay, -amount);
        Interlocked.Increment(ref _changes);
    }

    public bool IsQuiet => Interlocked.Read(ref _underWay) <= 0;

    /// Blocks until nothing is under way. What a cut connection swallowed is forgotten after a moment without any change.
    public void WaitForQuiet()
    {
        var spin = new SpinWait();
        long changes = Interlocked.Read(ref _changes);
        long since = Stopwatch.GetTimestamp();
        while (!IsQuiet)
        {
            spin.SpinOnce(1);
            if (Interlocked.Read(ref _changes) is var now && now != changes) (changes, since) = (now, Stopwatch.GetTimestamp());
            else if (Stopwatch.GetElapsedTime(since) > Lost) Interlocked.Exchange(ref _underWay, 0);
        }
    }
}
