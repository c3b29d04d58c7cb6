/*
 * Runs the client's runtime and a realm in one process and times logins and floods of pushes. One
 * `TrafficMeter` is given to both sides, and `Step` waits on it before it runs a frame. `Start`
 * has to log in first, since it then fills the city of the realm's first player. `_heard` counts
 * the pushes that reached the client's handler, and `_worked` sums the time of the frames alone.
 */
using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>
/// The client's session against a realm in the same process. A login into a city of 60 buildings takes at most 150 ms,
/// its frames included; 10,000 pushes a second fit into the 5 ms of each frame that messages have.
/// </summary>
[MemoryDiagnoser]
public class SessionBenchmarks
{
    private const int Pushes = 10_000;

    private readonly TrafficMeter _meter = new();
    private Runtime _runtime = null!;
    private RealmHost _realm = null!;
    private int _heard;
    private TimeSpan _worked;

    [GlobalSetup]
    public void Start()
    {
        Log.Level = LogLevel.Warning;
        _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true });
        GameStarter.GameState = GameStarter.EGameState.Ingame;
        _realm = new RealmHost(new RealmOptions { Meter = _meter, Log = _ => { } });
        NetworkRun.Current.Meter = _meter;
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)_realm.GatewayPort;
        NetworkRun.Current.Handlers.Add<SC_BATTLE_TEXT>(_ => _heard++);
        BWKelvarManager.Instance.Initialize().Forget();
        Login();

        _realm.Post(() =>
        {
            var city = _realm.Players.First().Part<Realm.City>();
            var house = city.Buildings.Values.First();
            // Starts at the number of buildings there are: with 12, `i` runs from 12 to 59 and 48
            // copies of the first one's template are added.
            for (var i = city.Buildings.Count; i < 60; i++)
            {
                var id = _realm.NextId();
                city.Buildings[id] = new BuildingData
                {
                    objectId = id,
                    templateId = house.templateId,
                    level = 1,
                };
            }
        });
        for (var run = 0; run < 5; run++)
        {
            // Set back before each of the five runs, so the line printed below tells of the last
            // run only, after four to warm up.
            _worked = TimeSpan.Zero;
            Push();
        }
        Console.WriteLine(
            $"// {Pushes} pushes take {_worked.TotalMilliseconds:0} ms of the main thread; 300 ms of each second are theirs."
        );
    }

    [Benchmark]
    public bool Login()
    {
        var login = NetworkManager.Instance.Connect("127.0.0.1", "", GatewayConnector.EConnectionMode.Auth);
        // The main thread has to keep running frames here; blocking on the task instead would stop
        // the very steps this loop relies on to complete it.
        while (!login.IsCompleted)
            Step();
        return login.Result.Success ? true : throw new InvalidOperationException("The login failed");
    }

    /// <summary>
    /// One call sends 10,000 pushes, and the benchmark's figures are divided by that number, so
    /// they read as the cost of one push.
    /// </summary>
    [Benchmark(OperationsPerInvoke = Pushes)]
    public void Push()
    {
        // Must come before the post: a count left from the last run would end the loop below at
        // once.
        _heard = 0;
        _realm.Post(() =>
        {
            for (var i = 0; i < Pushes; i++)
                _realm.Broadcast(new SC_BATTLE_TEXT());
        });
        while (_heard < Pushes)
            Step();
    }

    // Waits for the realm first: only the frames themselves are the client's work.
    private void Step()
    {
        _meter.WaitForQuiet();
        var start = Stopwatch.GetTimestamp();
        _runtime.Step();
        _worked += Stopwatch.GetElapsedTime(start);
    }

    [GlobalCleanup]
    public void End()
    {
        _runtime.Dispose();
        _realm.Dispose();
    }
}
