namespace NetworkMessage;

/// <summary>
/// Counts the bytes and tasks that client and local server have not yet handled, so that a test which advances the clock can wait for them.
/// Client and server share one meter.
/// </summary>
public sealed class TrafficMeter
{
    // How long the count may stay the same before `WaitForQuiet` gives up; enough for a busy machine.
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    private readonly Lock _gate = new();
    private readonly AutoResetEvent _quietSignal = new(false);
    private readonly Dictionary<(int Client, int Server), Line> _lines = [];
    private long _pending;
    private long _changes;

    // The part of `_pending` that `WaitForQuiet` no longer waits for, since it did not change for `Patience`.
    private long _abandoned;

    /// <summary>Counts tasks of client or server that are about to be queued.</summary>
    public void Begin(long amount = 1) => Count(amount);

    /// <summary>Subtracts finished tasks of client or server.</summary>
    public void End(long amount = 1) => Count(-amount);

    public bool IsQuiet => Interlocked.Read(ref _pending) <= Interlocked.Read(ref _abandoned);

    /// <summary>
    /// Returns the counter of the connection between these ports. Client and server each call this once, perhaps after the other has closed
    /// the connection. Until the client has called it, nothing is counted.
    /// </summary>
    public Line LineOf(int clientPort, int serverPort, bool isClient)
    {
        lock (_gate)
        {
            var ports = (clientPort, serverPort);
            if (!_lines.TryGetValue(ports, out var line) || (isClient ? line.HasClient : line.HasServer))
                _lines[ports] = line = new Line(this);
            line.HasClient |= isClient;
            line.HasServer |= !isClient;
            return line;
        }
    }

    /// <summary>Blocks until all bytes and tasks are handled, or until their number has not changed for `Patience`.</summary>
    public void WaitForQuiet()
    {
        while (!IsQuiet)
        {
            long changes = Interlocked.Read(ref _changes);
            bool isStill = !_quietSignal.WaitOne(Patience) && changes == Interlocked.Read(ref _changes);
            if (isStill)
                Interlocked.Exchange(ref _abandoned, Interlocked.Read(ref _pending));
        }
    }

    private void Count(long amount)
    {
        var now = Interlocked.Add(ref _pending, amount);
        if (now < Interlocked.Read(ref _abandoned))
            Interlocked.Exchange(ref _abandoned, now);
        Interlocked.Increment(ref _changes);
        if (IsQuiet)
            _quietSignal.Set();
    }

    /// <summary>
    /// Counts the bytes that were sent on one connection and not yet handled. When both ends have closed it, the rest is lost and no longer
    /// counted.
    /// </summary>
    public sealed class Line(TrafficMeter meter)
    {
        private long _pending;
        private int _closedEnds;

        internal bool HasClient,
            HasServer;

        private bool IsOver => _closedEnds == 2;

        /// <summary>Counts bytes that are about to be sent. Closing the connection counts as 1 byte for each side.</summary>
        public void Begin(long amount) => Count(amount);

        /// <summary>Subtracts bytes that the receiver has handled.</summary>
        public void End(long amount) => Count(-amount);

        /// <summary>Tells that this end has closed the connection and receives nothing more.</summary>
        public void Close()
        {
            lock (meter._gate)
            {
                _closedEnds++;
                if (!IsOver)
                    return;
                meter.Count(-_pending);
            }
        }

        private void Count(long amount)
        {
            lock (meter._gate)
            {
                if (!HasClient || IsOver)
                    return;
                _pending += amount;
                meter.Count(amount);
            }
        }
    }
}
