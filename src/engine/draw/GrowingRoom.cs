using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Room for much that is filled anew again and again, such as a picture's triangles. It grows where it lies, and takes only as much memory as was
/// ever filled. An array that grows leaves the smaller ones behind, and the collected heap would keep their room.
/// </summary>
internal sealed unsafe class GrowingRoom<T>
    where T : unmanaged
{
    // Most rooms are a small canvas's own, of which there are many.
    private const int LeastLength = 64;

    private T* _first;
    private RecentNeed _need;

    ~GrowingRoom() => NativeMemory.Free(_first);

    public int Length { get; private set; }

    public int Bytes => Length * sizeof(T);

    /// <summary>What was filled earlier stays until it is filled anew. To be asked for again after `Reserve`, which may move all.</summary>
    public Span<T> All => new(_first, Length);

    /// <summary>To be called once a picture. Gives back most of the room when all pictures have needed far less for some seconds.</summary>
    public void Begin(int used)
    {
        if (_need.IsFarBelow(Length, used))
            Resize(used * 2);
    }

    public void Reserve(int length)
    {
        if (length > Length)
            Resize(Math.Max(Math.Max(Length * 2, LeastLength), length));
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
