using SkiaSharp;

namespace Engine;

/// <summary>
/// A page of an atlas that is kept as drawings and becomes pixels when it is loaded: a tenth of the file's size for
/// sprites of which there are thousands and few are needed at once.
/// </summary>
public static class AtlasDrawing
{
    /// <summary>
    /// One sprite of such a page: its place in pixels, the scale, where the drawing's
    /// visible part begins, in units, and the stored `SKPicture`.
    /// </summary>
    public readonly record struct Part(SKRectI Place, float Scale, SKPoint Start, byte[] Drawing);

    public static byte[] Store(IReadOnlyCollection<Part> parts)
    {
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(parts.Count);
        foreach (var (place, scale, start, drawing) in parts)
        {
            foreach (var number in (ReadOnlySpan<int>)[place.Left, place.Top, place.Right, place.Bottom])
                writer.Write(number);
            writer.Write(scale);
            writer.Write(start.X);
            writer.Write(start.Y);
            writer.Write(drawing.Length);
            writer.Write(drawing);
        }
        writer.Flush();
        return bytes.ToArray();
    }

    /// <summary>Fills the pixels of a page (RGBA, premultiplied), several sprites at a time.</summary>
    public static unsafe void Draw(byte[] stored, int width, int height, Span<byte> pixels)
    {
        var parts = new List<(SKRectI Place, float Scale, SKPoint Start, int From, int Length)>();
        using (var reader = new BinaryReader(new MemoryStream(stored)))
            for (var left = reader.ReadInt32(); left > 0; left--)
            {
                var place = new SKRectI(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
                if (
                    place.Left < 0
                    || place.Top < 0
                    || place.Right > width
                    || place.Bottom > height
                    || place.Width <= 0
                    || place.Height <= 0
                )
                    throw new InvalidDataException("A sprite lies outside its page.");
                var (scale, start, length) = (
                    reader.ReadSingle(),
                    new SKPoint(reader.ReadSingle(), reader.ReadSingle()),
                    reader.ReadInt32()
                );
                parts.Add((place, scale, start, (int)reader.BaseStream.Position, length));
                reader.BaseStream.Position += length;
            }
        if (pixels.Length < width * height * 4)
            throw new ArgumentException("The page needs more room.");
        pixels.Clear();
        fixed (byte* first = pixels)
        {
            var page = (nint)first;
            Parallel.ForEach(
                parts,
                part =>
                {
                    var info = new SKImageInfo(part.Place.Width, part.Place.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
                    using var surface = SKSurface.Create(info, page + (part.Place.Top * width + part.Place.Left) * 4, width * 4);
                    using var drawing = SKPicture.Deserialize(stored.AsSpan(part.From, part.Length));
                    surface.Canvas.Scale(part.Scale);
                    surface.Canvas.Translate(-part.Start.X, -part.Start.Y);
                    surface.Canvas.DrawPicture(drawing);
                    surface.Flush();
                }
            );
        }
    }
}
