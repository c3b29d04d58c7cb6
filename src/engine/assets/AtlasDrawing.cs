using System.Text;
using SkiaSharp;

namespace Engine;

/// <summary>
/// A page of an atlas that is stored as vector drawings and becomes pixels when it is loaded. That takes a tenth of the file's size, and
/// suits an atlas with thousands of sprites of which few are needed at once.
/// </summary>
public sealed class AtlasDrawing : IDisposable
{
    private readonly GrowingRoom<byte> _stored = new();
    private readonly List<StoredPart> _parts = [];

    private AtlasDrawing() { }

    /// <summary>
    /// One sprite on a page stored as drawings: its rectangle in pixels, the scale in pixels per unit, where the drawing's visible part
    /// begins in units, and the stored `SKPicture`.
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

    internal static AtlasDrawing Read(Stream stream, int width, int height)
    {
        // Reads the parts one by one: the stream's `CopyTo` would go on to the file's end, through all other pages.
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        var drawing = new AtlasDrawing();
        var end = 0;
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var place = new SKRectI(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
            if (place.Left < 0 || place.Top < 0 || place.Right > width || place.Bottom > height || place.Width <= 0 || place.Height <= 0)
                throw new InvalidDataException("A sprite lies outside its page.");
            var (scale, start, length) = (reader.ReadSingle(), new SKPoint(reader.ReadSingle(), reader.ReadSingle()), reader.ReadInt32());
            drawing._stored.Reserve(end + length);
            stream.ReadExactly(drawing._stored.All.Slice(end, length));
            drawing._parts.Add(new StoredPart(place, scale, start, end, length));
            end += length;
        }
        return drawing;
    }

    public void Dispose() => _stored.GiveUp();

    /// <summary>Draws some rows of the page (RGBA, premultiplied), several sprites at a time.</summary>
    internal unsafe void Draw(PixelRows rows)
    {
        rows.Bytes.Clear();
        fixed (byte* first = rows.Bytes)
        {
            var pixels = (nint)first;
            Parallel.ForEach(
                _parts.Where(part => part.Place.Top < rows.Top + rows.Count && part.Place.Bottom > rows.Top),
                part =>
                {
                    var place = part.Place;
                    var top = Math.Max(place.Top, rows.Top);
                    var height = Math.Min(place.Bottom, rows.Top + rows.Count) - top;
                    var info = new SKImageInfo(place.Width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
                    var corner = pixels + ((top - rows.Top) * rows.Width + place.Left) * 4;
                    using var surface = SKSurface.Create(info, corner, rows.Width * 4);
                    using var drawing = SKPicture.Deserialize(_stored.All.Slice(part.From, part.Length));
                    surface.Canvas.Translate(0, place.Top - top);
                    surface.Canvas.Scale(part.Scale);
                    surface.Canvas.Translate(-part.Start.X, -part.Start.Y);
                    surface.Canvas.DrawPicture(drawing);
                    surface.Flush();
                }
            );
        }
    }

    private readonly record struct StoredPart(SKRectI Place, float Scale, SKPoint Start, int From, int Length);
}
