using Raylib_cs;

namespace Engine;

/// <summary>Makes textures that can be drawn on, and lets the renderer draw on them.</summary>
internal sealed class PaintedTextures : IDisposable
{
    private const int Framebuffer = 0x8D40;

    private readonly uint _frame = Rlgl.LoadFramebuffer();

    /// <summary>
    /// Makes a texture that can be drawn on, and returns its number. `SoftwareSurface` uses the same kind, or each shader would be compiled
    /// once more for it.
    /// </summary>
    public static uint Make(int width, int height)
    {
        OpenGl.MakeTexture(1, out var handle);
        Rlgl.EnableTexture(handle);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MaxLevel, 0);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MinFilter, OpenGl.Linear);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.MagFilter, OpenGl.Linear);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.WrapS, OpenGl.ClampToEdge);
        OpenGl.TextureParameter(OpenGl.Texture2D, OpenGl.WrapT, OpenGl.ClampToEdge);
        OpenGl.MakeRoom(width, height);
        return handle;
    }

    public void Begin(Texture texture)
    {
        Rlgl.EnableFramebuffer(_frame);
        Rlgl.FramebufferAttach(_frame, texture.Handle, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        // Attaching has switched back to the window, so this must be enabled again.
        Rlgl.EnableFramebuffer(_frame);
    }

    public static void End() => Rlgl.BindFramebuffer(Framebuffer, 0);

    public void Dispose() => Rlgl.UnloadFramebuffer(_frame);
}
