namespace Engine;

/// <summary>How pixels are blended when a texture is drawn at another size.</summary>
public enum TextureFilter : byte
{
    /// <summary>Blends neighbouring pixels, for textures that are drawn at about their own size.</summary>
    Smooth,

    /// <summary>
    /// Like `Smooth`, but with mip levels, for textures that are often drawn far below their size, such as icons and map objects.
    /// </summary>
    Mipmapped,

    /// <summary>Takes the nearest pixel, so that pixels keep hard edges.</summary>
    Sharp,
}

public enum TextureFormat : byte
{
    /// <summary>Four bytes a pixel: red, green, blue and alpha, the colours multiplied by alpha.</summary>
    Colour,

    /// <summary>One byte a pixel: how much of the tint shows, for text, fog and dashed lines.</summary>
    Cover,
}

/// <summary>A picture on the graphics card, or only its size when nothing is drawn. The owner disposes it.</summary>
public sealed class Texture : IDisposable
{
    public Texture(int width, int height, TextureFormat format = TextureFormat.Colour, TextureFilter filter = TextureFilter.Smooth)
    {
        Width = width;
        Height = height;
        Format = format;
        Filter = filter;
    }

    /// <summary>Makes a texture of pixels, row by row from the top.</summary>
    public static Texture FromPixels(
        int width,
        int height,
        ReadOnlySpan<byte> pixels,
        TextureFormat format = TextureFormat.Colour,
        TextureFilter filter = TextureFilter.Smooth
    )
    {
        var texture = new Texture(width, height, format, filter);
        texture.Set(pixels);
        return texture;
    }

    /// <summary>A single white dot, for plain colours.</summary>
    public static Texture White { get; internal set; } = new(1, 1);

    public int Width { get; }
    public int Height { get; }
    public TextureFormat Format { get; }
    public TextureFilter Filter { get; }

    /// <summary>The graphics card's number for the texture; 0 without a window, before the first pixels and after `Dispose`.</summary>
    public uint Handle { get; internal set; }

    /// <summary>Whether the texture repeats beyond its edges, as for ground and lines. Must be set before the first pixels.</summary>
    public bool Repeats { get; init; }

    /// <summary>
    /// Whether the pixels have blue first, as the screen has them. A renderer in software draws such textures several times as fast. Must
    /// be set before the first pixels.
    /// </summary>
    public bool BlueFirst { get; init; }

    /// <summary>
    /// Number of mip levels below the full size. At still smaller ones, neighbouring drawings of an atlas would run into each other. Pages
    /// are also loaded in strips, which would be less than a row high there.
    /// </summary>
    internal int SmallerCopies => Filter == TextureFilter.Mipmapped ? Math.Min(Repeats ? 6 : 3, int.Log2(Math.Min(Width, Height))) : 0;

    /// <summary>
    /// Whether nothing shines through the texture when it is drawn white and opaque. Must be set before the texture is painted.
    /// </summary>
    internal bool IsSolid { get; set; }

    /// <summary>A number that changes with the texture's pixels, and that no other texture has.</summary>
    internal ulong Stamp { get; private set; }

    private static ulong _stamps;

    /// <summary>The texture handles of mip levels 1 and up, if the renderer keeps each level as a texture of its own.</summary>
    internal uint[] Copies { get; set; } = [];

    /// <summary>Whether the full size is not loaded, and mip level 1 stands in for it.</summary>
    internal bool IsHalved { get; set; }

    /// <summary>The texture handle of the full size while that is still loading.</summary>
    internal uint ComingHandle { get; set; }

    /// <summary>
    /// How the renderer reads the texture at the moment. `Copy` is the only mip level that it reads, or null for all levels; `IsSharp`
    /// means without blending neighbours.
    /// </summary>
    internal (int? Copy, bool IsSharp) Reading { get; set; }

    /// <summary>Loads the pixels when they are needed. Null without a window, and for a texture that is not a page of an atlas.</summary>
    internal PageSource? Source { get; set; }

    /// <summary>Whether all pixels are there. False before the first ones, and while those of a page are still loading.</summary>
    internal bool IsWhole => Handle != 0 && Source is null or { IsThere: true };

    internal int PixelBytes => Format == TextureFormat.Colour ? 4 : 1;

    internal long FullSizeBytes => (long)Width * Height * PixelBytes;

    /// <summary>Memory that the texture takes on the graphics card, with its smaller mip levels.</summary>
    internal long Bytes
    {
        get
        {
            var bytes = IsHalved ? 0 : FullSizeBytes;
            for (var level = 1; level <= SmallerCopies; level++)
                bytes += (long)(Width >> level) * (Height >> level) * PixelBytes;
            return bytes;
        }
    }

    /// <summary>Replaces all pixels, row by row from the top.</summary>
    public void Set(ReadOnlySpan<byte> pixels) => Set(0, 0, Width, Height, pixels);

    /// <summary>
    /// Replaces a part, counted from the upper left corner. Pixels that were never set are transparent, unless the first call has set whole
    /// rows from the top.
    /// </summary>
    public void Set(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        Touch();
        Add(x, y, width, height, pixels);
    }

    /// <summary>Fills a part that no drawing shows yet. Unlike after `Set`, drawings that show the rest are not drawn anew.</summary>
    internal void Add(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (x < 0 || y < 0 || width < 1 || height < 1 || x + width > Width || y + height > Height)
            throw new ArgumentOutOfRangeException(
                nameof(x),
                $"{width} x {height} pixels at {x}, {y} do not fit into a texture of {Width} x {Height}"
            );
        if (pixels.Length < width * height * PixelBytes)
            throw new ArgumentException($"{width} x {height} pixels need more than {pixels.Length} bytes", nameof(pixels));
        Runtime.CurrentOrNull?.Host.SetTexture(this, x, y, width, height, pixels);
    }

    /// <summary>
    /// Replaces all pixels, or those of an area counted from the lower left, by what a list of the same size draws. Only where
    /// `Host.Paints`. After replacing an area, the caller must change the drawings that show it, or the screen keeps their old look.
    /// </summary>
    /// <returns>False when smaller mip levels stood in for textures that are still loading.</returns>
    internal bool Paint(DrawList list, Area? part = null)
    {
        if (part is null)
            Touch();
        GlyphPages.Current.Bring();
        return Runtime.Current.Host.Paint(this, list, part);
    }

    /// <summary>Marks the pixels as changed, so that drawings that show them are drawn anew.</summary>
    internal void Touch() => Stamp = ++_stamps;

    public void Dispose()
    {
        if (Handle == 0)
            return;
        Runtime.CurrentOrNull?.Host.FreeTexture(this);
        Handle = 0;
    }
}
