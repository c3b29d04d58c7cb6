using Raylib_cs;

namespace Engine;

/// <summary>
/// A surface without a depth buffer, on which a renderer in software draws before the window shows the picture. The window itself has a
/// depth buffer. Only without one does such a renderer leave out what something opaque covers later.
/// </summary>
internal sealed class SoftwareSurface : IDisposable
{
    private const int ReadFramebuffer = 0x8CA8;
    private const int DrawFramebuffer = 0x8CA9;
    private const int Framebuffer = 0x8D40;

    private readonly uint _frame = Rlgl.LoadFramebuffer();
    private Task<uint>? _next;
    private uint _pixels;
    private int _width,
        _height;

    /// <summary>
    /// Makes this surface the one that is drawn on. Everything must be drawn upside down: the window's own rows are in that order, and can
    /// then be copied as they are.
    /// </summary>
    public void Begin(int width, int height)
    {
        if (_next is not null)
        {
            // Waits without reading `Result`: that could make this thread do the task's work itself, and lose its OpenGL context.
            Task.WaitAny(_next);
            Use(_next.Result);
        }
        if (_pixels == 0 || (width, height) != (_width, _height))
            Resize(width, height);
        Rlgl.EnableFramebuffer(_frame);
    }

    public void Show()
    {
        Rlgl.BindFramebuffer(ReadFramebuffer, _frame);
        Rlgl.BindFramebuffer(DrawFramebuffer, 0);
        lock (OpenGl.Turn)
            OpenGl.CopyFrame(0, 0, _width, _height, 0, _height, _width, 0, OpenGl.ColourBuffer, OpenGl.Nearest);
        Rlgl.BindFramebuffer(Framebuffer, 0);
    }

    /// <summary>
    /// Returns the texture that holds the last frame; the caller owns it from then on. Another thread makes a new texture for the next
    /// frame: clearing its memory would take 5 to 10 ms on the main thread.
    /// </summary>
    public uint GiveAway(SideContext? side)
    {
        var (given, width, height) = (_pixels, _width, _height);
        _pixels = 0;
        _next = Task.Run(() =>
        {
            var made = 0u;
            side?.Run(() =>
            {
                made = PaintedTextures.Make(width, height);
                Rlgl.DisableTexture();
            });
            return made;
        });
        return given;
    }

    private void Resize(int width, int height)
    {
        if (_pixels != 0)
            Rlgl.UnloadTexture(_pixels);
        (_width, _height) = (width, height);
        Use(PaintedTextures.Make(width, height));
    }

    private void Use(uint pixels)
    {
        (_pixels, _next) = (pixels, null);
        if (pixels != 0)
            Rlgl.FramebufferAttach(_frame, pixels, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
    }

    public void Dispose()
    {
        Rlgl.UnloadFramebuffer(_frame);
        Rlgl.UnloadTexture(_pixels);
    }
}
