using SkiaSharp;

namespace Engine;

/// The picture of a glyph on a page. Pixels count from the pen, upwards; a glyph without any ink has no width.
internal readonly record struct GlyphImage(Texture Page, Area Uv, int Left, int Bottom, int Width, int Height);

/// How a glyph is drawn: sizes in quarters of a pixel, the outline and the blur too, and the pen's place between two pixels.
internal readonly record struct GlyphRequest(FontFace Face, ushort Id, int Size, int Phase, int Outline, int Blur)
{
    public const int Parts = 4;

    public ulong Key => (ulong)Id | (ulong)Face.Index << 16 | (ulong)Size << 28 | (ulong)Phase << 40 | (ulong)Outline << 42 | (ulong)Blur << 52;
}

/// Glyphs in the sizes in which they are seen, drawn once and kept on shared pages.
internal sealed class GlyphPages : RuntimePart
{
    private const int PageSize = 1024;
    private const int MostPages = 12;

    // So that a smooth texture does not show the neighbours.
    private const int Margin = 1;

    private readonly Dictionary<ulong, GlyphImage> _images = [];
    private readonly List<Texture> _pages = [];
    private int _x, _y, _rowHeight;

    public static GlyphPages Current => Runtime.Part<GlyphPages>();

    protected internal override void Begin(Runtime runtime) => runtime.At(FrameStep.Destroy, () =>
    {
        if (_pages.Count > MostPages) StartAnew();
    });

    protected internal override void End() => Free();

    public GlyphImage Get(in GlyphRequest request)
    {
        if (_images.TryGetValue(request.Key, out var image)) return image;
        return _images[request.Key] = Draw(request);
    }

    // Too many sizes and scripts were seen: only what is still shown comes back.
    private void StartAnew()
    {
        Free();
        Canvases.Current.RedrawAll();
    }

    private void Free()
    {
        _images.Clear();
        foreach (var page in _pages) page.Dispose();
        _pages.Clear();
        _x = _y = _rowHeight = 0;
    }

    private GlyphImage Draw(in GlyphRequest request)
    {
        var size = request.Size / (float)GlyphRequest.Parts;
        using var font = new SKFont(request.Face.Typeface, size) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        using var path = font.GetGlyphPath(request.Id);
        if (path is null || path.IsEmpty) return default;

        var outline = request.Outline / (float)GlyphRequest.Parts + (request.Face.Embolden ? size * 0.02f : 0);
        var blur = request.Blur / (float)GlyphRequest.Parts;
        var bounds = path.TightBounds;
        var reach = outline + blur * 2 + Margin;
        var phase = request.Phase / (float)GlyphRequest.Parts;
        var (left, top) = ((int)MathF.Floor(bounds.Left + phase - reach), (int)MathF.Floor(bounds.Top - reach));
        var (width, height) = ((int)MathF.Ceiling(bounds.Right + phase + reach) - left, (int)MathF.Ceiling(bounds.Bottom + reach) - top);
        if (width > PageSize || height > PageSize) return default;

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        if (outline > 0) (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.StrokeAndFill, outline * 2, SKStrokeJoin.Round);
        if (blur > 0) paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        canvas.Clear();
        canvas.Translate(phase - left, -top);
        canvas.DrawPath(path, paint);
        canvas.Flush();

        var page = Place(width, height, out var x, out var y);
        page.Set(x, y, width, height, bitmap.GetPixelSpan());
        return new GlyphImage(page, new Area(x / (float)PageSize, y / (float)PageSize, width / (float)PageSize, height / (float)PageSize), left, -top - height, width, height);
    }

    /// Finds room in the rows of the last page.
    private Texture Place(int width, int height, out int x, out int y)
    {
        if (_x + width > PageSize) (_x, _y, _rowHeight) = (0, _y + _rowHeight, 0);
        if (_pages.Count == 0 || _y + height > PageSize)
        {
            _pages.Add(new Texture(PageSize, PageSize, TextureFormat.Cover));
            (_x, _y, _rowHeight) = (0, 0, 0);
        }
        (x, y) = (_x, _y);
        _x += width;
        _rowHeight = Math.Max(_rowHeight, height);
        return _pages[^1];
    }
}
