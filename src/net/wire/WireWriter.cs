using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace NetworkMessage;

/// <summary>
/// Writes little-endian values into a span of the message's measured length. It throws when a value does not fit: another thread has then
/// changed the message since it was measured.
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

    /// <summary>
    /// Moves past the next `size` bytes and returns a reference to the first of them. `WireBytes` writes the values into them.
    /// </summary>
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

    /// <summary>Writes the item count and returns the items, for the caller to write. A null list is written as an empty one.</summary>
    public Span<T> Items<T>(List<T>? list)
    {
        var items = CollectionsMarshal.AsSpan(list);
        Take(4).Put(0, items.Length);
        return items;
    }

    /// <summary>Writes a list of items whose bytes are the same in memory as in the message.</summary>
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
