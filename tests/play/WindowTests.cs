/*
 * Tests the window from outside and inside: the pixels it captures, the clicks and keys that an X
 * display server sends it, and the program started as a process of its own. The drawing tests
 * compare single pixels of saved pictures. The input tests send events over a second connection to
 * the display, and are skipped if it cannot be opened. `ProgramTests` uses no `PlayTest` and
 * judges by exit code, error output and the written file.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using SkiaSharp;
using Xunit;

namespace Tests.Play;

/// <summary>The window itself: pictures, sizes and a mouse that the display server moves.</summary>
public partial class WindowTests() : PlayTest(start: Runtime.Start)
{
    private static readonly Color Left = Color.Parse("#5aa05a");
    private static readonly Color Right = Color.Parse("#c9524a");

    private static void PutPanels()
    {
        Drawing.Current.Background = Color.Parse("#26304a");
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        // The window is 1280 wide, so the panels' middles lie at 640 - 200 = 440 and 640 + 200 =
        // 840, with bare background at 640 between them.
        foreach (var (name, x, color) in new[] { ("Left", -200, Left), ("Right", 200, Right) })
        {
            var panel = new SceneObject(name, canvas).Add<Picture>();
            (panel.Solid, panel.Color, panel.Rect.Offset, panel.Rect.Extra) = (true, color, new Vector2(x, 0), new Vector2(100, 100));
        }
    }

    [Fact]
    public void A_picture_shows_what_was_drawn()
    {
        PutPanels();
        using var picture = SKBitmap.Decode(Picture("panels"));
        Assert.Equal((1280, 720), (picture.Width, picture.Height));
        Assert.Equal(
            "#ff5aa05a #ffc9524a #ff26304a",
            $"{picture.GetPixel(440, 360)} {picture.GetPixel(840, 360)} {picture.GetPixel(640, 360)}"
        );
    }

    [Fact]
    public void Sprites_textures_effects_and_clips_arrive_on_the_card()
    {
        // Ten textures of one pixel, told apart by their red: 0, 20, 40 and so on to 180.
        var dots = Enumerable.Range(0, 10).Select(i => Texture.FromPixels(1, 1, [(byte)(i * 20), 100, 0, 255])).ToArray();
        var cover = Texture.FromPixels(1, 1, [128], TextureFormat.Cover);
        Drawing.Current.Add(
            new Pattern(list =>
            {
                // Pixels count from the lower left here, but from the top in the saved picture.
                // The first row, 0 to 20, is therefore read at 720 - 10 = 710, and the second at
                // 690.
                for (var i = 0; i < dots.Length; i++)
                    Quad(dots[i], i * 20, 0, Color.White);
                Quad(dots[9], 0, 20, Color.White, DrawEffect.Grey);
                Quad(cover, 20, 20, new Color(0, 1, 0));
                // The quad spans x from 40 to 60 and the clip from 50 to 60, so x = 45 must stay
                // black and x = 55 be white.
                list.PushClip(new Area(50, 20, 10, 20));
                Quad(Texture.White, 40, 20, Color.White);
                list.PopClip();

                void Quad(Texture texture, float x, float y, Color color, DrawEffect effect = DrawEffect.None) =>
                    list.Quad(
                        texture,
                        list.FromPixels(new(x, y)),
                        list.FromPixels(new(x, y + 20)),
                        list.FromPixels(new(x + 20, y + 20)),
                        list.FromPixels(new(x + 20, y)),
                        new Area(0, 0, 1, 1),
                        color.Packed,
                        effect
                    );
            })
        );
        using var picture = SKBitmap.Decode(Picture("pattern"));
        for (var i = 0; i < dots.Length; i++)
            Assert.Equal(new SKColor((byte)(i * 20), 100, 0), picture.GetPixel(i * 20 + 10, 710));
        var grey = picture.GetPixel(10, 690);
        // Checks that the three channels are equal and not too dark, without fixing how the
        // colours are weighed.
        Assert.True(grey.Red == grey.Green && grey.Green == grey.Blue && grey.Red > 90);
        // A cover texture holds only strength: 128 of 255 in full green over black gives a green
        // of 128.
        Assert.Equal(new SKColor(0, 128, 0), picture.GetPixel(30, 690));
        Assert.Equal((SKColors.Black, SKColors.White), (picture.GetPixel(45, 690), picture.GetPixel(55, 690)));
        // The textures may go only after the picture, as the pattern draws with them.
        foreach (var dot in dots)
            dot.Dispose();
        cover.Dispose();
    }

    /// <summary>
    /// Makes a drawn thing of a plain method, which runs again each time the list is drawn.
    /// </summary>
    private sealed class Pattern(Action<DrawList> draw) : IDrawn
    {
        public int SortingLayer => 0;
        public int SortingOrder => 0;

        public void Draw(DrawList list) => draw(list);
    }

    [Fact]
    public void A_click_between_two_looks_at_the_window_is_not_lost()
    {
        // A null name means the display that the DISPLAY variable names.
        var display = XOpenDisplay(0);
        Assert.SkipWhen(display == 0, "Only where the display can be asked for a click");
        PutPanels();
        var clicks = 0;
        Fingers.Pressed.Listen(_ => clicks++);
        Runtime.Step(5);
        // The window may stand anywhere, so the pointer moves relative to where it is seen.
        _ = XTestFakeMotionEvent(display, -1, 640, 360, 0);
        _ = XFlush(display);
        Pause();
        for (var i = 0; i < 3; i++)
        {
            // Press and release leave together with no step between them, so the window may find
            // both in one look and must still count a click.
            _ = XTestFakeButtonEvent(display, 1, 1, 0);
            _ = XTestFakeButtonEvent(display, 1, 0, 0);
            _ = XFlush(display);
            // Waits for click i + 1, at most 100 pauses of about 60 ms each, so a lost click fails
            // the count below and does not hang the test.
            for (var waited = 0; clicks <= i && waited < 100; waited++)
                Pause();
        }
        _ = XCloseDisplay(display);
        Assert.Equal(3, clicks);
        return;

        // The display server works in real time, and slowly on a busy machine.
        void Pause()
        {
            // Sleeping gives the display server real time, and stepping lets the window fetch what
            // has arrived.
            for (var i = 0; i < 6; i++)
            {
                Thread.Sleep(10);
                Runtime.Step();
            }
        }
    }

    [Fact]
    public void Whatever_is_typed_during_a_long_frame_arrives()
    {
        const uint KeyOfA = 0x61;
        const uint KeyOfB = 0x62;
        var display = XOpenDisplay(0);
        Assert.SkipWhen(display == 0, "Only where the display can be asked for keys");
        PutPanels();
        Runtime.Step(5);
        // Without a window manager keys go where the pointer is.
        _ = XTestFakeMotionEvent(display, -1, 640, 360, 0);
        var typed = "";
        // Types 50 letters in the pattern a b b, so that a lost or swapped letter shows in the
        // comparison.
        for (var i = 0; i < 50; i++)
        {
            var isA = i % 3 == 0;
            // The test extension takes key codes of the keyboard in use, so the symbol is
            // translated first.
            var key = XKeysymToKeycode(display, isA ? KeyOfA : KeyOfB);
            _ = XTestFakeKeyEvent(display, key, 1, 0);
            _ = XTestFakeKeyEvent(display, key, 0, 0);
            typed += isA ? 'a' : 'b';
        }
        _ = XFlush(display);
        var letters = "";
        // On a busy machine the display server may take longer than the frame.
        for (var frames = 0; letters.Length < typed.Length && frames < 50; frames++)
        {
            Thread.Sleep(200);
            // Only polls and takes no step, so the input stays waiting in the queue. That is why
            // the letters are gathered from the beginning in each round.
            Runtime.Host.Poll(Runtime);
            letters = "";
            foreach (var input in InputQueue.Current.Waiting)
                if (input.Kind == RawInputKind.Text)
                    letters += (char)input.Character;
        }
        _ = XCloseDisplay(display);
        Assert.Equal(typed, letters);
    }

    [LibraryImport("libX11.so.6")]
    private static partial byte XKeysymToKeycode(nint display, nuint symbol);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeKeyEvent(nint display, uint key, int down, nuint delay);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeButtonEvent(nint display, uint button, int down, nuint delay);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);
}

/// <summary>The program as a player starts it.</summary>
public sealed class ProgramTests : IDisposable
{
    // Whoever runs the tests may have a game of their own.
    private readonly string _data = Directory.CreateTempSubdirectory("program").FullName;

    public void Dispose() => Directory.Delete(_data, recursive: true);

    private Process Start(string options, bool display = true)
    {
        // The runtime lies three folders below the root of its installation, where the `dotnet`
        // program is. This starts the game with the same installation that runs the tests.
        var runtime = Path.GetFullPath(Path.Combine(RuntimeEnvironment.GetRuntimeDirectory(), "../../..", "dotnet"));
        var start = new ProcessStartInfo(runtime, $"{Path.Combine(AppContext.BaseDirectory, "Verdanth.dll")} {options}")
        {
            RedirectStandardError = true,
            RedirectStandardOutput = true,
        };
        // Points the child's data at the temporary folder, and leaves the environment of the tests
        // as it is.
        start.Environment["XDG_DATA_HOME"] = _data;
        if (!display)
            start.Environment.Remove("DISPLAY");
        return Process.Start(start)!;
    }

    [Fact]
    public void It_ends_by_itself_after_a_picture()
    {
        var file = Path.Combine(Path.GetTempPath(), $"{Guid.NewGuid()}.png");
        using var game = Start($"--size 1600x700 --capture {file} --after 0.2");
        Assert.True(game.WaitForExit(60_000));
        // The picture is decoded into memory first, so the file can be deleted before the check,
        // even if that fails.
        using var picture = SKBitmap.Decode(file);
        File.Delete(file);
        Assert.Equal((0, 1600, 700), (game.ExitCode, picture.Width, picture.Height));
    }

    [Fact]
    public void Without_a_display_it_says_so()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems always have one");
        using var game = Start("", display: false);
        // Reading to the end lasts until the program closes its error output, so the whole message
        // is there to be searched.
        Assert.Contains("no display", game.StandardError.ReadToEnd());
        Assert.True(game.WaitForExit(60_000));
        Assert.Equal(1, game.ExitCode);
    }
}
