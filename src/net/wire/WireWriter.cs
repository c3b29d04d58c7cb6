using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace NetworkMessage;

/// <summary>
/// Writes little-endian values into a span that was measured before. What does not fit throws: the value was changed
/// by another thread between measuring and writing.
/// </summary>
public ref struct WireWriter
{
    private ref byte _next;
    private int _left;

    public WireWriter(Span<byte> target)
    {
        _next = ref MemoryMarshal.GetReference(target);
        _left = target.Length;
    }

    public readonly int Left => _left;

    /// <summary>Room for the next bytes, to be filled at fixed places through WireBytes.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref byte Take(int size)
    {
        if (size > _left)
            Full();
        ref byte at = ref _next;
        _next = ref Unsafe.Add(ref at, size);
        _left -= size;
        return ref at;
    }

    private static void Full() => throw new InvalidOperationException("The message grew while it was written.");

    internal Span<byte> TakeSpan(int size) => MemoryMarshal.CreateSpan(ref Take(size), size);

    public void Text(string? text)
    {
        int length = text is null ? 0 : text.Length;
        Take(4).Put(0, length == 0 ? 0 : ~length);
        if (length == 0)
            return;
        var target = TakeSpan(2 * length + 2);
        MemoryMarshal.AsBytes(text.AsSpan()).CopyTo(target);
        target[^2..].Clear();
    }

    public void Bytes(byte[]? bytes)
    {
        Take(4).Put(0, bytes is null ? 0 : bytes.Length);
        bytes?.CopyTo(TakeSpan(bytes.Length));
    }

    /// <summary>Writes the count and hands out the items, a missing list as an empty one.</summary>
    public Span<T> Items<T>(List<T>? list)
    {
        var items = CollectionsMarshal.AsSpan(list);
        Take(4).Put(0, items.Length);
        return items;
    }

    /// <summary>Items whose bytes are the same in memory as on the wire.</summary>
    public void Values<T>(List<T>? list)
        where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(Items(list));
        bytes.CopyTo(TakeSpan(bytes.Length));
    }

    public void Array(long[]? items)
    {
        Take(4).Put(0, items is null ? 0 : items.Length);
        var bytes = MemoryMarshal.AsBytes(items.AsSpan());
        bytes.CopyTo(TakeSpan(bytes.Length));
    }

    public void Texts(List<string>? list)
    {
        foreach (var text in Items(list))
            Text(text);
    }

    public void Dates(List<DateTime>? list)
    {
        foreach (var date in Items(list))
            Take(8).Put(0, date);
    }
}
