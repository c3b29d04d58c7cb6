using Raylib_cs;

namespace Engine;

/// <summary>
/// What a renderer in software draws on before the window shows it. The window brings a depth buffer, and only without one such a renderer
/// leaves out what something solid covers afterwards.
/// </summary>
internal sealed class SoftwareSurface : IDisposable
{
    private const int ReadFrom = 0x8CA8,
        DrawOn = 0x8CA9,
        Both = 0x8D40;

    private readonly uint _frame = Rlgl.LoadFramebuffer();
    private uint _pixels;
    private int _width,
        _height;

    /// <summary>From now on everything is drawn here. It must be upside down, as the window's own rows are, which can then be copied as they are.</summary>
    public void Begin(int width, int height)
    {
        if ((width, height) != (_width, _height))
            Resize(width, height);
        Rlgl.EnableFramebuffer(_frame);
    }

    public void Show()
    {
        Rlgl.BindFramebuffer(ReadFrom, _frame);
        Rlgl.BindFramebuffer(DrawOn, 0);
        OpenGl.CopyFrame(0, 0, _width, _height, 0, _height, _width, 0, OpenGl.ColourBuffer, OpenGl.Nearest);
        Rlgl.BindFramebuffer(Both, 0);
    }

    /// <summary>What is copied comes from here until `Leave`.</summary>
    public void Read() => Rlgl.BindFramebuffer(ReadFrom, _frame);

    public void Leave() => Rlgl.BindFramebuffer(Both, 0);

    private void Resize(int width, int height)
    {
        (_width, _height) = (width, height);
        if (_pixels != 0)
            Rlgl.UnloadTexture(_pixels);
        OpenGl.MakeTexture(1, out _pixels);
        Rlgl.EnableTexture(_pixels);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MaxLevel, 0);
        OpenGl.MakeRoom(width, height);
        Rlgl.FramebufferAttach(_frame, _pixels, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
    }

    public void Dispose()
    {
        Rlgl.UnloadFramebuffer(_frame);
        Rlgl.UnloadTexture(_pixels);
    }
}
