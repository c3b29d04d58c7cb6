using Raylib_cs;

namespace Engine;

/// <summary>
/// What a renderer in software draws on before the window shows it. The window brings a depth buffer, and only without one such a renderer
/// leaves out what something solid covers afterwards.
/// </summary>
internal sealed class SoftwareSurface : IDisposable
{
    private const int ReadFrom = 0x8CA8;
    private const int DrawOn = 0x8CA9;
    private const int Both = 0x8D40;

    private readonly uint _frame = Rlgl.LoadFramebuffer();
    private Task<uint>? _next;
    private uint _pixels;
    private int _width,
        _height;

    /// <summary>From now on everything is drawn here. It must be upside down, as the window's own rows are, which can then be copied as they are.</summary>
    public void Begin(int width, int height)
    {
        if (_next is not null)
        {
            // Not by its result: whoever asks for that may have to do the work himself, and this thread must keep its context.
            Task.WaitAny(_next);
            Use(_next.Result);
        }
        if (_pixels == 0 || (width, height) != (_width, _height))
            Resize(width, height);
        Rlgl.EnableFramebuffer(_frame);
    }

    public void Show()
    {
        Rlgl.BindFramebuffer(ReadFrom, _frame);
        Rlgl.BindFramebuffer(DrawOn, 0);
        lock (OpenGl.Turn)
            OpenGl.CopyFrame(0, 0, _width, _height, 0, _height, _width, 0, OpenGl.ColourBuffer, OpenGl.Nearest);
        Rlgl.BindFramebuffer(Both, 0);
    }

    /// <summary>
    /// Hands over the texture that holds the last picture. The next one begins on another, which is made beside the frames: its room is cleared
    /// first, and on the main thread that would take 5 to 10 ms.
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
