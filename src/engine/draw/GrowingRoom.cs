using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A buffer that is filled anew again and again, such as with the triangles of each frame. It is native memory, which can grow in place. A
/// growing array would leave the smaller ones behind, and the garbage-collected heap would keep their memory.
/// </summary>
internal sealed unsafe class GrowingRoom<T>
    where T : unmanaged
{
    // Kept small, since most buffers belong to small canvases, of which there are many.
    private const int MinLength = 64;

    private T* _first;
    private RecentNeed _need;

    ~GrowingRoom() => NativeMemory.Free(_first);

    public int Length { get; private set; }

    public int Bytes => Length * sizeof(T);

    /// <summary>
    /// The whole buffer. Old content stays until it is overwritten. Must be read again after `Reserve`, which may move the memory.
    /// </summary>
    public Span<T> All => new(_first, Length);

    /// <summary>
    /// Must be called each time before the buffer is filled anew. Frees most of the memory when far less was needed for some seconds.
    /// </summary>
    public void Begin(int used)
    {
        if (_need.IsFarBelow(Length, used))
            Resize(used * 2);
    }

    public void Reserve(int length)
    {
        if (length > Length)
            Resize(Math.Max(Math.Max(Length * 2, MinLength), length));
    }

    public void GiveUp() => Resize(0);

    private void Resize(int length)
    {
        if (length > 0)
            _first = (T*)NativeMemory.Realloc(_first, (nuint)length * (nuint)sizeof(T));
        else
        {
            NativeMemory.Free(_first);
            _first = null;
        }
        Length = length;
    }
}
