namespace Engine;

/// <summary>How pixels are sampled when drawn at another size.</summary>
public enum TextureFilter : byte
{
    /// <summary>Blends neighbours: what is drawn at about its own size.</summary>
    Smooth,

    /// <summary>Smooth with smaller copies of the picture: what is often drawn far below its size, such as icons and map objects.</summary>
    Mipmapped,

    /// <summary>Hard pixels.</summary>
    Sharp,
}

public enum TextureFormat : byte
{
    /// <summary>Four bytes a pixel: red, green, blue and alpha, the colours multiplied by alpha.</summary>
    Colour,

    /// <summary>One byte a pixel: how much of the tint shows. Text, light and fog.</summary>
    Cover,
}

/// <summary>A picture on the graphics card, or only its measures when nothing is drawn. Its owner disposes it.</summary>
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

    /// <summary>The graphics card's number; 0 without a window, before the first pixels and after the end.</summary>
    public uint Handle { get; internal set; }

    /// <summary>Goes on beyond its edges, for ground and lines. To be set before the first pixels.</summary>
    public bool Repeats { get; init; }

    /// <summary>
    /// Its pixels come with blue first, as the screen has them: a renderer in software draws such pictures several times as fast. To be set
    /// before the first pixels.
    /// </summary>
    public bool BlueFirst { get; init; }

    /// <summary>Further down, neighbours on an atlas would run into each other, and a strip of the loader has no row left.</summary>
    internal int SmallerCopies => Filter == TextureFilter.Mipmapped ? Math.Min(Repeats ? 6 : 3, int.Log2(Math.Min(Width, Height))) : 0;

    /// <summary>Nothing shines through it, wherever it is drawn white and whole. To be set before it is painted.</summary>
    internal bool IsSolid { get; set; }

    /// <summary>Changes with its pixels, and is no other texture's.</summary>
    internal ulong Stamp { get; private set; }

    private static ulong _stamps;

    /// <summary>Its smaller copies, where the renderer keeps them as textures of their own.</summary>
    internal uint[] Copies { get; set; } = [];

    /// <summary>Only its smaller copies are there, and the largest of them stands in for it. To be set before the first pixels.</summary>
    internal bool IsHalved { get; set; }

    /// <summary>Its full size on the way to a texture that is halved.</summary>
    internal uint ComingHandle { get; set; }

    /// <summary>How the renderer reads it at the moment: its only size, or null for all; and whether without blending neighbours.</summary>
    internal (int? Copy, bool IsSharp) Reading { get; set; }

    /// <summary>Only a page of an atlas has one, and only where something is drawn.</summary>
    internal PageSource? Source { get; set; }

    /// <summary>False without pixels, and while a page's are still on their way.</summary>
    internal bool IsWhole => Handle != 0 && Source is null or { IsThere: true };

    internal int PixelBytes => Format == TextureFormat.Colour ? 4 : 1;

    internal long FullSizeBytes => (long)Width * Height * PixelBytes;

    /// <summary>What it takes on the graphics card, with its smaller copies.</summary>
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

    /// <summary>Replaces a part, counted from the upper left corner. What was never set is transparent.</summary>
    public void Set(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        Touch();
        Add(x, y, width, height, pixels);
    }

    /// <summary>Fills a part with which nothing has been drawn yet, so that what shows the rest need not be drawn anew.</summary>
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
    /// Replaces all pixels, or those of an area from the lower left, by what a list of the same size draws. Only where `Host.Paints`. Whoever
    /// replaces an area lets its drawings differ where they show that.
    /// </summary>
    /// <returns>False when smaller copies stood in for pictures that are still on their way.</returns>
    internal bool Paint(DrawList list, Area? part = null)
    {
        if (part is null)
            Touch();
        GlyphPages.Current.Bring();
        return Runtime.Current.Host.Paint(this, list, part);
    }

    /// <summary>Its pixels have changed.</summary>
    internal void Touch() => Stamp = ++_stamps;

    public void Dispose()
    {
        if (Handle == 0)
            return;
        Runtime.CurrentOrNull?.Host.FreeTexture(this);
        Handle = 0;
    }
}
