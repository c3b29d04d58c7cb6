using System.IO.Compression;
using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>The size of an atlas's page in pixels, and the bytes that it takes in the file.</summary>
public sealed record AtlasPage(int Width, int Height, int Length);

/// <summary>
/// Where a sprite lies on its page, and how it is drawn. `X`, `Y`, `Width` and `Height` are the rectangle of its visible part in pixels.
/// All else is in units, from the drawing's upper left corner with y down; one unit is `Scale` pixels. `Size` is the whole drawing,
/// `Offset` the corner of the visible part in it, `Pivot` the point that is drawn at the object's position, `Border` the left, top, right
/// and bottom edges that a nine-patch does not stretch (0: no nine-patch).
/// </summary>
public sealed record AtlasSprite(
    string Name,
    int Page,
    int X,
    int Y,
    int Width,
    int Height,
    float Scale,
    Vector2 Size,
    Vector2 Offset,
    Vector2 Pivot,
    Vector4 Border
);

/// <summary>
/// A cooked atlas: the list of its pages and sprites, then the pages' pixels (RGBA, premultiplied, row by row from the top). A game without
/// a window reads only the list.
/// </summary>
public sealed class AtlasFile
{
    /// <summary>Raise it with every change of the file's format: `cook` then writes all atlases anew.</summary>
    public const int Version = 3;

    private const int Mark = 0x4c5441 + (Version << 24); // "ATL" and the version

    // A page is read in strips of this many rows, which differ for pages stored as pixels and as drawings. Both are multiples of what the
    // smallest mip level of a page needs for one row. Long strips suit drawings, since a sprite that lies across two strips is drawn twice.
    private const int StoredRows = 64;
    private const int DrawnRows = 640;

    private long _pixelsStart;

    public TextureFilter Filter { get; init; }

    /// <summary>True for ground: each sprite fills a page of its own, which is repeated beyond its edges.</summary>
    public bool Repeats { get; init; }

    /// <summary>Whether the pages are stored as drawings (`AtlasDrawing`) instead of pixels.</summary>
    public bool IsDrawn { get; init; }

    public IReadOnlyList<AtlasPage> Pages { get; private set; } = [];
    public IReadOnlyList<AtlasSprite> Sprites { get; init; } = [];

    /// <summary>Reads the list of pages and sprites. The pixels stay in the stream until `ReadPixels`.</summary>
    public static AtlasFile Read(Stream stream)
    {
        var start = stream.Position;
        using var head = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        var length = ReadLength(head);
        using var reader = new BinaryReader(new MemoryStream(head.ReadBytes(length)), Encoding.UTF8);
        var (filter, isDrawn, repeats, pages) = ReadPages(reader);
        var sprites = new AtlasSprite[reader.ReadUInt16()];
        for (var i = 0; i < sprites.Length; i++)
            sprites[i] = new(
                reader.ReadString(),
                reader.ReadUInt16(),
                reader.ReadUInt16(),
                reader.ReadUInt16(),
                reader.ReadUInt16(),
                reader.ReadUInt16(),
                reader.ReadSingle(),
                ReadVector(reader),
                ReadVector(reader),
                ReadVector(reader),
                new(ReadVector(reader), reader.ReadSingle(), reader.ReadSingle())
            );
        return new()
        {
            Filter = filter,
            IsDrawn = isDrawn,
            Repeats = repeats,
            Pages = pages,
            Sprites = sprites,
            _pixelsStart = start + 8 + length,
        };
    }

    /// <summary>Reads only the list of the pages, which comes first.</summary>
    public static AtlasPage[] ReadPages(Stream stream)
    {
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        ReadLength(reader);
        return ReadPages(reader).Pages;
    }

    private static int ReadLength(BinaryReader reader)
    {
        if (reader.ReadInt32() != Mark)
            throw new InvalidDataException("This is not an atlas of this version.");
        var length = reader.ReadInt32();
        if (length < 0 || length > reader.BaseStream.Length - reader.BaseStream.Position)
            throw new InvalidDataException("The atlas is cut short.");
        return length;
    }

    private static (TextureFilter Filter, bool IsDrawn, bool Repeats, AtlasPage[] Pages) ReadPages(BinaryReader reader)
    {
        var (filter, isDrawn, repeats) = ((TextureFilter)reader.ReadByte(), reader.ReadBoolean(), reader.ReadBoolean());
        var pages = new AtlasPage[reader.ReadUInt16()];
        for (var i = 0; i < pages.Length; i++)
            pages[i] = new(reader.ReadUInt16(), reader.ReadUInt16(), reader.ReadInt32());
        return (filter, isDrawn, repeats, pages);
    }

    /// <summary>Reads a page into `pixels` (width × height × 4 bytes) from the stream that `Read` was given.</summary>
    public void ReadPixels(Stream stream, int page, Span<byte> pixels)
    {
        foreach (var rows in ReadRows(stream, page))
        {
            rows.Bytes.CopyTo(pixels[(rows.Top * rows.Width * 4)..]);
            rows.Dispose();
        }
    }

    /// <summary>Returns a page's rows from the top, in strips that the caller disposes.</summary>
    internal IEnumerable<PixelRows> ReadRows(Stream stream, int page)
    {
        stream.Position = _pixelsStart + Pages.Take(page).Sum(earlier => (long)earlier.Length);
        var (width, height, _) = Pages[page];
        using var unpacked = new DeflateStream(stream, CompressionMode.Decompress, leaveOpen: true);
        using var drawing = IsDrawn ? AtlasDrawing.Read(unpacked, width, height) : null;
        var step = IsDrawn ? DrawnRows : StoredRows;
        for (var top = 0; top < height; top += step)
        {
            var rows = new PixelRows(width, top, Math.Min(step, height - top));
            if (drawing is null)
                unpacked.ReadExactly(rows.Bytes);
            else
                drawing.Draw(rows);
            yield return rows;
        }
    }

    /// <summary>Writes the whole file. `Pixels` holds a page's pixels or, if `IsDrawn` is set, its stored drawings.</summary>
    public void Write(Stream stream, IReadOnlyList<(int Width, int Height, byte[] Pixels)> pages)
    {
        var packed = pages.AsParallel().AsOrdered().Select(static page => Pack(page.Pixels)).ToArray();
        Pages = [.. pages.Select((page, i) => new AtlasPage(page.Width, page.Height, packed[i].Length))];

        var list = new MemoryStream();
        using var writer = new BinaryWriter(list, Encoding.UTF8);
        writer.Write((byte)Filter);
        writer.Write(IsDrawn);
        writer.Write(Repeats);
        writer.Write(checked((ushort)Pages.Count));
        foreach (var page in Pages)
        {
            writer.Write(checked((ushort)page.Width));
            writer.Write(checked((ushort)page.Height));
            writer.Write(page.Length);
        }
        writer.Write(checked((ushort)Sprites.Count));
        foreach (var sprite in Sprites)
        {
            writer.Write(sprite.Name);
            foreach (var number in (ReadOnlySpan<int>)[sprite.Page, sprite.X, sprite.Y, sprite.Width, sprite.Height])
                writer.Write(checked((ushort)number));
            var (size, offset, pivot, border) = (sprite.Size, sprite.Offset, sprite.Pivot, sprite.Border);
            foreach (
                var number in (ReadOnlySpan<float>)
                    [sprite.Scale, size.X, size.Y, offset.X, offset.Y, pivot.X, pivot.Y, border.X, border.Y, border.Z, border.W]
            )
                writer.Write(number);
        }
        writer.Flush();

        stream.Write(BitConverter.GetBytes(Mark));
        stream.Write(BitConverter.GetBytes((int)list.Length));
        list.WriteTo(stream);
        _pixelsStart = stream.CanSeek ? stream.Position : 0;
        foreach (var bytes in packed)
            stream.Write(bytes);
    }

    // Deflate is unpacked in half the time of a PNG, hardly more than copying the memory takes.
    private static byte[] Pack(byte[] pixels)
    {
        var packed = new MemoryStream();
        using (var stream = new DeflateStream(packed, CompressionLevel.Optimal))
            stream.Write(pixels);
        return packed.ToArray();
    }

    private static Vector2 ReadVector(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle());
}
