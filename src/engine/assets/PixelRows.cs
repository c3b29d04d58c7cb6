using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Some rows of a page on their way to the graphics card, four bytes a pixel. A whole page would take up to 16 MB, and the collected heap
/// would keep them long after.
/// </summary>
internal sealed unsafe class PixelRows(int width, int top, int count) : IDisposable
{
    private readonly int _length = width * count * 4;
    private void* _memory = NativeMemory.Alloc((nuint)(width * count * 4));

    ~PixelRows() => Free();

    public int Width => width;
    public int Top => top;
    public int Count => count;

    public Span<byte> Bytes => new(_memory, _memory is null ? 0 : _length);

    /// <summary>The pixels of a sprite's row, which is counted from the page's upper edge.</summary>
    public ReadOnlySpan<byte> RowOf(AtlasSprite sprite, int y) => Bytes.Slice(((y - top) * width + sprite.X) * 4, sprite.Width * 4);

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
