using Engine;

namespace Verdanth.Luck;

/// <summary>A random player in the grown city, with or without bad luck, and everything that goes wrong meanwhile.</summary>
internal sealed class RandomPlay : IDisposable
{
    // Longer than the game waits for any answer.
    private const double LongestBlock = 60;
    private const double SecondsBetweenChecks = 180;

    private readonly Dictionary<string, int> _faults = [];
    private readonly Action<string> _report;
    private readonly IDisposable _listening;
    private readonly RandomPlayer _player;
    private readonly BadLuck? _luck;
    private double _lastUnblocked;

    /// <summary>
    /// Bad luck needs an `OddHost`; with `isDeadly` it is that game and realm are killed. Each fault is reported once, with what the player
    /// was doing.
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

    /// <summary>How often game or realm was killed.</summary>
    public int Deaths => _luck?.Deaths ?? 0;

    /// <summary>How often each fault was met.</summary>
    public IReadOnlyDictionary<string, int> Faults => _faults;

    /// <summary>Ends on the main screen, with everything closed.</summary>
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
        else if (Ground.Seconds - _lastUnblocked > LongestBlock)
            Tell($"The input stays blocked: {reason}");
    }

    private void Hear(LogLine line)
    {
        if (line.Level < LogLevel.Error)
            return;
        // A line in the log is right where servers are away, or name what does not exist.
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
