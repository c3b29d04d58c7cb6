using System.ComponentModel;
using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Engine;

/// <summary>The real window: shows the frames, keeps their pace and passes on what the player does. F11 switches to full screen.</summary>
/// <param name="memory">File that keeps the window's size from one start to the next; see `WindowShape`.</param>
public sealed unsafe class WindowHost(string title, int width = 1280, int height = 720, string? memory = null) : Host
{
    // Compresses quickly, since tests take hundreds of pictures. The smallest files would take several times as long.
    private static readonly SKPngEncoderOptions QuickPng = new(SKPngEncoderFilterFlags.Sub, 1);

    private readonly InputReader _input = new();
    private readonly FramePace _pace = new();
    private readonly StillPicture _still = new();
    private readonly CopiedText _copied = new();
    private readonly WindowShape _shape = new(memory);
    private Action? _listen;
    private GlRenderer? _renderer;
    private IDisposable? _awake;
    private SoundDevice? _audio;

    public override bool Draws => _renderer is not null;

    protected internal override AudioDevice? Audio => _audio;

    public override string Graphics => _renderer is null ? "" : OpenGl.RendererName;

    /// <summary>Draw calls of the last frame.</summary>
    public int Calls => _renderer?.Calls ?? 0;

    /// <summary>Memory that all textures take on the graphics card.</summary>
    public long PictureBytes => _renderer?.Textures.Bytes ?? 0;

    /// <summary>Time that the main thread spent on the last picture, until it was handed over to be shown.</summary>
    public TimeSpan DrawingTime { get; private set; }

    /// <summary>Time from the end of `DrawingTime` until the last picture was shown.</summary>
    public TimeSpan ShowingTime { get; private set; }

    public override void Open(Runtime runtime)
    {
        if (OperatingSystem.IsLinux() && !X11.HasDisplay)
            throw new NoWindowException("There is no display to open a window on.");
        Device.UseSmallPages();
        WindowLog.Listen();
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        WindowLog.IsOpen = true;
        // Frees the library's own shader and vertex buffer, which take 4 MB and are never used.
        Rlgl.GlClose();
        _audio = new SoundDevice(runtime.Options.ContentFolder);

        // Escape goes back within the game, and must not close the window.
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(640, 360);
        _shape.Begin(width, height);
        _renderer = new GlRenderer(runtime.Options.ContentFolder);
        Texture.White = Texture.FromPixels(1, 1, [255, 255, 255, 255]);
        runtime.Screen.Density = Density();
        _awake = KeepAwake.Begin();
        runtime.At(FrameStep.Early, Watch);
        Runtime.Part<HeapRest>();
        _listen = () => _input.Read(InputQueue.Current);
        SetSize(runtime, WindowSize);
    }

    /// <summary>
    /// Above 1, only one of this many frames is drawn, for tests that run through long times. A captured picture is always drawn anew.
    /// </summary>
    public int FramesPerPicture { get; init; } = 1;

    public override void Poll(Runtime runtime)
    {
        _input.Read(InputQueue.Current);
        if (_input.CloseAsked)
            runtime.Quit();
        if (_input.TakeFullScreen())
            _shape.Toggle();
        _shape.Follow();
        SetSize(runtime, WindowSize);
        SetFocus(runtime, Raylib.IsWindowFocused());
    }

    public override void Draw(Runtime runtime)
    {
        // After a change of size a frame is always drawn, since the window's buffer takes its new size only when a picture is shown.
        if (runtime.Clock.Frame % FramesPerPicture != 0 && !Screen.ScreenChanged)
            return;
        var hurries = Assets.IsHurried && !runtime.Options.HeldClock && _pace.HasNews(runtime.Loop.News);
        var minimised = IsMinimised;
        var keeps = Screen.KeepsPicture && !Screen.ScreenChanged;
        var isShown = !keeps && (!hurries || Screen.ScreenChanged || _pace.IsPictureDue);
        // Copies the frame on the screen if it is to stay there, and draws the new frame if it is to be shown. The triangles of a scene
        // that is not seen yet are gathered too, so that its missing pictures are requested.
        if (!minimised && (isShown || keeps || Assets.IsUnseen))
        {
            var started = Stopwatch.GetTimestamp();
            var drawing = Drawing.Current;
            // Tests that skip frames want to see what the game is doing, so for them the old frame does not fade out over the new ones.
            if (keeps && FramesPerPicture == 1)
                _still.Take(_renderer!, drawing.List, drawing.Background);
            drawing.Collect();
            if (isShown)
            {
                _still.Fade(drawing.List);
                _renderer!.Draw(drawing.List, drawing.Background);
            }
            else
                _renderer!.NeedSizes(drawing.List);
            DrawingTime = Stopwatch.GetElapsedTime(started);
            if (isShown)
            {
                Runtime.Part<HeapRest>().Use(_pace.RestBeforeShowing);
                Raylib.SwapScreenBuffer();
            }
            ShowingTime = Stopwatch.GetElapsedTime(started) - DrawingTime;
        }
        if (hurries)
            _pace.Hurry(runtime.Loop.News, isShown ? DrawingTime + ShowingTime : null);
        else if (!runtime.Options.HeldClock)
            _pace.Wait(Screen.FrameRate, !minimised, _listen!);
    }

    internal override bool IsMinimised => Raylib.IsWindowMinimized();

    public override void Resize(int width, int height) => Raylib.SetWindowSize(width, height);

    public override void Close()
    {
        _audio?.Close();
        _audio = null;
        if (_renderer is null)
            return;
        _shape.Keep();
        _copied.Dispose();
        _awake?.Dispose();
        Texture.White.Dispose();
        Texture.White = new Texture(1, 1);
        _still.Dispose();
        _renderer.Dispose();
        _renderer = null;
        _input.Dispose();
        // The library frees its shader and buffer itself when the window closes, so they must exist again.
        Rlgl.GlInit(1, 1);
        Raylib.CloseWindow();
    }

    public override bool Capture(string file)
    {
        if (_renderer is null)
            return false;
        if (FramesPerPicture > 1)
            Drawing.Current.Collect();
        var list = Drawing.Current.List;
        // The window no longer has the picture that it has shown, so the same triangles are drawn once more.
        _renderer.Draw(list, Drawing.Current.Background);
        var (width, height) = ((int)list.Size.X, (int)list.Size.Y);
        byte* pixels;
        lock (OpenGl.Turn)
            pixels = Rlgl.ReadScreenPixels(width, height);
        try
        {
            using var picture = new SKPixmap(
                new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque),
                (nint)pixels,
                width * 4
            );
            using var data = picture.Encode(QuickPng);
            return data is not null && Files.Save(file, data.AsSpan());
        }
        finally
        {
            Raylib.MemFree(pixels);
        }
    }

    public override string Clipboard
    {
        get => _copied.Text;
        set => _copied.Text = value;
    }

    protected internal override void SetPointer(PointerShape shape) =>
        Raylib.SetMouseCursor(
            shape switch
            {
                PointerShape.Hand => MouseCursor.PointingHand,
                PointerShape.Text => MouseCursor.IBeam,
                _ => MouseCursor.Default,
            }
        );

    protected internal override bool OpenAddress(Uri address)
    {
        try
        {
            using var browser = Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception e) when (e is Win32Exception or PlatformNotSupportedException)
        {
            Log.Warning($"No browser was found for {address.AbsoluteUri}: {e.Message}");
            return false;
        }
    }

    protected internal override void SetTexture(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels) =>
        _renderer?.Textures.SetTexture(texture, x, y, width, height, pixels);

    internal override bool SetRowsAside(Texture page, PixelRows rows, PageSizes sizes) =>
        _renderer is { } renderer && renderer.Textures.SetRowsAside(page, rows, sizes);

    protected internal override bool HasPictures(DrawList list) => _renderer is not { } renderer || renderer.HasPictures(list);

    internal override bool MayHalve(Texture page) => _renderer is { } renderer && renderer.Textures.MayHalve(page);

    internal override void EndHalved(Texture page) => _renderer?.Textures.EndHalved(page);

    internal override void Halve(Texture page) => _renderer?.Textures.Halve(page);

    internal override void SetRows(Texture page, PixelRows rows, int from, int count) =>
        _renderer?.Textures.SetRows(page, rows, from, count);

    protected internal override bool Paints => _renderer is not null;

    protected internal override bool IsSoftware => _renderer is { IsSoftware: true };

    internal override Area UprightUv => _renderer?.UprightUv ?? base.UprightUv;

    protected internal override bool Paint(Texture texture, DrawList list, Area? part) =>
        _renderer is null || _renderer.Paint(texture, list, Drawing.Current.Background, part);

    protected internal override void FreeTexture(Texture texture)
    {
        if (_renderer is not null)
            _renderer.Textures.FreeTexture(texture);
    }

    private bool _watches;

    // Subscribes in the first frame, since the assets are not ready when the window opens.
    private void Watch()
    {
        if (_watches)
            return;
        _watches = true;
        Assets.Refreshed.Listen(path =>
        {
            if (path.StartsWith("shaders/", StringComparison.Ordinal))
                _renderer?.ReloadShader();
            else
                WorldView.Current.MeasureAll();
        });
    }

    private static Vector2 WindowSize => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    private static float Density()
    {
        var monitor = Raylib.GetCurrentMonitor();
        var millimetres = Raylib.GetMonitorPhysicalWidth(monitor);
        var density = millimetres > 0 ? Raylib.GetMonitorWidth(monitor) / (millimetres / 25.4f) : 0;
        return density is > 60 and < 600 ? density : 160;
    }
}

/// <summary>Thrown when there is no display to open a window on.</summary>
public sealed class NoWindowException(string message) : Exception(message);
