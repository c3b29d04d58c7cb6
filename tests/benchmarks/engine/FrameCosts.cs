/*
 * Measures whole frames of the engine in a window and sets them against a bare Raylib loop that
 * draws 3,000 sprites of the same texture. Run builds one scene step by step, and after each
 * change Measure times it and Tell prints a table row. The steps build on each other: figures stay
 * for the widgets, and are hidden before the labels and the list come. The bare loop uses the
 * window and the texture that the engine made, so the runtime and the pictures must exist before
 * _bare is filled.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Raylib_cs;
using Color = Engine.Color;

namespace Tests.Benchmarks;

/// <summary>
/// Whole frames in a real window, beside a bare loop of the drawing library that draws the same sprites. Run with `frames`.
/// </summary>
internal static class FrameCosts
{
    /// <summary>
    /// These frames have negative numbers and are run in full but not recorded.
    /// </summary>
    private const int Warming = 150;
    private const int Frames = 150;
    private const int Sprites = 3000;
    private const int Widgets = 500;
    private const int Labels = 300;
    private const int Rows = 100_000;

    private static readonly Vector2 SpriteSize = new(16, 16);

    /// <summary>
    /// Medians in milliseconds, mean bytes a frame, and the draw calls of the last frame. The
    /// ratios divide by the bare loop: ToBare without the time for showing the picture, WholeToBare
    /// with it.
    /// </summary>
    private sealed record Cost(double Work, double Drawing, double Bytes, int Calls, double ToBare, double WholeToBare);

    public static int Run()
    {
        Console.WriteLine(
            "| frame | main thread besides drawing | drawing | bytes allocated | draw calls | main thread to the bare loop | whole frame to the bare loop |"
        );
        Console.WriteLine("|---|---|---|---|---|---|---|");
        var host = new WindowHost("Frames");
        using var runtime = Runtime.Start(new RuntimeOptions { Host = host, HeldClock = true });
        BareDrawing.Begin();
        // The six pictures are areas of one texture, so changing a figure's picture does not
        // change its texture.
        var pictures = Enumerable.Range(0, 6).Select(MakePicture).ToArray();
        // Wraps the handle of the engine's texture without a second upload, so both loops draw
        // from the same one. The size must match the one in MakePicture.
        _bare = new Texture2D
        {
            Id = pictures[0].Texture.Handle,
            Width = 256,
            Height = 64,
            Mipmaps = 1,
            Format = PixelFormat.UncompressedR8G8B8A8,
        };

        var lens = new SceneObject("Lens").Add<Lens>();
        // Moves the lens back until the screen's height just fills its angle, so one unit at depth
        // 0 is one pixel. Angle * PI / 360 is half the angle in radians: with a height of 720 and
        // an angle of 60 the distance is 360 / tan 30°, about 624.
        lens.Owner.Position = new Vector3(Screen.Size / 2, 0) - lens.Forward * (Screen.Size.Y / 2 / MathF.Tan(lens.Angle * MathF.PI / 360));
        var world = new SceneObject("World");
        for (var i = 0; i < Sprites; i++)
        {
            var figure = new SceneObject("Figure", world) { LocalPosition = new Vector3(Place(i), 0) };
            var sprite = figure.Add<WorldSprite>();
            (sprite.Sprite, sprite.Size) = (pictures[0], SpriteSize);
        }
        Tell($"{Sprites:N0} sprites at rest", Measure(runtime, host));

        foreach (var figure in world.Children)
        {
            // From here on the figures change pictures every 0.1 and start at different points, so
            // they do not all change in the same frame.
            var book = figure.Add<FlipBook>();
            (book.StartsAnywhere, book.Interval) = (true, 0.1);
            book.Show(pictures);
        }
        Tell($"{Sprites:N0} animated figures", Measure(runtime, host));

        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        // Place(i * 6) spreads 500 widgets over the area of the 3,000 figures. Half the screen is
        // taken off because the offsets count from its middle.
        for (var i = 0; i < Widgets; i++)
        {
            var widget = new SceneObject("Widget", canvas).Add<Picture>();
            (widget.Rect.Offset, widget.Rect.Extra, widget.Sprite) = (Place(i * 6) - Screen.Size / 2, new Vector2(20, 12), pictures[i % 6]);
        }
        Tell($"{Sprites:N0} animated figures, {Widgets} widgets", Measure(runtime, host));
        Tell(
            "the same, a third of them walking",
            Measure(
                runtime,
                host,
                () =>
                {
                    // Every third of the 3,000 figures moves, 1,000 in all. Over 300 frames each
                    // goes 15 units along x and 6 along y, so none leaves its neighbourhood.
                    for (var i = 0; i < Sprites; i += 3)
                        world.Children[i].LocalPosition += new Vector3(0.05f, 0.02f, 0);
                }
            )
        );

        // The figures stay visible but no longer flip, so this row shows what an unchanged scene
        // costs with its widgets.
        foreach (var figure in world.Children)
            figure.Find<FlipBook>()!.Enabled = false;
        Tell("nothing moves", Measure(runtime, host));

        // Hides the earlier scene, so the next rows count only texts and then only the list.
        world.Active = false;
        canvas.Active = false;
        var texts = new SceneObject("Texts");
        texts.Add<Canvas>();
        var labels = Enumerable
            .Range(0, Labels)
            .Select(i =>
            {
                var label = new SceneObject("Label", texts).Add<Label>();
                (label.Rect.Offset, label.Rect.Extra) = (Place(i * 10) - Screen.Size / 2, new Vector2(100, 20));
                return label;
            })
            .ToArray();
        var count = 0;
        Tell(
            $"{Labels} labels with new texts",
            Measure(
                runtime,
                host,
                () =>
                {
                    // The counter never repeats, so every label gets a new text in every frame.
                    // The warming frames use up 1 to 45,000, so each measured text has five
                    // digits.
                    foreach (var label in labels)
                        label.Text = (++count).ToString();
                }
            )
        );

        texts.Active = false;
        var listing = new SceneObject("List");
        listing.Add<Canvas>();
        var list = List(listing, pictures[0]);
        // The speed is set again before each frame, so the scrolling does not depend on how the
        // list changes it.
        Tell($"a list over {Rows:N0} rows, scrolling", Measure(runtime, host, () => list.Velocity = new Vector2(0, 2000)));
        return 0;
    }

    /// <summary>
    /// Builds a view of 600 pixels over rows of 50, so 12 rows fill it whatever the total. Make is
    /// set before Reset, which tells the list its number of rows.
    /// </summary>
    private static ReuseList List(SceneObject parent, Sprite sprite)
    {
        var view = new SceneObject("View", parent);
        view.MakeRect().Extra = new Vector2(400, 600);
        var content = new SceneObject("Content", view);
        content.MakeRect().Extra = new Vector2(400, 600);
        var list = view.Add(new ReuseList { Content = content });
        list.Make = _ =>
        {
            var row = new SceneObject("Row", content);
            row.MakeRect().Extra = new Vector2(400, 50);
            row.Add<Picture>().Sprite = sprite;
            return new ListRow { Root = row };
        };
        list.Reset(Rows);
        return list;
    }

    private static Sprite MakePicture(int number)
    {
        // The first call makes the texture and later ones reuse it. It holds 256 * 64 opaque
        // pixels of four bytes each.
        var texture = _texture ??= Texture.FromPixels(
            256,
            64,
            [.. Enumerable.Range(0, 256 * 64).SelectMany(i => new byte[] { (byte)i, (byte)(i >> 4), 200, 255 })]
        );
        // The areas start 40 pixels apart and are 32 wide, so the sixth ends at 232, inside the
        // 256 of the texture.
        return new Sprite
        {
            Name = $"picture {number}",
            Texture = texture,
            Pixels = new Area(number * 40, 0, 32, 32),
            Size = new Vector2(32, 32),
            Drawn = new Area(0, 0, 32, 32),
        };
    }

    private static Texture? _texture;

    // All over the screen, without one covering many others.
    private static Vector2 Place(int i) => new(20 + i % 75 * 16.4f, 20 + i / 75 * 17);

    private static Texture2D _bare;

    // What the drawing library needs for the same sprites: milliseconds up to handing them over, and until they are shown.
    private static (double Drawing, double Shown) DrawBare(int frame)
    {
        var started = Stopwatch.GetTimestamp();
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        Raylib.BeginBlendMode(BlendMode.AlphaPremultiply);
        for (var i = 0; i < Sprites; i++)
        {
            var place = Place(i);
            // The source moves by 40 pixels a picture, as in MakePicture, and all sprites show the
            // same picture in one frame.
            Raylib.DrawTexturePro(
                _bare,
                new Rectangle(frame % 6 * 40, 0, 32, 32),
                new Rectangle(place.X, place.Y, SpriteSize.X, SpriteSize.Y),
                Vector2.Zero,
                0,
                Raylib_cs.Color.White
            );
        }
        Raylib.EndBlendMode();
        // Raylib gathers sprites in a batch. Sending it now puts that cost into the drawing time
        // and not into the showing.
        Rlgl.DrawRenderBatchActive();
        var drawing = Stopwatch.GetElapsedTime(started);
        // Only swaps the buffers, where EndDrawing would also poll input and could wait for a
        // target frame rate.
        Raylib.SwapScreenBuffer();
        return (drawing.TotalMilliseconds, Stopwatch.GetElapsedTime(started).TotalMilliseconds);
    }

    // Or one frame would wait for the picture of the one before.
    private static unsafe void WaitForCard() => Raylib.MemFree(Rlgl.ReadScreenPixels(1, 1));

    /// <summary>
    /// Runs the bare loop and the engine in turn and returns the medians. The action in each runs
    /// inside the timed part, so its time and its allocations count towards the frame.
    /// </summary>
    private static Cost Measure(Runtime runtime, WindowHost host, Action? each = null)
    {
        var (work, drawing, shown, bareDrawing, bareShown) = (
            new List<double>(),
            new List<double>(),
            new List<double>(),
            new List<double>(),
            new List<double>()
        );
        var bytes = 0L;
        for (var frame = -Warming; frame < Frames; frame++)
        {
            // In turns, since whatever else the machine does slows both.
            WaitForCard();
            var bare = DrawBare(frame);
            // The bare picture has to be finished before the clock starts, or the engine's frame
            // would pay for it.
            WaitForCard();
            var before = GC.GetAllocatedBytesForCurrentThread();
            var started = Stopwatch.GetTimestamp();
            each?.Invoke();
            runtime.Step();
            var whole = Stopwatch.GetElapsedTime(started);
            if (frame < 0)
                continue;
            // Read before the lists below grow, so their own allocations are not counted.
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            // What is left after drawing and showing is the engine's and the scene's own work.
            work.Add((whole - host.DrawingTime - host.ShowingTime).TotalMilliseconds);
            drawing.Add(host.DrawingTime.TotalMilliseconds);
            shown.Add(whole.TotalMilliseconds);
            bareDrawing.Add(bare.Drawing);
            bareShown.Add(bare.Shown);
        }
        return new Cost(
            Median(work),
            Median(drawing),
            bytes / (double)Frames,
            host.Calls,
            (Median(work) + Median(drawing)) / Median(bareDrawing),
            Median(shown) / Median(bareShown)
        );
    }

    private static double Median(List<double> times)
    {
        // Sorts the caller's list in place, which is harmless as the order of frames is no longer
        // needed. Of 150 values it takes index 75, the upper of the two in the middle; an empty
        // list would throw.
        times.Sort();
        return times[times.Count / 2];
    }

    private static void Tell(string what, Cost cost) =>
        Console.WriteLine(
            $"| {what} | {cost.Work:0.00} ms | {cost.Drawing:0.00} ms | {cost.Bytes:0} | {cost.Calls} | {cost.ToBare:0.00} | {cost.WholeToBare:0.00} |"
        );
}
