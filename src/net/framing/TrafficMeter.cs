namespace NetworkMessage;

/// <summary>
/// Counts the bytes and the work that are under way between the ends of local connections, so that a test which steps
/// the clock can wait until everything said was heard. Both ends share one.
/// </summary>
public sealed class TrafficMeter
{
    // For what is never answered: on a busy machine everything else takes its time.
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    private readonly Lock _gate = new();
    private readonly AutoResetEvent _becameQuiet = new(false);
    private readonly Dictionary<(int Client, int Server), Line> _lines = [];
    private long _underWay;
    private long _changes;

    // Given up: what was under way then, and has not ended since.
    private long _lost;

    /// <summary>Before work is queued.</summary>
    public void Begin(long amount = 1) => Count(amount);

    /// <summary>After the work was done.</summary>
    public void End(long amount = 1) => Count(-amount);

    public bool IsQuiet => Interlocked.Read(ref _underWay) <= Interlocked.Read(ref _lost);

    /// <summary>
    /// The connection between these ports. Each end asks for it once, perhaps after the other has closed; without the client it counts
    /// nothing.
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

    /// <summary>Blocks until nothing is under way. What does not change for a minute is given up.</summary>
    public void WaitForQuiet()
    {
        while (!IsQuiet)
        {
            long changes = Interlocked.Read(ref _changes);
            bool isStill = !_becameQuiet.WaitOne(Patience) && changes == Interlocked.Read(ref _changes);
            if (isStill)
                Interlocked.Exchange(ref _lost, Interlocked.Read(ref _underWay));
        }
    }

    private void Count(long amount)
    {
        var now = Interlocked.Add(ref _underWay, amount);
        if (now < Interlocked.Read(ref _lost))
            Interlocked.Exchange(ref _lost, now);
        Interlocked.Increment(ref _changes);
        if (IsQuiet)
            _becameQuiet.Set();
    }

    /// <summary>What is under way on one connection. When both ends have closed, the rest was lost with it and counts no more.</summary>
    public sealed class Line(TrafficMeter meter)
    {
        private long _underWay;
        private int _closedEnds;

        internal bool HasClient,
            HasServer;

        private bool IsOver => _closedEnds == 2;

        /// <summary>Before bytes are sent, or with 1 before this end closes the connection.</summary>
        public void Begin(long amount) => Count(amount);

        /// <summary>After the same bytes were decoded and handed on.</summary>
        public void End(long amount) => Count(-amount);

        /// <summary>This end hears nothing more, and has told so.</summary>
        public void Close()
        {
            lock (meter._gate)
            {
                _closedEnds++;
                if (!IsOver)
                    return;
                meter.Count(-_underWay);
            }
        }

        private void Count(long amount)
        {
            lock (meter._gate)
            {
                if (!HasClient || IsOver)
                    return;
                _underWay += amount;
                meter.Count(amount);
            }
        }
    }
}
