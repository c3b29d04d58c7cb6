using SkiaSharp;

namespace Engine;

/// <summary>
/// The picture of a glyph on a page. `Left` and `Bottom` are the pixels from the pen to the picture's lower left corner. A glyph without
/// ink, such as a space, has no width. Emoji have their own colours.
/// </summary>
internal readonly record struct GlyphImage(Texture Page, Area Uv, int Left, int Bottom, int Width, int Height)
{
    public bool HasColours => Page.Format == TextureFormat.Colour;
}

/// <summary>
/// How a glyph is drawn. `Size`, `Outline` and `Blur` are in quarters of a pixel, and so is `Phase`, the pen's position between two pixels.
/// </summary>
internal readonly record struct GlyphRequest(FontFace Face, ushort Id, int Size, int Phase, int Outline, int Blur)
{
    /// <summary>How many units of `Size`, `Phase`, `Outline` and `Blur` make up a pixel.</summary>
    public const int Parts = 4;

    public ulong Key =>
        (ulong)Id | (ulong)Face.Index << 16 | (ulong)Size << 28 | (ulong)Phase << 40 | (ulong)Outline << 42 | (ulong)Blur << 52;
}

/// <summary>Draws glyphs in the sizes in which they are seen, and keeps them on shared textures (pages).</summary>
internal sealed class GlyphPages : RuntimePart
{
    private const int PageSize = 1024;
    private const int MaxPages = 12;

    // Empty pixels around a glyph, so that its neighbours do not show when the texture is blended.
    private const int EmptyPixels = 1;

    private readonly Dictionary<ulong, GlyphImage> _images = [];
    private readonly Shelves _plain = new(TextureFormat.Cover),
        _coloured = new(TextureFormat.Colour);

    public static GlyphPages Current => Runtime.Part<GlyphPages>();

    protected internal override void Begin(Runtime runtime) =>
        runtime.At(
            FrameStep.Destroy,
            () =>
            {
                if (_plain.Pages + _coloured.Pages > MaxPages)
                    StartAnew();
                _plain.PrepareNextPage();
                _coloured.PrepareNextPage();
            }
        );

    protected internal override void End() => Free();

    /// <summary>Copies new glyphs to their pages. Must be called before anything is drawn with them.</summary>
    public void Bring()
    {
        _plain.Bring();
        _coloured.Bring();
    }

    public GlyphImage Get(in GlyphRequest request)
    {
        if (_images.TryGetValue(request.Key, out var image))
            return image;
        // If drawing fails, the empty entry stays, so that it is not tried again in each frame.
        _images[request.Key] = default;
        var drawn = Draw(request);
        _images[request.Key] = drawn;
        return drawn;
    }

    // Removes all glyphs, after too many sizes and scripts were used. Those that are still shown are drawn again.
    private void StartAnew()
    {
        Free();
        Canvases.Current.RedrawAll();
    }

    private void Free()
    {
        _images.Clear();
        _plain.Free();
        _coloured.Free();
    }

    private GlyphImage Draw(in GlyphRequest request)
    {
        using var font = FontOf(request);
        return request.Face.HasColours ? DrawColoured(request, font) : DrawPlain(request, font);
    }

    private static SKFont FontOf(in GlyphRequest request) =>
        new(request.Face.Typeface, request.Size / (float)GlyphRequest.Parts)
        {
            Hinting = SKFontHinting.None,
            Subpixel = true,
            LinearMetrics = true,
        };

    private GlyphImage DrawPlain(in GlyphRequest request, SKFont font)
    {
        var path = request.Face.Outline(request.Id, font);
        if (path is null || path.IsEmpty)
            return default;
        var outline = request.Outline / (float)GlyphRequest.Parts + (request.Face.Embolden ? font.Size * 0.02f : 0);
        var blur = request.Blur / (float)GlyphRequest.Parts;
        return Keep(request, _plain, path.TightBounds, outline + blur * 2, Paint);

        void Paint(SKCanvas canvas)
        {
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
            if (outline > 0)
                (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.StrokeAndFill, outline * 2, SKStrokeJoin.Round);
            if (blur > 0)
                paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
            canvas.DrawPath(path, paint);
            path.Dispose();
        }
    }

    private GlyphImage DrawColoured(GlyphRequest request, SKFont font)
    {
        font.MeasureText([request.Id], out var bounds);
        // Emoji get neither outline nor blur: they can be seen without.
        return request.Outline + request.Blur > 0 || bounds.IsEmpty ? default : Keep(request, _coloured, bounds, 0, Paint);

        void Paint(SKCanvas canvas)
        {
            using var own = FontOf(request);
            using var builder = new SKTextBlobBuilder();
            builder.AddRun([request.Id], own, default);
            using var text = builder.Build();
            using var paint = new SKPaint { IsAntialias = true };
            canvas.DrawText(text, 0, 0, paint);
        }
    }

    private static GlyphImage Keep(in GlyphRequest request, Shelves shelves, SKRect bounds, float beyond, Action<SKCanvas> draw)
    {
        var reach = beyond + EmptyPixels;
        var phase = request.Phase / (float)GlyphRequest.Parts;
        var (left, top) = ((int)MathF.Floor(bounds.Left + phase - reach), (int)MathF.Floor(bounds.Top - reach));
        var (width, height) = ((int)MathF.Ceiling(bounds.Right + phase + reach) - left, (int)MathF.Ceiling(bounds.Bottom + reach) - top);
        if (width > PageSize || height > PageSize)
            return default;

        var page = shelves.Place(new Sketch(width, height, new SKPoint(phase - left, -top), draw), out var x, out var y);
        return new GlyphImage(
            page,
            new Area(x / (float)PageSize, y / (float)PageSize, width / (float)PageSize, height / (float)PageSize),
            left,
            -top - height,
            width,
            height
        );
    }

    /// <summary>A glyph that is still to be drawn: the size of its picture, and the pen's position in it.</summary>
    private readonly record struct Sketch(int Width, int Height, SKPoint Pen, Action<SKCanvas> Draw);

    /// <summary>
    /// Pages that are filled row by row. The glyphs that a frame adds to a row are drawn by several threads, since a window may need
    /// hundreds of them. They are copied to the page in one piece, since each copy takes the driver a moment.
    /// </summary>
    private sealed class Shelves(TextureFormat format)
    {
        // Pixel row from which on a page is nearly full.
        private const int NearlyFullRow = PageSize * 3 / 4;

        private readonly List<Texture> _pages = [];
        private Texture? _nextPage;
        private (int Y, int X) _lastEnd;
        private readonly int _pixelBytes = format == TextureFormat.Colour ? 4 : 1;

        // Glyphs that are still to be drawn, and where each begins on the row.
        private readonly List<(int X, Sketch Glyph)> _drawings = [];

        // Pixels of the row that is being filled, as wide as the page. Those left of `_brought` have been copied to the page already.
        private byte[] _row = [];
        private int _x,
            _y,
            _rowHeight,
            _brought;

        public int Pages => _pages.Count;

        public Texture Place(in Sketch glyph, out int x, out int y)
        {
            if (_x + glyph.Width > PageSize)
                BeginRow(_y + _rowHeight);
            if (_pages.Count == 0 || _y + glyph.Height > PageSize)
            {
                BeginRow(0);
                _pages.Add(_nextPage ?? MakePage());
                _nextPage = null;
            }
            (x, y) = (_x, _y);
            _drawings.Add((x, glyph));
            _x += glyph.Width;
            _rowHeight = Math.Max(_rowHeight, glyph.Height);
            return _pages[^1];
        }

        private void Draw(int number)
        {
            var (x, glyph) = _drawings[number];
            var colours = format == TextureFormat.Colour ? SKColorType.Rgba8888 : SKColorType.Alpha8;
            using var bitmap = new SKBitmap(new SKImageInfo(glyph.Width, glyph.Height, colours, SKAlphaType.Premul));
            using var canvas = new SKCanvas(bitmap);
            canvas.Clear();
            canvas.Translate(glyph.Pen);
            glyph.Draw(canvas);
            canvas.Flush();
            var pixels = bitmap.GetPixelSpan();
            var line = glyph.Width * _pixelBytes;
            for (var i = 0; i < glyph.Height; i++)
                pixels.Slice(i * line, line).CopyTo(_row.AsSpan((i * PageSize + x) * _pixelBytes));
        }

        /// <summary>
        /// Makes the next page before it is needed. That takes a renderer in software some milliseconds, so it is done in a frame without
        /// new glyphs, and not in the one in which a window full of them opens.
        /// </summary>
        public void PrepareNextPage()
        {
            var isCalm = _lastEnd == (_y, _x);
            _lastEnd = (_y, _x);
            if (isCalm && _y >= NearlyFullRow)
                _nextPage ??= MakePage();
        }

        private Texture MakePage() => Texture.FromPixels(PageSize, PageSize, new byte[PageSize * PageSize * _pixelBytes], format);

        public void Bring()
        {
            if (_brought == _x)
                return;
            if (_row.Length < PageSize * _rowHeight * _pixelBytes)
                Array.Resize(ref _row, PageSize * _rowHeight * _pixelBytes);
            try
            {
                SharedWork.Run(_drawings.Count, Draw);
            }
            catch (InvalidOperationException e)
            {
                // The other glyphs are drawn, and this one stays empty.
                Log.Exception(e.GetBaseException(), "A letter cannot be drawn");
            }
            _drawings.Clear();
            var line = (_x - _brought) * _pixelBytes;
            var pixels = new byte[line * _rowHeight];
            for (var i = 0; i < _rowHeight; i++)
                _row.AsSpan((i * PageSize + _brought) * _pixelBytes, line).CopyTo(pixels.AsSpan(i * line));
            _pages[^1].Add(_brought, _y, _x - _brought, _rowHeight, pixels);
            _brought = _x;
        }

        private void BeginRow(int y)
        {
            Bring();
            Array.Clear(_row);
            (_x, _y, _rowHeight, _brought) = (0, y, 0, 0);
        }

        public void Free()
        {
            foreach (var page in _pages)
                page.Dispose();
            _pages.Clear();
            _nextPage?.Dispose();
            _nextPage = null;
            _row = [];
            _drawings.Clear();
            _x = _y = _rowHeight = _brought = 0;
        }
    }
}
