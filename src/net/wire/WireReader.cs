using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace NetworkMessage;

/// <summary>
/// Reads little-endian values from the body of a received message. It never throws: the first error is kept in `Fault`, every later value
/// reads as zero, and the caller drops the whole message.
/// </summary>
public ref struct WireReader
{
    // The most bytes that generated code asks `Take` for at once, to read several fixed-width fields in a row.
    internal const int LongestRun = 256;

    // The most items without fields that all lists of a message may have together. Such items need no bytes, so a short message could
    // announce billions of them.
    private const int MaxEmptyItems = 65536;

    private static readonly byte[] Zeros = new byte[LongestRun];

    private ref byte _next;
    private int _left;
    private int _emptyItems;

    public WireReader(ReadOnlySpan<byte> body)
    {
        _next = ref MemoryMarshal.GetReference(body);
        _left = body.Length;
    }

    /// <summary>Why the body can't be read, or null while no error was found.</summary>
    public string? Fault { get; private set; }

    public readonly int Left => _left;

    /// <summary>
    /// Moves past the next `size` bytes and returns a reference to the first of them. `WireBytes` reads the values in them.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref byte Take(int size)
    {
        if (size > _left)
            return ref Short();
        ref byte at = ref _next;
        _next = ref Unsafe.Add(ref at, size);
        _left -= size;
        return ref at;
    }

    public void Fail(string fault)
    {
        Fault ??= fault;
        _left = 0;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private ref byte Short()
    {
        Fail("it ends inside a value");
        return ref MemoryMarshal.GetArrayDataReference(Zeros);
    }

    private ReadOnlySpan<byte> TakeSpan(long size)
    {
        if (size > _left)
        {
            Fail($"it announces {size} bytes and holds {_left}");
            return default;
        }
        return MemoryMarshal.CreateReadOnlySpan(ref Take((int)size), (int)size);
    }

    /// <summary>
    /// Reads the item count of a list whose items take at least `width` bytes each. A count too large for the rest of the body is a fault.
    /// </summary>
    public int Count(int width)
    {
        int count = Take(4).Int32(0);
        if (count <= 0)
            return 0;
        if (width == 0)
            _emptyItems += Math.Min(count, MaxEmptyItems + 1);
        var fits = width == 0 ? _emptyItems <= MaxEmptyItems : (long)count * width <= _left;
        if (fits)
            return count;
        Fail($"it announces {count} items in {_left} bytes");
        return 0;
    }

    /// <summary>
    /// Reads a text. A positive length means one byte a character, a negative one UTF-16; the final zero character is counted in both.
    /// </summary>
    public string Text()
    {
        int count = Take(4).Int32(0);
        if (count == 0)
            return "";
        if (count > 0)
            return TakeSpan(count) is { IsEmpty: false } single ? Encoding.ASCII.GetString(single[..^1]) : "";
        return TakeSpan(-2L * count) is { IsEmpty: false } units ? new string(MemoryMarshal.Cast<byte, char>(units[..^2])) : "";
    }

    public byte[] Bytes() => BytesSpan().ToArray();

    internal ReadOnlySpan<byte> BytesSpan()
    {
        int count = Take(4).Int32(0);
        if (count < 0)
            Fail($"it announces {count} bytes");
        return Fault == null ? TakeSpan(count) : default;
    }

    /// <summary>Reads a list of numbers, ids or positions, whose bytes are the same in memory as in the message.</summary>
    public List<T> Values<T>()
        where T : unmanaged
    {
        int count = Count(Unsafe.SizeOf<T>());
        var list = new List<T>(count);
        CollectionsMarshal.SetCount(list, count);
        TakeSpan((long)count * Unsafe.SizeOf<T>()).CopyTo(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(list)));
        return list;
    }

    public long[] Array()
    {
        int count = Take(4).Int32(0);
        if (count < 0)
            Fail($"it announces {count} items");
        return Fault == null ? MemoryMarshal.Cast<byte, long>(TakeSpan(8L * count)).ToArray() : [];
    }

    public List<string> Texts()
    {
        int count = Count(4);
        var list = new List<string>(count);
        for (var i = 0; i < count; i++)
            list.Add(Text());
        return list;
    }

    public List<DateTime> Dates()
    {
        int count = Count(8);
        var list = new List<DateTime>(count);
        for (var i = 0; i < count; i++)
            list.Add(Date(Take(8).Int64(0)));
        return list;
    }

    /// <summary>Reads a date. One after `LatestDate` becomes `LatestDate`, so that a duration can still be added to it.</summary>
    public DateTime Date(long binary)
    {
        var date = AnyDate(binary);
        return date > LatestDate ? LatestDate : date;
    }

    public static DateTime LatestDate => new(TimeSpan.TicksPerDay * 3_000_000, DateTimeKind.Utc);

    // Reads a date as `DateTime.ToBinary` writes it: the top two bits are its kind. A local time is sent as UTC and becomes local time of
    // the reader's zone.
    private DateTime AnyDate(long binary)
    {
        const long ticks = 0x3FFFFFFFFFFFFFFF;
        if (binary >= 0 && (binary & ticks) <= DateTime.MaxValue.Ticks)
            return DateTime.FromBinary(binary);
        try
        {
            return DateTime.FromBinary(binary);
        }
        catch (ArgumentException)
        {
            Fail("it holds a date that does not exist");
            return default;
        }
    }

    internal void UnknownTag(ushort tag, string expected) => Fail($"it holds a record of type {tag} in place of {expected}");
}
