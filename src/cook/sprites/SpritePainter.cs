using System.Numerics;
using Cook.Sprites.Iso;
using Engine;
using SkiaSharp;
using Svg.Skia;

namespace Cook.Sprites;

/// <summary>A painted sprite that has no place on a page yet. Its pixels are those of its visible part (RGBA, premultiplied).</summary>
public sealed record PaintedSprite(AtlasSprite Sprite, byte[] Pixels);

/// <summary>Paints composed SVG at an atlas's scale, and cuts off empty edges.</summary>
public static class SpritePainter
{
    // The radius of the round corners of a picture's background, in units.
    private const float BackgroundCorner = 9;

    // The side of the pieces that a large drawing is cut into, in pixels. Small pieces load quickly.
    private const int PieceSide = 500;

    public static SKBitmap Paint(ComposedSvg svg, float scale)
    {
        using var drawing = new SKSvg();
        using var reader = svg.Root.CreateReader();
        var picture = drawing.Load(reader) ?? throw new FormatException("the drawing cannot be drawn");
        var bitmap = new SKBitmap(
            new SKImageInfo(
                (int)MathF.Ceiling(svg.Size.X * scale),
                (int)MathF.Ceiling(svg.Size.Y * scale),
                SKColorType.Rgba8888,
                SKAlphaType.Premul
            )
        );
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(scale);
        if (svg.Place is { } place)
            DrawBackground(canvas, place, svg.Size);
        if (svg.Hips is { } hips)
            hips.Draw(canvas, picture, new(svg.Size.X, svg.Size.Y), scale);
        else
            canvas.DrawPicture(picture);
        using var above = svg.Above is null ? null : Paint(svg.Above, scale);
        if (svg.Light > 0 || above is not null)
            FigureLight.DrawShadows(bitmap, scale, svg.Light, above);
        if (svg.Rim > 0)
            FigureLight.DrawRim(bitmap, scale, svg.Rim, svg.Whole?.At(scale) ?? above);
        return bitmap;
    }

    // Draws the isometric drawing behind a picture. Its edge is hidden by the picture's own frame, which is drawn over it.
    private static void DrawBackground(SKCanvas canvas, IsoPicture place, Vector2 size)
    {
        using var frame = new SKRoundRect(new(1, 1, size.X - 1, size.Y - 1), BackgroundCorner);
        canvas.Save();
        canvas.ClipRoundRect(frame, antialias: true);
        canvas.Translate(size.X / 2, size.Y / 2);
        canvas.DrawPicture(place.Drawing);
        canvas.Restore();
    }

    public static PaintedSprite Paint(IsoPicture picture, float scale)
    {
        var (size, pivot) = picture.Frame;
        var svg = new ComposedSvg(new("svg"), size, pivot, default, scale);
        using var bitmap = picture.Paint(scale);
        return Cut(bitmap, picture.Name, svg, scale);
    }

    public static PaintedSprite Cut(SKBitmap bitmap, string name, ComposedSvg svg, float scale, bool keepsRim = false)
    {
        var all = bitmap.GetPixelSpan();
        var width = bitmap.Width;
        // Empty edges are cut off, but not those of a nine-patch, whose borders are measured from its full size, nor those of a picture
        // that repeats, since its size is the distance between its copies.
        var part = svg.Border == default && !keepsRim ? VisiblePart(all, width, bitmap.Height) : new SKRectI(0, 0, width, bitmap.Height);
        var pixels = new byte[part.Width * part.Height * 4];
        for (var y = 0; y < part.Height; y++)
            all.Slice(((part.Top + y) * width + part.Left) * 4, part.Width * 4).CopyTo(pixels.AsSpan(y * part.Width * 4));
        return new(
            new(name, 0, 0, 0, part.Width, part.Height, scale, svg.Size, new Vector2(part.Left, part.Top) / scale, svg.Pivot, svg.Border),
            pixels
        );
    }

    /// <summary>
    /// Cuts a sprite that is much larger than the screen into pieces: "{name}-0", "{name}-1" and so on. Empty pieces are left out.
    /// </summary>
    public static List<PaintedSprite> Split(PaintedSprite whole)
    {
        var (sprite, pixels) = whole;
        var pieces = new List<PaintedSprite>();
        for (var top = 0; top < sprite.Height; top += PieceSide)
        for (var left = 0; left < sprite.Width; left += PieceSide)
        {
            var (width, height) = (Math.Min(PieceSide, sprite.Width - left), Math.Min(PieceSide, sprite.Height - top));
            var part = new byte[width * height * 4];
            for (var y = 0; y < height; y++)
                pixels.AsSpan(((top + y) * sprite.Width + left) * 4, width * 4).CopyTo(part.AsSpan(y * width * 4));
            if (!part.AsSpan().ContainsAnyExcept((byte)0))
                continue;
            var offset = sprite.Offset + new Vector2(left, top) / sprite.Scale;
            pieces.Add(new(sprite with { Name = $"{sprite.Name}-{pieces.Count}", Width = width, Height = height, Offset = offset }, part));
        }
        return pieces;
    }

    // Returns the part of a picture that is not empty. One transparent pixel stays around it, so that its soft edge is not smeared
    // outwards.
    private static SKRectI VisiblePart(ReadOnlySpan<byte> pixels, int width, int height)
    {
        int left = width,
            top = height,
            right = -1,
            bottom = -1;
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width * 4, width * 4);
            var first = row.IndexOfAnyExcept((byte)0);
            if (first < 0)
                continue;
            top = Math.Min(top, y);
            bottom = y;
            left = Math.Min(left, first / 4);
            right = Math.Max(right, row.LastIndexOfAnyExcept((byte)0) / 4);
        }
        return right < 0
            ? new(0, 0, 1, 1)
            : new(Math.Max(left - 1, 0), Math.Max(top - 1, 0), Math.Min(right + 2, width), Math.Min(bottom + 2, height));
    }
}
