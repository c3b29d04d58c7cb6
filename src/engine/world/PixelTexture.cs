namespace Engine;

/// <summary>
/// A texture whose pixels the game writes and reads, as for fog and territories. Changes are seen after `Upload`. The owner disposes it.
/// </summary>
public sealed class PixelTexture : IDisposable
{
    private readonly byte[] _pixels;

    public PixelTexture(int width, int height, TextureFormat format = TextureFormat.Colour, TextureFilter filter = TextureFilter.Smooth)
    {
        Texture = new Texture(width, height, format, filter);
        _pixels = new byte[width * height * Texture.PixelBytes];
        Sprite = new Sprite
        {
            Name = "pixels",
            Texture = Texture,
            Pixels = new Area(0, 0, width, height),
            Size = new System.Numerics.Vector2(width, height),
            Drawn = new Area(0, 0, width, height),
        };
    }

    public Texture Texture { get; }

    /// <summary>Sprite that shows the whole texture.</summary>
    public Sprite Sprite { get; }

    public int Width => Texture.Width;
    public int Height => Texture.Height;

    /// <summary>All pixels, row by row from the top, in the texture's format.</summary>
    public Span<byte> Pixels => _pixels;

    /// <summary>
    /// Colour of a pixel, counted from the lower left corner as on the map. Pixels outside are transparent, and writing them does nothing.
    /// A texture of the format `Cover` keeps only the alpha.
    /// </summary>
    public Color this[int x, int y]
    {
        get
        {
            if ((uint)x >= (uint)Width || (uint)y >= (uint)Height)
                return new Color(0, 0, 0, 0);
            var at = ((Height - 1 - y) * Width + x) * Texture.PixelBytes;
            if (Texture.Format == TextureFormat.Cover)
                return Color.White.WithAlpha(_pixels[at] / 255f);
            var alpha = _pixels[at + 3];
            return alpha == 0
                ? new Color(0, 0, 0, 0)
                : new Color(_pixels[at] / (float)alpha, _pixels[at + 1] / (float)alpha, _pixels[at + 2] / (float)alpha, alpha / 255f);
        }
        set
        {
            if ((uint)x >= (uint)Width || (uint)y >= (uint)Height)
                return;
            var at = ((Height - 1 - y) * Width + x) * Texture.PixelBytes;
            var packed = value.Packed;
            if (Texture.Format == TextureFormat.Cover)
                _pixels[at] = (byte)(packed >> 24);
            else
                BitConverter.TryWriteBytes(_pixels.AsSpan(at), packed);
        }
    }

    public void Upload() => Texture.Set(_pixels);

    public void Dispose() => Texture.Dispose();
}
