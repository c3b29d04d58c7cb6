using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// Somebody who presses everything for an hour, in the grown city beside a realm on the same clock. Tells every error on the way, what is not in order once a
/// minute, and what memory became.
/// `play [minutes] [seed]` measures in the window; `luck [minutes] [seed]` needs none, hurries, and lets happen whatever can go wrong
/// between a player and the servers.
/// </summary>
internal sealed class HourOfPlay
{
    // By then nearly every window, language and land has been seen once.
    private const int WarmMinutes = 20;

    private readonly Dictionary<string, int> _faults = [];
    private readonly TrafficMeter _meter = new();
    private readonly Runtime _runtime;
    private readonly RandomPlayer _player;

    private HourOfPlay(int seed, bool hasBadLuck)
    {
        var host = new OddHost();
        _runtime = Game.Start(
            new RuntimeOptions
            {
                Host = hasBadLuck ? host : new WindowHost("Hour") { FramesPerPicture = 5 },
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = Directory.CreateTempSubdirectory("play").FullName,
            }
        );
        _runtime.At(FrameStep.Poll, _meter.WaitForQuiet);
        NetworkRun.Current.Meter = _meter;
        Realm = StartRealm();
        Luck = hasBadLuck ? new BadLuck(this, host, seed) : null;
        _player = new RandomPlayer(_runtime, seed);
        Log.Written.Listen(line =>
        {
            // A line of the log is right where servers are away, or name what does not exist.
            var isMeant =
                Luck?.Now is BadLuck.Kind.Away or BadLuck.Kind.Twisted
                && (line.Level == LogLevel.Error || line.Text.Contains("There is no "));
            if (line.Level >= LogLevel.Error && !isMeant)
                Tell(line.Text, line.Stack);
        });
    }

    public RealmHost Realm { get; private set; }
    private BadLuck? Luck { get; }

    public static int Run(int minutes, int seed, bool hasBadLuck)
    {
        var hour = new HourOfPlay(seed, hasBadLuck);
        using (hour._runtime)
            hour.Play(minutes);
        hour.Realm.Dispose();
        Console.WriteLine($"| faults | {hour._faults.Values.Sum()} |");
        return hour._faults.Count;
    }

    /// <summary>Ends the realm, and begins another that knows nobody.</summary>
    public void RestartRealm(Action whileAway)
    {
        Realm.Dispose();
        whileAway();
        Realm = StartRealm();
    }

    public void Tell(string fault, string stack = "")
    {
        if (!_faults.TryGetValue(fault, out var times))
            Console.WriteLine(
                $"FAULT {GameClock.RealTime / 60:F1} min, {_player.Doing}, {Luck?.Now}: {fault}\n{string.Join('\n', stack.Split('\n').Skip(1).Take(4))}"
            );
        _faults[fault] = times + 1;
    }

    private void Play(int minutes)
    {
        if (!_runtime.RunUntil(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60))
            throw new InvalidOperationException("The game does not begin");
        long warm = 0;
        for (var minute = 1; minute <= minutes; minute++)
        {
            for (var end = GameClock.RealTime + 60; GameClock.RealTime < end; )
            {
                Luck?.Turn();
                _player.Act();
                if (_runtime.IsQuitting)
                    throw new InvalidOperationException($"{_player.Doing} has ended the game");
            }
            Luck?.End();
            Order.Check(_runtime, Realm, fault => Tell(fault));
            if (minute % 10 > 0 && minute < minutes)
                continue;
            GoHome();
            Console.WriteLine(
                $"| {minute} minutes | {ProcessMemory.Take() / 1024:N0} KB, {GC.GetTotalMemory(true) / 1024:N0} KB of objects |"
            );
            if (minute == WarmMinutes)
                warm = ProcessMemory.Take();
            if (minute == WarmMinutes || minute == minutes)
                Growth.Tell();
        }
        if (warm > 0)
            Console.WriteLine($"| memory at the end, to that after {WarmMinutes} minutes | {100.0 * ProcessMemory.Take() / warm:F1} % |");
    }

    // Another's city brings its own pictures: memory can only be compared at the same place.
    private void GoHome()
    {
        UIManager.Instance.ClosePopupAll();
        CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage).Forget();
        _runtime.Run(20, 0.2);
    }

    private RealmHost StartRealm()
    {
        var realm = new RealmHost(
            new RealmOptions
            {
                Grown = true,
                GatewayPort = 0,
                ConfigPort = 0,
                Clock = GameClock.Provider,
                Meter = _meter,
                Log = text =>
                {
                    if (text.Contains("failed: "))
                        Log.Error($"Realm: {text}");
                },
                DataFolder = Path.Combine(Game.ContentFolder, "data"),
            }
        );
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)realm.GatewayPort;
        ClientData.ConfigBase = $"http://127.0.0.1:{realm.ConfigPort}";
        return realm;
    }
}
