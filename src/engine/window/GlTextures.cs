using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>
/// Makes, fills and frees the textures of the graphics card. For a renderer in software, other threads fill the pages of pictures.
/// </summary>
internal sealed unsafe class GlTextures(bool isSoftware) : IDisposable
{
    // Textures from this many bytes on are freed on another thread, since that takes milliseconds.
    private const long MinBytesToFreeAside = 1 << 20;

    // The full size of a page with fewer bytes is never unloaded: loading it again is not worth the memory saved.
    private const long MinBytesToHalve = 1 << 18;

    // Null with a graphics card.
    private SideContext? _side;
    private long _bytes;

    public long Bytes => _bytes;

    /// <summary>Makes pages be filled and freed on other threads from now on, where that is possible.</summary>
    public void BeginAside()
    {
        if (isSoftware)
            _side = SideContext.Open();
    }

    /// <summary>Makes a texture that can be drawn on.</summary>
    public void MakePainted(Texture texture)
    {
        texture.Handle = PaintedTextures.Make(texture.Width, texture.Height);
        Interlocked.Add(ref _bytes, texture.Bytes);
    }

    /// <summary>Turns the last frame of a renderer in software into a texture.</summary>
    public void TakePicture(Texture into, SoftwareSurface surface)
    {
        into.Handle = surface.GiveAway(_side);
        Interlocked.Add(ref _bytes, into.Bytes);
    }

    public void SetTexture(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (texture.Handle == 0)
        {
            // A texture that is filled in whole rows from the top, at once or in several calls, need not be cleared before.
            var covers = x == 0 && y == 0 && width == texture.Width;
            Make(texture, covers ? [] : new byte[texture.Width * texture.Height * texture.PixelBytes]);
        }
        SetCopies(texture, x, y, width, height, pixels);
    }

    /// <summary>
    /// Fills rows of a page from another thread, since a renderer in software takes long to make room for them and to copy them. False
    /// where that is not possible.
    /// </summary>
    public bool SetRowsAside(Texture page, PixelRows rows, PageSizes sizes) =>
        _side is not null
        && _side.Run(() =>
        {
            if (sizes == PageSizes.Full)
                AddFullSize(page, rows);
            else
            {
                if (page.Handle == 0)
                {
                    page.IsHalved = sizes == PageSizes.Smaller;
                    Make(page, []);
                }
                SetCopies(page, 0, rows.Top, rows.Width, rows.Count, rows.Bytes);
            }
            // A context keeps the memory of the texture in use, even after that texture was freed.
            Rlgl.DisableTexture();
        });

    private void AddFullSize(Texture page, PixelRows rows)
    {
        if (page.ComingHandle == 0)
        {
            page.ComingHandle = Make(page, 0, []);
            Interlocked.Add(ref _bytes, page.FullSizeBytes);
        }
        Rlgl.EnableTexture(page.ComingHandle);
        OpenGl.SetLevel(page, 0, 0, rows.Top, rows.Width, rows.Count, rows.Bytes);
    }

    /// <summary>
    /// Whether the page's full size can be unloaded: its smaller mip levels are separate textures, and another thread can load it again.
    /// </summary>
    public bool MayHalve(Texture page) => _side is not null && KeepsCopiesApart(page) && page.FullSizeBytes >= MinBytesToHalve;

    public void EndHalved(Texture page)
    {
        if (page.ComingHandle != 0)
            (page.Handle, page.ComingHandle, page.IsHalved) = (page.ComingHandle, 0, false);
    }

    public void Halve(Texture page)
    {
        var full = page.Handle;
        (page.Handle, page.IsHalved) = (page.Copies[0], true);
        Interlocked.Add(ref _bytes, -page.FullSizeBytes);
        Unload([full], page.FullSizeBytes);
    }

    public void SetRows(Texture page, PixelRows rows, int from, int count)
    {
        if (page.Handle == 0)
            Make(page, []);
        var isApart = rows.Level > 0 && page.Copies.Length > 0;
        Rlgl.EnableTexture(isApart ? page.Copies[rows.Level - 1] : page.Handle);
        var pixels = rows.Bytes.Slice(from * rows.Width * 4, count * rows.Width * 4);
        OpenGl.SetLevel(page, isApart ? 0 : rows.Level, 0, rows.Top + from, rows.Width, count, pixels);
    }

    // Fills a part of a texture at all its mip levels. If the driver made all levels at once, it would hold up a frame.
    private static void SetCopies(Texture texture, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (!texture.IsHalved)
        {
            Rlgl.EnableTexture(texture.Handle);
            OpenGl.SetLevel(texture, 0, x, y, width, height, pixels);
        }
        if (texture.SmallerCopies == 0)
            return;
        // Each mip level overwrites the one before. The memory is native, since a strip of a page takes a megabyte, which the
        // garbage-collected heap would keep.
        var room = width / 2 * (height / 2) * texture.PixelBytes;
        var memory = NativeMemory.Alloc((nuint)room);
        for (var level = 1; level <= texture.SmallerCopies && height > 1; level++)
        {
            var halved = new Span<byte>(memory, width / 2 * (height / 2) * texture.PixelBytes);
            Pixels.Halve(pixels, width, height, texture.PixelBytes, halved);
            (width, height, y) = (width / 2, height / 2, y / 2);
            pixels = halved;
            var isApart = texture.Copies.Length > 0;
            if (isApart)
                Rlgl.EnableTexture(texture.Copies[level - 1]);
            OpenGl.SetLevel(texture, isApart ? 0 : level, 0, y, width, height, pixels);
        }
        NativeMemory.Free(memory);
    }

    // Whether the smaller mip levels are separate textures. The fast way of a renderer in software always reads a texture's level 0.
    private bool KeepsCopiesApart(Texture texture) => isSoftware && texture.BlueFirst && texture.SmallerCopies > 0;

    public void Make(Texture texture, ReadOnlySpan<byte> pixels)
    {
        var isApart = KeepsCopiesApart(texture);
        var handle = texture.IsHalved ? 0 : Make(texture, isApart ? 0 : texture.SmallerCopies, pixels);
        if (isApart)
        {
            var copies = new uint[texture.SmallerCopies];
            for (var i = 0; i < copies.Length; i++)
                copies[i] = Make(texture, 0, [], i + 1);
            texture.Copies = copies;
            handle = texture.IsHalved ? copies[0] : handle;
        }
        Interlocked.Add(ref _bytes, texture.Bytes);
        // The handle is set last, since the main thread may look at the texture meanwhile.
        (texture.Reading, texture.Handle) = (default, handle);
    }

    // Makes a texture with this many mip levels below its full size. With `first` above 0, it holds only the mip level `first`.
    private static uint Make(Texture texture, int copies, ReadOnlySpan<byte> pixels, int first = 0)
    {
        OpenGl.MakeTexture(1, out var handle);
        Rlgl.EnableTexture(handle);
        // Set before there is room for any pixel: the driver then makes room for all mip levels at once.
        Parameter(OpenGl.MaxLevel, copies);
        if (copies > 0)
            OpenGl.TextureFraction(OpenGl.Texture2D, OpenGl.LevelBias, CopyChoice.Sharpening);
        var smooth = copies > 0 ? OpenGl.LinearMipmapNearest : OpenGl.Linear;
        Parameter(OpenGl.MinFilter, texture.Filter == TextureFilter.Sharp ? OpenGl.Nearest : smooth);
        Parameter(OpenGl.MagFilter, texture.Filter == TextureFilter.Sharp ? OpenGl.Nearest : OpenGl.Linear);
        Parameter(OpenGl.WrapS, texture.Repeats ? OpenGl.Repeat : OpenGl.ClampToEdge);
        Parameter(OpenGl.WrapT, texture.Repeats ? OpenGl.Repeat : OpenGl.ClampToEdge);
        if (texture.Format == TextureFormat.Cover)
            foreach (var part in (ReadOnlySpan<int>)[OpenGl.SwizzleGreen, OpenGl.SwizzleBlue, OpenGl.SwizzleAlpha])
                Parameter(part, OpenGl.Red);
        for (var level = 0; level <= copies; level++)
            OpenGl.MakeLevel(texture, first + level, first > 0, level == 0 ? pixels : []);
        return handle;

        static void Parameter(int name, int value) => OpenGl.TextureParameter(OpenGl.Texture2D, name, value);
    }

    public void FreeTexture(Texture texture)
    {
        var bytes = texture.Bytes;
        Interlocked.Add(ref _bytes, -bytes);
        // The handle of a halved texture is that of its mip level 1, which must be freed only once.
        uint[] parts = texture.IsHalved ? texture.Copies : [texture.Handle, .. texture.Copies];
        Unload(parts, bytes);
        if (texture.ComingHandle != 0)
        {
            Interlocked.Add(ref _bytes, -texture.FullSizeBytes);
            Unload([texture.ComingHandle], texture.FullSizeBytes);
        }
        (texture.Copies, texture.ComingHandle, texture.IsHalved) = ([], 0, false);
    }

    private void Unload(uint[] parts, long bytes)
    {
        if (_side is not { } side || bytes < MinBytesToFreeAside)
        {
            UnloadAll();
            return;
        }
        // If the other thread cannot free the textures, this window does so in its next frame. In a later window, their handles mean other
        // textures.
        var loop = Runtime.Current.Loop;
        Task.Run(() =>
        {
            if (!side.Run(UnloadAll))
                loop.Post(UnloadAll);
        });

        void UnloadAll()
        {
            foreach (var part in parts)
                Rlgl.UnloadTexture(part);
        }
    }

    public void Dispose() => _side?.Dispose();
}
