using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Some rows of a page on their way to the graphics card, four bytes a pixel. They lie outside the garbage-collected heap: a whole page
/// takes up to 16 MB, and the heap would keep that long afterwards.
/// </summary>
/// <param name="level">The mip level that the rows belong to: 0 for the full size, 1 for half of it and so on.</param>
internal sealed unsafe class PixelRows(int width, int top, int count, int level = 0) : IDisposable
{
    private readonly int _length = width * count * 4;
    private void* _memory = NativeMemory.Alloc((nuint)(width * count * 4));

    ~PixelRows() => Free();

    public int Width => width;
    public int Top => top;
    public int Count => count;
    public int Level => level;

    /// <summary>The rows that were sent to the graphics card already, where they are sent piece by piece.</summary>
    public int Sent { get; set; }

    public Span<byte> Bytes => new(_memory, _memory is null ? 0 : _length);

    /// <summary>Returns the pixels of one row of a sprite. `y` counts from the page's upper edge.</summary>
    public ReadOnlySpan<byte> RowOf(AtlasSprite sprite, int y) => Bytes.Slice(((y - top) * width + sprite.X) * 4, sprite.Width * 4);

    /// <summary>Returns the same rows at half the size, for the next mip level.</summary>
    public PixelRows Halve()
    {
        var half = new PixelRows(width / 2, top / 2, count / 2, level + 1);
        Pixels.Halve(Bytes, width, count, 4, half.Bytes);
        return half;
    }

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        NativeMemory.Free(_memory);
        _memory = null;
    }
}
