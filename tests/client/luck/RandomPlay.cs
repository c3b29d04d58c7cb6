using Engine;

namespace Verdanth.Luck;

/// <summary>Lets a random player loose in the grown city, with or without mishaps, and reports all faults that show.</summary>
internal sealed class RandomPlay : IDisposable
{
    // Input that is blocked for longer is a fault. The game never waits so long for a server.
    private const double MaxBlockedSeconds = 60;
    private const double SecondsBetweenChecks = 180;

    private readonly Dictionary<string, int> _faults = [];
    private readonly Action<string> _report;
    private readonly IDisposable _listening;
    private readonly RandomPlayer _player;
    private readonly BadLuck? _luck;
    private double _lastUnblocked;

    /// <summary>
    /// Mishaps happen only if `host` is an `OddHost`; with `isDeadly`, all of them are kills of game or realm. Each fault is reported once,
    /// with what the player was doing.
    /// </summary>
    public RandomPlay(Host host, int seed, Action<string> report, bool isDeadly = false)
    {
        _report = report;
        Ground = new Playground(host, seed);
        _luck = host is OddHost odd ? new BadLuck(Ground, odd, seed, fault => Tell(fault)) { IsDeadly = isDeadly } : null;
        _player = new RandomPlayer(Ground, Windows, seed, fault => Tell(fault));
        _listening = Log.Written.Listen(Hear);
        Ground.FrameEnded += Windows.Look;
        Ground.FrameEnded += WatchInput;
        if (!Ground.Runtime.RunUntil(() => Sight.IsOnMainScreen))
            throw new InvalidOperationException("The game does not begin");
    }

    public Playground Ground { get; }
    public SeenWindows Windows { get; } = new();
    public RandomPlayer Player => _player;

    /// <summary>How often the game or the realm was killed.</summary>
    public int Deaths => _luck?.Deaths ?? 0;

    /// <summary>How often each fault has shown.</summary>
    public IReadOnlyDictionary<string, int> Faults => _faults;

    /// <summary>Lets the player act for this many minutes of the game's time. At the end all windows are closed.</summary>
    public void Play(double minutes)
    {
        var end = Ground.Seconds + minutes * 60;
        while (Ground.Seconds < end)
        {
            var check = Math.Min(end, Ground.Seconds + SecondsBetweenChecks);
            while (Ground.Seconds < check)
                Turn();
            _luck?.End();
            Order.Check(Ground, fault => Tell(fault));
        }
        foreach (var path in _player.Buttons.WithoutEffect)
            Tell($"The button {path} never does anything");
    }

    public void Dispose()
    {
        Ground.Dispose();
        _listening.Dispose();
    }

    private void Turn()
    {
        try
        {
            _luck?.Turn();
            _player.Act();
        }
        catch (Exception e)
        {
            Tell($"The player has stumbled: {e.Message}", e.ToString());
            Ground.Run(1);
        }
        if (!Ground.Runtime.IsQuitting)
            return;
        _luck?.End();
        Ground.RestartProgram();
    }

    private void WatchInput()
    {
        if (Sight.UI?.InputBlockReasons.FirstOrDefault() is not { } reason)
            _lastUnblocked = Ground.Seconds;
        else if (Ground.Seconds - _lastUnblocked > MaxBlockedSeconds)
            Tell($"The input stays blocked: {reason}");
    }

    private void Hear(LogLine line)
    {
        if (line.Level < LogLevel.Error)
            return;
        // Errors in the log are expected while the servers are away or send nonsense, such as the id of something that does not exist.
        var isRefusal = line.Level == LogLevel.Error && !line.Text.StartsWith("Realm: ") || line.Text.Contains("There is no ");
        if (!isRefusal || _luck?.ExcusesErrors != true)
            Tell(line.Text, line.Stack);
    }

    private void Tell(string fault, string stack = "")
    {
        if (!_faults.TryGetValue(fault, out var times))
        {
            var calls = stack.Split('\n').Where(static call => call.Contains(":line ")).Take(5);
            _report(string.Join('\n', [$"{Ground.Seconds / 60:F1} min, {_player.Doing}, {_luck?.Now}: {fault}", .. calls]));
        }
        _faults[fault] = times + 1;
    }
}
