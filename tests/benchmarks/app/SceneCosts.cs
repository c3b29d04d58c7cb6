/*
 * Measures how long whole frames of the game take, next to a simple drawing loop on the same
 * machine, and how often pixels are painted, and prints both as tables. The constructor starts a
 * game and a realm in this process on one clock and waits until the village is there. Run then
 * takes one instance through a series of scenes and calls Measure for each, so each scene starts
 * from the camera and windows the one before has left. Compare times real and bare frames by
 * turns, Time takes a single one, and Median sums them up.
 */
using System.Diagnostics;
using System.Numerics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Raylib_cs;
using Realm;
using Tests.Benchmarks;

namespace Verdanth.Benchmarks;

/// <summary>
/// Whole frames of the real game, each in turns with a bare loop of the drawing library that fills the screen once with a plain texture and
/// draws 1,000 sprites. Run with `scenes [width height]`.
/// </summary>
internal sealed class SceneCosts : IDisposable
{
    // In the first second or two the runtime still compiles anew what each frame uses.
    private const int Warming = 120;
    private const int Frames = 40;
    private const int Sprites = 1000;
    private const int SpriteSide = 32;
    private const int PictureSide = 1024;

    // From one frame to the next, as a flight rises.
    private const float ZoomStep = 1.02f;

    private readonly WindowHost _host;
    private readonly TrafficMeter _meter = new();
    private readonly Runtime _runtime;
    private readonly RealmHost _realm;
    private readonly Texture _picture;

    private SceneCosts(bool isGrown, int width, int height)
    {
        _host = new WindowHost("Scenes", width, height);
        _runtime = Game.Start(
            new RuntimeOptions
            {
                Host = _host,
                HeldClock = true,
                ContentFolder = Game.ContentFolder,
                DataFolder = Directory.CreateTempSubdirectory("scenes").FullName,
            }
        );
        _runtime.At(FrameStep.Poll, _meter.WaitForQuiet);
        NetworkRun.Current.Meter = _meter;
        _realm = new RealmHost(
            new RealmOptions
            {
                ConfigPort = 0,
                Clock = GameClock.Provider,
                Meter = _meter,
                Grown = isGrown,
                Log = static _ => { },
                DataFolder = Path.Combine(Game.ContentFolder, "data"),
            }
        );
        // The game has to know its realm before it is run below, since the village comes only with
        // the realm's answers.
        GameServers.Use(_realm);
        // Four bytes a pixel. The cast keeps the low byte, so the values go round: i = 37 gives
        // 259, which becomes 3.
        _picture = Texture.FromPixels(
            PictureSide,
            PictureSide,
            [.. Enumerable.Range(0, PictureSide * PictureSide * 4).Select(static i => (byte)(i * 7))]
        );
        if (!_runtime.RunUntil(static () => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized))
            throw new InvalidOperationException("The game does not begin");
        BareDrawing.Begin();
    }

    /// <summary>
    /// Asked for at each use, because Run starts a second game after the first has ended.
    /// </summary>
    private static CameraManager Camera => CameraManager.Instance;

    public static int Run(int width, int height)
    {
        Console.WriteLine(
            "| scene | whole frame | frames a second | bare loop | to the bare loop | processor time to the bare loop's | main thread, and the bare loop's | draw calls | triangles | pictures | while the camera moves | each pixel is painted: at rest, while the camera moves, while it rises and sinks |"
        );
        Console.WriteLine("|---|---|---|---|---|---|---|---|---|---|---|---|");
        // The block ends the first game and its realm before the second begins, as both are
        // reached through the same static instances.
        using (var newcomer = new SceneCosts(isGrown: false, width, height))
            newcomer.Measure("the new city");
        using var grown = new SceneCosts(isGrown: true, width, height);
        grown.Measure("the grown city");
        UIManager.Instance.OpenPopupAsync<UIPopupBase>("UIGameSettingPopup", static _ => { });
        grown.Measure("a window over it");
        UIManager.Instance.ClosePopupAll();
        grown.FindBattle();
        grown.Measure("the near map with a battle");
        Camera.DistanceFromViewPoint = 20_000;
        grown.Measure("the plan of the world");
        Camera.DistanceFromViewPoint = 520;
        Camera.SetViewPointOnField(Unexplored, teleport: true);
        grown._runtime.Run(1, 0.1);
        grown.Measure("unexplored land near by");
        return 0;
    }

    /// <summary>How often a graphics card paints each pixel at rest, at each hour and height. Run with `painted [width height]`.</summary>
    public static int CountPainted(int width, int height)
    {
        float[] heights = [100, 160, 400, 1150, 3000, 20_000];
        Console.WriteLine($"| | {string.Join(" | ", heights)} |");
        Console.WriteLine($"|{string.Concat(Enumerable.Repeat("---|", heights.Length + 1))}");
        using var grown = new SceneCosts(isGrown: true, width, height);
        var sky = grown
            ._runtime.Scenes.All.SelectMany(static scene => scene.Roots)
            .SelectMany(static root => root.FindAllBelow<FieldEnvironment>())
            .First()!;
        sky.SampleMode = FieldEnvironment.AmbientColorSampleMode.Fixed;
        foreach (var (hour, place) in new[] { ("noon", 0.37f), ("dusk", 0.68f), ("midnight", 0.87f) })
        {
            sky.FixedSampleValue = place;
            // Select is lazy: the camera moves and the frames run only while the row is joined
            // below, after the hour has been set. Going through `counts` a second time would
            // measure everything again.
            var counts = heights.Select(distance =>
            {
                Camera.DistanceFromViewPoint = distance;
                grown._runtime.Run(3, 0.1);
                return $"{PaintedPixels.Count(Frames, _ => grown._runtime.Step()):0.0}";
            });
            Console.WriteLine($"| {hour} | {string.Join(" | ", counts)} |");
        }
        return 0;
    }

    public void Dispose()
    {
        // The texture goes first, while the runtime it was made under is still there, and the
        // realm last, so that the game does not lose its server before it ends.
        _picture.Dispose();
        _runtime.Dispose();
        _realm.Dispose();
    }

    private static readonly System.Numerics.Vector2 Unexplored = new(6900, 5600);

    // The neighbours make war on one another all the time.
    private void FindBattle()
    {
        Camera.DistanceFromViewPoint = 400;
        for (var second = 0; second < 600; second++)
        {
            // Looks again after each step, since a fight may begin at any time, and gives up after
            // 600.
            _runtime.Run(1, 1);
            if (Fighter() is not { } troop)
                continue;
            Camera.SetViewPointOnField(troop.GetWorldPosition());
            return;
        }
        throw new InvalidOperationException("Nobody fights near the city");
    }

    private static FieldObjectCommon? Fighter() =>
        FieldObjectContextManager.Instance.FieldObjects.FirstOrDefault(static one => one.IsInBattle);

    /// <summary>
    /// Makes one row of the table. Times and painted pixels are taken in separate passes, so the
    /// counting does not weigh on the times, and the camera's distance is put back before the last
    /// pass at rest.
    /// </summary>
    private void Measure(string scene)
    {
        _runtime.Run(3);
        var (frameCost, bareCost) = Compare();
        // Read before the camera moves. Compare ends each turn with the real frame, so these
        // figures belong to the game at rest and not to the bare loop.
        var (calls, triangles) = (_host.Calls, Drawing.Current.List.IndexCount / 3);
        // Then all of each picture is new.
        var (movingCost, movingBare) = Compare(Move);
        var movingPaint = PaintedPixels.Count(
            Frames,
            frame =>
            {
                Move(frame);
                _runtime.Step();
            }
        );
        var distance = Camera.DistanceFromViewPoint;
        var zoomPaint = PaintedPixels.Count(
            Frames,
            frame =>
            {
                // Reckoned from the kept distance and not from the last one, so nothing adds up.
                // Frame 20 is the highest point: 1.02 to the power of 20 is about 1.49, which
                // makes 594 of 400.
                Camera.DistanceFromViewPoint = distance * MathF.Pow(ZoomStep, frame < Frames / 2 ? frame : Frames - frame);
                _runtime.Step();
            }
        );
        Camera.DistanceFromViewPoint = distance;
        // The clouds of the zoom have to go.
        _runtime.Run(2);
        var paint = PaintedPixels.Count(Frames, _ => _runtime.Step());
        // The cells must stay in the order and number of the header that Run prints. The picture
        // bytes are less the 4,194,304 of the bare loop's own texture, which the game does not
        // need.
        string[] cells =
        [
            scene,
            $"{frameCost.Time:0.0} ms",
            $"{1000 / frameCost.Time:0}",
            $"{bareCost.Time:0.0} ms",
            $"{frameCost.Time / bareCost.Time:0.00}",
            $"{frameCost.Work / bareCost.Work:0.00} ({frameCost.Work:0.0} ms)",
            $"{frameCost.MainWork:0.0} and {bareCost.MainWork:0.0} ms",
            $"{calls}",
            $"{triangles:N0}",
            $"{(_host.PictureBytes - PictureSide * PictureSide * 4) / 1e6:0} MB",
            $"{movingCost.Time:0.0} ms, {movingCost.Time / movingBare.Time:0.00}",
            $"{paint:0.0}, {movingPaint:0.0}, {zoomPaint:0.0} times",
        ];
        Console.WriteLine($"| {string.Join(" | ", cells)} |");
    }

    private (Cost Real, Cost Bare) Compare(Action<int>? prepare = null)
    {
        var (real, bare) = (new List<Cost>(), new List<Cost>());
        // Frames below zero run like the others, real and bare, but are not kept. The camera is
        // moved before the clock starts, so only what the move costs within the frame is counted.
        for (var frame = -Warming; frame < Frames; frame++)
        {
            prepare?.Invoke(frame);
            // In turns, since whatever else the machine does slows both.
            var costs = (Bare: Time(DrawBare), Real: Time(() => _runtime.Step()));
            if (frame < 0)
                continue;
            bare.Add(costs.Bare);
            real.Add(costs.Real);
        }
        return (Median(real), Median(bare));
    }

    // Some pixels to and fro.
    private static void Move(int frame)
    {
        // The step grows with the distance, so that the picture shifts by about as much at any
        // height: (0.2, 0.12) at 400 and (10, 6) at 20,000.
        var way = new System.Numerics.Vector2(0.0005f, 0.0003f) * Camera.DistanceFromViewPoint;
        Camera.SetViewPointOnField(Camera.ViewPointOnField + (frame % 20 < 10 ? way : -way));
    }

    private static unsafe Cost Time(Action frame)
    {
        var (started, worked, mainWorked) = (Stopwatch.GetTimestamp(), ProcessorTime.OfProcess, ProcessorTime.OfThread);
        frame();
        // Reading a pixel back makes the processor wait until the graphics card has finished, so
        // the time covers the drawing and not just the handing over of commands. The pixel lies in
        // native memory, which has to be freed by hand.
        Raylib.MemFree(Rlgl.ReadScreenPixels(1, 1));
        // The realm runs in this process too, so its work is part of the process's processor time.
        return new(
            Stopwatch.GetElapsedTime(started).TotalMilliseconds,
            ProcessorTime.OfProcess - worked,
            ProcessorTime.OfThread - mainWorked
        );
    }

    private void DrawBare()
    {
        // Only describes the texture that `_picture` owns; nothing is loaded here, and nothing has
        // to be freed.
        var picture = new Texture2D
        {
            Id = _picture.Handle,
            Width = PictureSide,
            Height = PictureSide,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        Draw(new Rectangle(0, 0, PictureSide, PictureSide), new Rectangle(Vector2.Zero, Screen.Size));
        // The sprites make 40 columns and 25 rows: the last, i = 999, is drawn at (1209, 672).
        // Their sources lie side by side in the top row of the texture and end at 960, within its
        // 1,024.
        for (var i = 0; i < Sprites; i++)
            Draw(
                new Rectangle(i % 30 * SpriteSide, 0, SpriteSide, SpriteSide),
                new Rectangle(i % 40 * 31, i / 40 * 28, SpriteSide, SpriteSide)
            );
        // Stands in place of EndDrawing, which would also poll the input and wait for a target
        // frame rate, and that wait would be counted as cost.
        Rlgl.DrawRenderBatchActive();
        Raylib.SwapScreenBuffer();

        void Draw(Rectangle from, Rectangle to) => Raylib.DrawTexturePro(picture, from, to, Vector2.Zero, 0, Raylib_cs.Color.White);
    }

    private static Cost Median(List<Cost> costs)
    {
        return new(Of(static cost => cost.Time), Of(static cost => cost.Work), Of(static cost => cost.MainWork));

        // Of 40 costs this takes the 21st in order, so a few slow frames do not shift it. Each
        // part is sorted by itself, and the three figures may come from different frames.
        double Of(Func<Cost, double> part) => costs.Select(part).Order().ElementAt(costs.Count / 2);
    }

    /// <summary>Milliseconds until the picture is there, those that all threads have worked on it, and the main thread's part.</summary>
    private readonly record struct Cost(double Time, double Work, double MainWork);
}
