using System.Diagnostics;
using Engine;
using R3;
using Tests.Benchmarks;

namespace Verdanth.Benchmarks;

/// <summary>
/// `start [restarts]`: from the start of the program to the main screen of the grown city (at most 3 s), what the process holds there (at
/// most 550 MB) and what a quiet frame allocates (nothing); then one restart of the game after the other. `start way` ends at the main
/// screen.
/// </summary>
internal static class StartCosts
{
    private const int WarmRestart = 5;
    private const int QuietFrames = 600;

    private static readonly Stopwatch Watch = new();

    // From the start of the process to its first line; the wait for the realm, which follows, does not count.
    private static TimeSpan _before;

    private static bool _isWayOver;
    private static long _peakBytes;
    private static string _peak = "";

    public static int Run(int restarts, bool isWayOnly)
    {
        _before = DateTime.Now - Process.GetCurrentProcess().StartTime;
        return PlayersGame.Play("Start", runtime => Measure(runtime, restarts, isWayOnly), isReturning: true, begins: Watch.Start);
    }

    // To ask the system for it allocates, which would count as the quiet frames'.
    private static void NotePeak()
    {
        if (_isWayOver)
            return;
        var taken = Environment.WorkingSet;
        if (taken < _peakBytes + (4 << 20))
            return;
        _peakBytes = taken;
        _peak =
            $"{taken >> 20} at {(_before + Watch.Elapsed).TotalSeconds:F1} s: {ProcessMemory.Describe()}; {((WindowHost)Runtime.Current.Host).PictureBytes >> 20} of pictures: {ProcessMemory.DescribeAtlases()}";
    }

    private static async Task Measure(Runtime runtime, int restarts, bool isWayOnly)
    {
        var steps = GameStarter.CurrentStep.Subscribe(step => TellTime($"{step?.GetType().Name ?? "the login scene"} begins"));
        await Wait.Until(IsInGame);
        steps.Dispose();
        TellTime("the main screen is there");
        // It takes time, and the memory's peak comes with the camera's first flight.
        runtime.At(FrameStep.Draw, NotePeak);
        Console.WriteLine(
            $"| garbage on the way | {GC.CollectionCount(0)} collections, {GC.GetTotalPauseDuration().TotalMilliseconds:F0} ms; {GC.GetTotalAllocatedBytes() >> 20} MB of objects made |"
        );
        if (isWayOnly)
        {
            // What the next start learns from is written a little later.
            await Wait.RealSeconds(3);
            Console.WriteLine($"| at its peak, in MB | {_peak} |");
            runtime.Quit();
            return;
        }
        await Wait.RealSeconds(15);
        _isWayOver = true;
        await MeasureQuietFrames(runtime, "in the city");
        Console.WriteLine(
            $"| resident | {Environment.WorkingSet >> 20} MB, at most {Process.GetCurrentProcess().PeakWorkingSet64 >> 20} MB |"
        );
        Console.WriteLine($"| at its peak, in MB | {_peak} |");
        Console.WriteLine($"| atlases, in MB | {ProcessMemory.DescribeAtlases()} |");
        Console.WriteLine($"| all of it, in MB | {ProcessMemory.Describe()} |");
        await MeasureWaysToMap();
        await CameraManager.Instance.Zoom(400, 0.4f);
        await Wait.RealSeconds(10);
        await MeasureQuietFrames(runtime, "on the near map");
        if (restarts > 0)
            await MeasureRestarts(restarts);
        runtime.Quit();
    }

    // A frame in which a message comes or a clock's text changes is not a quiet one; they are counted beside it.
    private static async Task MeasureQuietFrames(Runtime runtime, string where)
    {
        var frames = new List<long>(QuietFrames);
        var before = GC.GetAllocatedBytesForCurrentThread();
        runtime.At(
            FrameStep.Draw,
            () =>
            {
                var now = GC.GetAllocatedBytesForCurrentThread();
                if (frames.Count < QuietFrames)
                    frames.Add(now - before);
                before = now;
            }
        );
        await Wait.Until(() => frames.Count == QuietFrames);
        frames.Sort();
        var quiet = frames.FindAll(static bytes => bytes == 0).Count;
        Console.WriteLine(
            $"| the middle frame at rest {where} | {frames[QuietFrames / 2]} bytes; {quiet} of {QuietFrames} allocate nothing |"
        );
    }

    // As the main screen's button leads there. The first way has costs of its own; the last two differ only in whether the map's pictures
    // have to come back.
    private static async Task MeasureWaysToMap()
    {
        await MeasureWayToMap("for the first time");
        await MeasureWayToMap("with its pictures there");
        await Wait.RealSeconds(15);
        Console.WriteLine(
            $"| resident, back in the city | {Environment.WorkingSet >> 20} MB, {Assets.Atlases.Sum(static one => one.Bytes) >> 20} MB of atlases |"
        );
        await MeasureWayToMap("after its pictures have rested");
    }

    private static async Task MeasureWayToMap(string how)
    {
        var flight = CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.Field);
        var frames = new List<long>();
        var bare = 0;
        while (!flight.IsCompleted || frames.Count < 30)
        {
            var before = ProcessorTime.OfThread;
            await Wait.NextFrame();
            frames.Add((long)(ProcessorTime.OfThread - before));
            bare += Assets.ArePicturesMissing ? 1 : 0;
        }
        Console.WriteLine(
            $"| frames on the way to the map {how}, in ms of the main thread | {string.Join(' ', frames)}; {bare} of them lacked a picture |"
        );
        await CameraSettingResource.Instance.TryCameraAction(CameraActionTargetType.MyVillage);
        await Wait.RealSeconds(1);
    }

    private static async Task MeasureRestarts(int restarts)
    {
        var (longest, warm) = (0.0, 0L);
        for (var restart = 1; restart <= restarts; restart++)
        {
            var started = Stopwatch.GetTimestamp();
            await GameStarter.FlushGameState(FlushGameStateParam.Restart());
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(started).TotalSeconds);
            await Wait.Until(IsInGame);
            if (restart == WarmRestart)
                warm = await Memory();
        }
        Console.WriteLine($"| longest of {restarts} restart flushes | {longest:F2} s |");
        if (warm > 0)
            Console.WriteLine($"| memory after the last one, to that after the fifth | {100.0 * await Memory() / warm:F1} % |");
    }

    // As soon as everything that the main screen shows is loaded.
    private static async Task<long> Memory()
    {
        await Wait.RealSeconds(3);
        return ProcessMemory.Take();
    }

    private static void TellTime(string what) =>
        Console.WriteLine(
            $"| {what} | {(_before + Watch.Elapsed).TotalSeconds:F2} s; frame {GameClock.Frame}; {ProcessorTime.OfThread / 1000:F2} s of the main thread's processor time |"
        );

    private static bool IsInGame() =>
        UISceneManager.IsCreated && UISceneManager.Instance is { CurrentScene: { IsReady: true, Node.Id: "DefaultScene" } };
}
