using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Pixels on their way to the graphics card. A page takes up to 16 MB, which the collected heap would keep long after.</summary>
internal sealed unsafe class PixelBuffer(int length) : IDisposable
{
    private void* _memory = NativeMemory.AllocZeroed((nuint)length);

    ~PixelBuffer() => Free();

    public Span<byte> Bytes => new(_memory, _memory is null ? 0 : length);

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
