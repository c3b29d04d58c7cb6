namespace Verdanth;

/// <summary>Keeps the log's last messages for the log view until the program ends, even if the game restarts.</summary>
public sealed class ExceptionLogHandler : RuntimePart
{
    public const int MAX_LOG_COUNT = 200;

    /// <summary>A message, and the device's time at which it came.</summary>
    public readonly record struct Message(DateTime Time, LogLine Line);

    private readonly Queue<Message> _messages = new(MAX_LOG_COUNT);
    private IDisposable? _listening;

    public static ExceptionLogHandler Current => Runtime.Part<ExceptionLogHandler>();

    /// <summary>Whether the log view is switched on.</summary>
    public bool IsUseLog { get; set; }

    /// <summary>The kept messages, the oldest first.</summary>
    public IReadOnlyCollection<Message> Messages => _messages;

    /// <summary>The number of all messages that have come, including those that are no longer kept.</summary>
    public long Total { get; private set; }

    protected override void Begin(Runtime runtime) => _listening = Log.Written.Listen(HandleLog);

    protected override void End() => _listening?.Dispose();

    private void HandleLog(LogLine line)
    {
        if (_messages.Count == MAX_LOG_COUNT)
            _messages.Dequeue();
        _messages.Enqueue(new Message(TimeUtil.DeviceNow, line));
        Total++;
    }
}
