using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The few OpenGL functions that the drawing library does not offer. Nearly all are part of OpenGL's first version, so that the system's
/// own library has them.
/// </summary>
internal static unsafe partial class OpenGl
{
    public const int Triangles = 4;
    public const int UnsignedInt = 0x1405;
    public const int UnsignedByte = 0x1401;
    public const int Float = 0x1406;
    public const int Texture2D = 0x0DE1;
    public const int BaseLevel = 0x813C;
    public const int MaxLevel = 0x813D;
    public const int LevelBias = 0x8501;
    public const int SwizzleGreen = 0x8E43;
    public const int SwizzleBlue = 0x8E44;
    public const int SwizzleAlpha = 0x8E45;
    public const int Red = 0x1903;
    public const int Rgba = 0x1908;
    public const int Bgra = 0x80E1;
    public const int R8 = 0x8229;
    public const int Rgba8 = 0x8058;
    public const int MinFilter = 0x2801;
    public const int MagFilter = 0x2800;
    public const int WrapS = 0x2802;
    public const int WrapT = 0x2803;
    public const int Nearest = 0x2600;
    public const int Linear = 0x2601;
    public const int LinearMipmapNearest = 0x2701;
    public const int ClampToEdge = 0x812F;
    public const int Repeat = 0x2901;
    public const int ColourBuffer = 0x4000;
    public const int DepthBuffer = 0x100;
    public const int LessOrEqual = 0x0203;
    public const int Greater = 0x0204;
    public const int Renderer = 0x1F01;
    public const int One = 1;
    public const int OneMinusSourceAlpha = 0x0303;

    private const string Library = "opengl";

    // Bytes that a thread copies into a texture while it holds `Turn`. A frame that waits for that is hardly held up.
    private const int TurnBytes = 1 << 20;

    /// <summary>
    /// Must be held by each call that draws or fills a texture, and never while waiting for another thread. To fill a texture, a renderer
    /// in software looks through everything that other threads are drawing, and crashes if that grows meanwhile.
    /// </summary>
    public static readonly Lock Turn = new();

    static OpenGl() =>
        NativeLibrary.SetDllImportResolver(
            typeof(OpenGl).Assembly,
            static (name, _, _) => name == Library ? NativeLibrary.Load(SystemLibrary()) : 0
        );

    private static string SystemLibrary()
    {
        if (OperatingSystem.IsWindows())
            return "opengl32.dll";
        return OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1";
    }

    public static void DrawElements(int mode, int count, int type, nint offset)
    {
        lock (Turn)
            DrawInTurn(mode, count, type, offset);
    }

    [LibraryImport(Library, EntryPoint = "glDrawElements")]
    private static partial void DrawInTurn(int mode, int count, int type, nint offset);

    /// <summary>Waits until everything is drawn. Other threads may fill textures meanwhile.</summary>
    public static void Finish()
    {
        lock (Turn)
            Flush();
        WaitForAll();
    }

    [LibraryImport(Library, EntryPoint = "glFinish")]
    private static partial void WaitForAll();

    [LibraryImport(Library, EntryPoint = "glFlush")]
    public static partial void Flush();

    public static void Clear(int buffers)
    {
        lock (Turn)
            ClearInTurn(buffers);
    }

    [LibraryImport(Library, EntryPoint = "glClear")]
    private static partial void ClearInTurn(int buffers);

    [LibraryImport(Library, EntryPoint = "glClearDepth")]
    public static partial void ClearDepth(double depth);

    [LibraryImport(Library, EntryPoint = "glDepthRange")]
    public static partial void DepthRange(double near, double far);

    [LibraryImport(Library, EntryPoint = "glDepthFunc")]
    public static partial void DepthTest(int comparison);

    // Not called through the drawing library, which remembers the mode of a window that was closed, and would not set it for the next one.
    [LibraryImport(Library, EntryPoint = "glBlendFunc")]
    public static partial void Blend(int source, int destination);

    [LibraryImport(Library, EntryPoint = "glTexParameteri")]
    public static partial void TextureParameter(int target, int name, int value);

    [LibraryImport(Library, EntryPoint = "glTexParameterf")]
    public static partial void TextureFraction(int target, int name, float value);

    [LibraryImport(Library, EntryPoint = "glTexImage2D")]
    private static partial void MakeLevel(
        int target,
        int level,
        int stored,
        int width,
        int height,
        int border,
        int format,
        int type,
        byte* pixels
    );

    [LibraryImport(Library, EntryPoint = "glGenTextures")]
    public static partial void MakeTexture(int count, out uint handle);

    [LibraryImport(Library, EntryPoint = "glTexSubImage2D")]
    private static partial void SetLevel(
        int target,
        int level,
        int x,
        int y,
        int width,
        int height,
        int format,
        int type,
        ReadOnlySpan<byte> pixels
    );

    [LibraryImport(Library, EntryPoint = "glCopyTexSubImage2D")]
    public static partial void CopyIntoTexture(int target, int level, int x, int y, int fromLeft, int fromBottom, int width, int height);

    // The next three are newer than OpenGL's first version, and Windows's own library lacks them. They are called only for a renderer in
    // software.
    [LibraryImport(Library, EntryPoint = "glDetachShader")]
    public static partial void DetachShader(uint program, uint shader);

    [LibraryImport(Library, EntryPoint = "glDeleteShader")]
    public static partial void DeleteShader(uint shader);

    /// <summary>Frees the memory that the compiler keeps for further shaders.</summary>
    [LibraryImport(Library, EntryPoint = "glReleaseShaderCompiler")]
    public static partial void ReleaseShaderCompiler();

    [LibraryImport(Library, EntryPoint = "glGetString")]
    private static partial nint GetString(int name);

    /// <summary>
    /// Makes room for the pixels of one mip level, in the texture that is enabled now. With `isApart`, that texture holds only this level.
    /// </summary>
    public static void MakeLevel(Texture texture, int level, bool isApart, ReadOnlySpan<byte> pixels)
    {
        var (width, height) = (texture.Width >> level, texture.Height >> level);
        fixed (byte* data = pixels)
            MakeLevel(Texture2D, isApart ? 0 : level, StoredAs(texture), width, height, 0, PixelsOf(texture), UnsignedByte, data);
    }

    public static void SetLevel(Texture texture, int level, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        var rowBytes = width * texture.PixelBytes;
        var most = Math.Max(1, TurnBytes / rowBytes);
        for (var row = 0; row < height; row += most)
        {
            var count = Math.Min(most, height - row);
            lock (Turn)
                SetLevel(Texture2D, level, x, y + row, width, count, PixelsOf(texture), UnsignedByte, pixels[(row * rowBytes)..]);
        }
    }

    private static int StoredAs(Texture texture)
    {
        if (texture.Format != TextureFormat.Colour)
            return R8;
        // A format that names no size makes the driver keep the pixels in the order in which they come.
        return texture.BlueFirst ? Rgba : Rgba8;
    }

    private static int PixelsOf(Texture texture)
    {
        if (texture.Format != TextureFormat.Colour)
            return Red;
        return texture.BlueFirst ? Bgra : Rgba;
    }

    /// <summary>Makes room in the texture in use for a picture with the window's pixel format.</summary>
    public static void MakeRoom(int width, int height) => MakeLevel(Texture2D, 0, Rgba, width, height, 0, Bgra, UnsignedByte, null);

    // Newer than OpenGL's first version, and missing in Windows's own library. Called only for a renderer in software.
    [LibraryImport(Library, EntryPoint = "glBlitFramebuffer")]
    public static partial void CopyFrame(
        int fromLeft,
        int fromBottom,
        int fromRight,
        int fromTop,
        int toLeft,
        int toBottom,
        int toRight,
        int toTop,
        int buffers,
        int filter
    );

    public static string RendererName => Marshal.PtrToStringUTF8(GetString(Renderer)) ?? "";
}
