/*
 * Times one action on the realm's thread with a keep file in use, from its posting until an entry
 * of the realm's outbox runs. Both benchmarks go through `Run`, which blocks its caller until
 * then, so their actions follow one another. The difference from the empty action is the price of
 * a changed kill count.
 */
using BenchmarkDotNet.Attributes;
using Realm;

namespace Tests.Benchmarks;

/// <summary>What keeping the world costs the realm's thread with the grown city: under 5 ms, and once for all requests of 400 ms.</summary>
[MemoryDiagnoser]
public class KeepingBenchmarks
{
    private readonly string _folder = Directory.CreateTempSubdirectory("keeping").FullName;
    private readonly SemaphoreSlim _done = new(0);
    private RealmHost _realm = null!;
    private Realm.Player _player = null!;

    [GlobalSetup]
    public void Start()
    {
        _realm = new RealmHost(
            new RealmOptions
            {
                GatewayPort = 0,
                Grown = true,
                KeepFile = Path.Combine(_folder, "realm.db"),
                Log = _ => { },
            }
        );
        Run(() => _player = _realm.CreatePlayer(7, "", NetworkMessage.ECivilizationType.None));
    }

    [Benchmark]
    public void Change() => Run(() => _player.Part<Realm.Character>().Kills++);

    [Benchmark(Baseline = true)]
    public void ChangeNothing() => Run(static () => { });

    private void Run(Action action)
    {
        _realm.Post(() =>
        {
            action();
            // Added on the realm's thread after the action has run, so the wait can't end before
            // the change is made.
            _realm.Outbox.Add(() => _done.Release());
        });
        _done.Wait();
    }

    [GlobalCleanup]
    public void End()
    {
        _realm.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
