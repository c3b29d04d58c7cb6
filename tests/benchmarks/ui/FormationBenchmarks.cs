/*
 * Compares a plain frame of the game with one in which a slider of the formation window was moved.
 * `Start` runs the game against a realm in the same process, waits for the player's village,
 * orders a march from the city and then looks for the slider in the loaded scenes. The benchmarks
 * need that window to stay open, as they keep using the slider found there.
 */
using BenchmarkDotNet.Attributes;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Realm;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>One step of a slider in the grown city's formation window, with the frame that shows it; at most 1 ms.</summary>
[MemoryDiagnoser, InProcess]
public class FormationBenchmarks
{
    private Runtime _runtime = null!;
    private RealmHost _realm = null!;
    private Slider _slider = null!;

    [GlobalSetup]
    public void Start()
    {
        var meter = new TrafficMeter();
        var saved = Directory.CreateTempSubdirectory("formation").FullName;
        _runtime = Game.Start(
            new RuntimeOptions
            {
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = saved,
            }
        );
        // Makes each frame wait at its start until the meter reports quiet. Game and realm get the
        // same meter, so messages under way between them are waited for and don't fall into frames
        // by chance.
        _runtime.At(FrameStep.Poll, meter.WaitForQuiet);
        _realm = new RealmHost(
            new RealmOptions
            {
                Grown = true,
                ConfigPort = 0,
                Clock = GameClock.Provider,
                Meter = meter,
                Log = _ => { },
                DataFolder = Path.Combine(Game.ContentFolder, "data"),
            }
        );
        NetworkRun.Current.Meter = meter;
        GameServers.Use(_realm);
        _runtime.RunUntil(static () => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 30);
        _runtime.Run(5, 1 / 30.0);

        var home = MyCharacterContextManager.Instance.MyCityData!;
        home.MarchToTarget(home.Position + new System.Numerics.Vector2(40, 0), null, ETargetType.Action);
        _runtime.Run(2, 1 / 30.0);
        // The persistent scene is added to the others so that the window is found in either place.
        // If no root holds a soldier slider, `First` throws and the setup fails.
        var roots = _runtime.Scenes.All.Append(_runtime.Scenes.Persistent).SelectMany(static scene => scene.Roots);
        var window = Enumerable.First(roots, static root => root.FindBelow<UISoldierSliderItem>() is not null);
        _slider = window.FindBelow<UISoldierSliderItem>()!.Owner.FindBelow<Slider>()!;
    }

    [Benchmark(Baseline = true)]
    public void Frame() => _runtime.Step();

    [Benchmark]
    public void FrameWithSliderStep()
    {
        // Goes up by one and from 999 back to 0, so the value set differs from the one before and
        // the window has a change to show.
        _slider.Value = (_slider.Value + 1) % 1000;
        _runtime.Step();
    }

    [GlobalCleanup]
    public void End()
    {
        _runtime.Dispose();
        _realm.Dispose();
    }
}
